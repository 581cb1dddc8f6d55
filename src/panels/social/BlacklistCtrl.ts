import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { MOVING, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { FriendData } from '../../managers/social/FriendManager.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { BlacklistMethod } from './BlacklistMethod.ts';

/** The players whom our player has blocked. */
export class BlacklistCtrl extends Panel<'Blacklist'> {
  /** The players in the list on the screen. */
  #shown: readonly FriendData[] = [];

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#draw();
    if (game.FriendManager.getBlacklist().length) this.firstTTS(undefined, ...MOVING);
    else this.speakCurTTS();
  }

  #draw(): void {
    this.#shown = game.FriendManager.getBlacklist();
    BlacklistMethod.initUI(this.panel);
    this.curButtonList = BlacklistMethod.initFirstListByA11y();
    this.selectButton(0);
  }

  protected override readonly answers: Hearing = {
    S2C_Friend_RemoveBlack: () => {
      // The letters of this player can be read again.
      game.SenderService.C2S_GetPrivateChatMessage();
      const blocked = new Set(game.FriendManager.getBlacklist().map(({ roleId }) => roleId));
      for (const { roleId, name } of this.#shown) {
        if (blocked.has(roleId)) continue;
        game.TipsManager.showTip(text(Show.canWriteAgain, escapeText(name)));
        this.sayOutcome(spoken(Say.canWriteAgain, escapeText(name)));
      }
      const focused = this.curButtonList[this.curIndex];
      this.#draw();
      // The player may have gone on to another one.
      if (focused) this.returnTo(focused, 1, 0);
      // The next double tap would unblock the next player in the list.
      this.tellAfterwards();
    },
  };

  protected override readonly actions: Actions = {
    Button_List_1: ({ roleId: targetId }: FriendData) => game.SenderService.C2S_Friend_RemoveBlack({ targetId }),
  };
}
