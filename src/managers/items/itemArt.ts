import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { itemPicture } from '../../core/uiPicture.ts';
import { nameOf, text } from '../../core/words.ts';

/** The pictures around a thing, and its name in the colour of its quality. */
export interface ItemArt {
  readonly icon: string;
  readonly frame: string;
  readonly bg: string;
  readonly colorName: string;
}

type Described = Pick<Tables['CurrencyCfg'], 'id' | 'icon' | 'nameId' | 'quality'>;

/** For each quality the frame in "ResourceImage", the backgrounds in "ResourceItem" and the colour of the name. */
const qualities = [
  { name: Show.common, frame: 10085, bg: 21800, color: '#9ee380' },
  { name: Show.fine, frame: 10084, bg: 21801, color: '#9fcfec' },
  { name: Show.rare, frame: 10086, bg: 21802, color: '#cb8ef1' },
  { name: Show.epic, frame: 10083, bg: 21803, color: '#eaaf54' },
  { name: Show.legendary, frame: 10082, bg: 21804, color: '#dc5e3c' },
  { name: Show.mythic, frame: 10081, bg: 21805, color: '#f89dc2' },
  { name: Show.eternal, frame: 10087, bg: 21806, color: '#d0d1fd' },
] as const;

/** The grounds of story items, by quality. */
const tokenGrounds = [21807, 21808, 21809, 21810, 21811];

/** The row's quality. A quality outside the list counts as the first, with a warning. */
function qualityOf({ id, quality }: Described, highest: number): number {
  if (quality >= 1 && quality <= highest) return quality;
  console.warn(`未知物品${id} 品质 ${quality}`);
  return 1;
}

const lookOf = (quality: number) => qualities[quality - 1] ?? qualities[0];

export function getItemResByQuality(row: Described): ItemArt {
  const { frame, bg, color } = lookOf(qualityOf(row, qualities.length));
  return {
    icon: itemPicture(row.icon),
    frame: game.JsonTool.getExcelData('ResourceImage', frame)?.url ?? '',
    bg: itemPicture(bg),
    colorName: game.StringUtil.getColorText(nameOf(row), color),
  };
}

/** Story items lie on a ground of their own. */
export function getTokenResByQuality(row: Described): Omit<ItemArt, 'colorName'> {
  const quality = qualityOf(row, tokenGrounds.length);
  return {
    icon: itemPicture(row.icon),
    frame: game.JsonTool.getExcelData('ResourceImage', lookOf(quality).frame)?.url ?? '',
    bg: itemPicture(tokenGrounds[quality - 1]),
  };
}

export const getTextByQuality = (quality: number): string => text(qualities[quality - 1]?.name ?? 0);

/** The frame of a card won in the activity lottery, a row of "ResourceUI". */
export const getLotteryBaseId = (quality: number): number | undefined =>
  [
    Picture.commonCardFront,
    Picture.fineCardFront,
    Picture.rareCardFront,
    Picture.epicCardFront,
    Picture.legendaryCardFront,
  ][quality - 1];
