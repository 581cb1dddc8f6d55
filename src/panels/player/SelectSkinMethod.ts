import { game } from '../../core/game.ts';
import { Show, Sound } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { type FocusItem, nameOf, rowEntry, text } from '../../core/words.ts';

/** The two figures for a new player, rows of "RoleDecoration". */
export const choices = [
  { id: 101, button: 'NanButton', figure: 'Left', spine: 20008, voice: Sound.misterSpeaks },
  { id: 102, button: 'NvButton', figure: 'Right', spine: 20004, voice: Sound.missSpeaks },
] as const;

export type Choice = (typeof choices)[number];

const rowOf = ({ id }: Choice) => game.JsonTool.getExcelData('RoleDecoration', id);

export class SelectSkinMethod extends PanelMethod {
  static initUI(root: RootOf<'SelectSkin'>): void {
    fill(root, { SelectSkin: { visible: true }, 'SelectSkin.Title.Label': text(Show.whoAreYou) });
  }

  /** The chosen figure moves; the other one is grey. */
  static select(root: RootOf<'SelectSkin'>, chosen: Choice): void {
    SelectSkinMethod.stopVoices();
    for (const choice of choices) {
      const isChosen = choice === chosen;
      const figure = root.find(`SelectSkin.${choice.figure}`);
      const source = game.JsonTool.getExcelData('ResourceSpine', choice.spine)?.url;
      if (figure && source) game.AnimationManager.replaceSpine(source, figure);
      figure?.scale.set(isChosen ? 1.44 : 1.3);
      fill(root, {
        [`SelectSkin.${choice.button}`]: { selected: isChosen },
        [`SelectSkin.${choice.figure}`]: { rate: isChosen ? 1 : 0, gray: !isChosen },
      });
    }
    const row = rowOf(chosen);
    const description = game.StringUtil.getString('TextItem', row?.chooseDesId ?? 0);
    fill(root, { 'SelectSkin.Bg.Name': nameOf(row), 'SelectSkin.Bg.Des': description });
  }

  static stopVoices(): void {
    for (const { voice } of choices) game.SoundManager.stopEffect(voice);
  }

  /** While the player is still being asked, no figure has been named, so none can be taken. */
  static initListByA11y(): FocusItem[] {
    return choices.map((choice, index) => ({
      ...rowEntry('ConfirmButton', index, choice, nameOf(rowOf(choice))),
      about: choice.id,
    }));
  }
}
