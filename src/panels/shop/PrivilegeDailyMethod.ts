import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { Picture, Say } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken } from '../../core/words.ts';
import type { Skeleton } from '../../engine/index.ts';

const chest = (root: RootOf<'PrivilegeDaily'>): Skeleton => root.find('SpineRender');

export class PrivilegeDailyMethod extends PanelMethod {
  static initUI(root: RootOf<'PrivilegeDaily'>): void {
    fill(root, { LabelTime_1: { visible: true } });
    chest(root).play('Idle', !GlobalConfig.EnableLowPerformance);
  }

  static turnGlow(root: RootOf<'PrivilegeDaily'>): void {
    fill(root, { Image: { angle: (root.find('Image').angle + 10) % 360 } });
  }

  static drawTime(root: RootOf<'PrivilegeDaily'>, seconds: number): void {
    const time = game.Utilities.formatDurationBSeconds(seconds, true);
    fill(root, { LabelTime: `<img src='${uiPicture(Picture.clock)}' width='28' height='27'/> ${time}` });
  }

  static openChest(root: RootOf<'PrivilegeDaily'>): void {
    fill(root, { LabelTime_1: { visible: false } });
    chest(root).play('Make', false);
  }

  static initGiftByA11y(seconds: number): FocusItem[] {
    return [
      entry(
        'CloseButton',
        spoken(Say.giftsForAnother, game.Utilities.formatDurationBSeconds(seconds)),
        spoken(Say.tapForTodaysGift),
      ),
    ];
  }
}
