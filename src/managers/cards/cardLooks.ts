import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { itemPicture } from '../../core/uiPicture.ts';
import type { Label } from '../../engine/index.ts';

/** For each quality the colour of its name, the frame and the ground of a card. */
const qualities = [
  { color: '#ffffff', frame: 10085, bg: 90008 },
  { color: '#7bb0ff', frame: 10084, bg: 90009 },
  { color: '#d686ff', frame: 10086, bg: 90010 },
  { color: '#ffd631', frame: 10083, bg: 90011 },
  { color: '#ff4949', frame: 10082, bg: 90012 },
] as const;

const lookOf = (quality: number) => qualities[quality - 1] ?? qualities[0];

/** The name of a quality. If a label is given, it shows the name in its colour. */
export function getTextByQuality(quality: number, label?: Label): string {
  const text = game.StringUtil.getString('TextStage', 910000 + quality);
  label?.fill({ text, color: lookOf(quality).color });
  return text;
}

export function getCardResByQuality({ id, quality }: Tables['Card']): { frame: string; bg: string } {
  if (!qualities[quality - 1]) console.warn(`未知卡牌${id} 品质 ${quality}`);
  const { frame, bg } = lookOf(quality);
  return {
    frame: game.JsonTool.getExcelData('ResourceImage', frame)?.url ?? '',
    bg: itemPicture(bg),
  };
}
