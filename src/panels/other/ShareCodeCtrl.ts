import { game } from '../../core/game.ts';
import type { S2C_GetInviteInfo } from '../../net/proto.gen.ts';
import { type Hearing, Panel } from '../Panel.ts';
import { copyText } from './copyText.ts';
import { ShareCodeMethod } from './ShareCodeMethod.ts';

/** Shows the link by which the player invites others. */
export class ShareCodeCtrl extends Panel<'ShareCode'> {
  /** The link. */
  shareCode = '';
  /** The number of players who have come by it. */
  shareCount = 0;

  override onOpen(openArgs?: S2C_GetInviteInfo): void {
    super.onOpen(openArgs);
    if (openArgs) {
      this.shareCode = openArgs.invite_url;
      this.shareCount = openArgs.invite_count;
    }
    ShareCodeMethod.initUI(this.panel, this.shareCode, this.shareCount);
    this.curButtonList = ShareCodeMethod.initFirstListByA11y(this.shareCount);
    this.firstTTS();
  }

  protected override closed(): void {
    this.shareCode = '';
    this.shareCount = 0;
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  protected override readonly actions = { ConfirmBtn: () => copyText(this.shareCode) };
}
