import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken, stageName, text } from '../../core/words.ts';
import { tweens } from '../../engine/index.ts';
import { ownFigure } from '../shared/ownLook.ts';

const stageOfRole = () => game.JsonTool.getExcelData('RoleBreakthroughLevelCfg', game.RoleManager.getBigLevel());

export class LevelBreakMethod extends PanelMethod {
  static initUI(root: RootOf<'LevelBreak'>): void {
    const highest = stageOfRole()?.roleLevelLimit ?? 0;
    fill(root.find('LevelBreak'), {
      Light: { skin: uiPicture(Picture.rays), angle: 0 },
      Player: ownFigure(),
      'Bg.Image_2': uiPicture(Picture.levelShield),
      'Bg.Image_2.BigLevel': highest,
      'Bg.Label': text(Show.newTopLevel, highest),
    });
    LevelBreakMethod.stopLight(root);
    tweens.to(root.find('LevelBreak.Light'), { angle: 360 }, 10_000, { repeat: Number.POSITIVE_INFINITY });
  }

  static stopLight(root: RootOf<'LevelBreak'>): void {
    tweens.stop(root.find('LevelBreak.Light'));
  }

  static initFirstListByA11y(): FocusItem[] {
    const { epithetId, roleLevelLimit = 0 } = stageOfRole() ?? {};
    return [entry('RepeatBtn', spoken(Say.newTopLevel, stageName(epithetId), roleLevelLimit))];
  }
}
