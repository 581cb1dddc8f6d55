import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { CONTINUE } from '../../core/PanelManager.ts';
import { TouchType } from '../../core/TouchType.ts';
import { spoken } from '../../core/words.ts';
import { stage } from '../../engine/index.ts';
import type { S2C_PushReward } from '../../net/proto.gen.ts';
import { asReward, thingsOf } from '../../rules/rewards.ts';
import { summed } from '../../rules/things.ts';

const TASK = 'Winnings_Show';

/** How often to check whether the player is free, in milliseconds. */
const PAUSE = 500;

/** Privilege cards bring nothing at once. These panels tell about the purchase themselves. */
const tellCards: readonly PanelKey[] = ['Privilege', 'PrivilegeDaily'];

/** Shows the rewards that no panel has taken, each once, over whatever panel is in front by then. */
export class WinningsManager {
  /** Rewards that no panel has shown yet, by number. */
  readonly #waiting = new Map<number, S2C_PushReward>();
  /** The server may miss that a reward was shown, and send it again. */
  readonly #shown = new Set<number>();

  constructor() {
    stage.on('RoleManager_OtherRole', this.#forget, this);
  }

  hear(reward: S2C_PushReward): void {
    const { note } = reward;
    if (!note) return;
    if (this.#shown.has(note)) return game.SenderService.C2S_RewardShown({ note });
    this.#waiting.set(note, reward);
    this.#await(0);
  }

  /** A panel has shown this reward in its own way, or it was shown here. */
  shown(note: number): void {
    if (!note || this.#shown.has(note)) return;
    this.#waiting.delete(note);
    this.#shown.add(note);
    // Without a connection the server sends the reward again, and then learns that it was shown.
    if (game.WebSocketManager.isConnected) game.SenderService.C2S_RewardShown({ note });
  }

  #await(ms: number): void {
    game.TimerManager.removeTask(TASK);
    game.TimerManager.addTimeout(TASK, ms, () => this.#show());
  }

  /** Shows what has come so far. A player in the middle of something finishes it first. */
  #show(): void {
    const [next] = this.#waiting.values();
    if (!next) return;
    const { curCtrl, later } = game.PanelManager;
    // The panel in front hears nothing under the reward, so on a return it is brought up to date first.
    const isBehind = game.WebSocketManager.isReturning || game.WebSocketManager.isWaiting;
    // Without the main screen the player hasn't entered yet, or has left. The panel for it may still be loading.
    const isFree =
      !isBehind && !later && curCtrl && game.PanelManager.getPanelCtrl('MainUI') && !game.RookieManager.isRookie();
    // What is said now may lead on from the panel in front.
    const isLocked = game.AccessHandler.getTouchType() === TouchType.Lock;
    if (!hasThings(next) && curCtrl && tellCards.includes(curCtrl.name)) this.shown(next.note);
    else if (isFree && !curCtrl.isSteady && !isLocked) this.#present(next);
    this.#await(PAUSE);
  }

  #present(reward: S2C_PushReward): void {
    const ctrl = game.PanelManager.curCtrl;
    this.shown(reward.note);
    if (hasThings(reward)) {
      // After a break of the connection several harvests are reported at once. They need only one look.
      const all = [reward, ...[...this.#waiting.values()].filter((one) => hasThings(one) && !one.card_id)];
      for (const { note } of all) this.shown(note);
      const things = summed(all.flatMap(({ reward_info }) => thingsOf(reward_info)));
      const heads = all.flatMap(({ head_image_list }) => head_image_list);
      game.SoundManager.playEffectById(Sound.reward);
      return ctrl?.openOver('RewardDialog', [asReward(things), heads, reward.card_id], CONTINUE);
    }
    if (game.ActivityManager.getPrivilegeReceiveList().length)
      return ctrl?.openOver('PrivilegeDaily', [true], CONTINUE);
    game.TipsManager.showTip(spoken(Say.youBoughtIt));
    game.TTSManager.publicTTS(Say.youBoughtIt);
  }

  #forget(): void {
    this.#waiting.clear();
    this.#shown.clear();
  }
}

const hasThings = ({ reward_info, head_image_list }: S2C_PushReward): boolean =>
  head_image_list.length > 0 || Object.values(reward_info ?? {}).some((list) => list.length > 0);
