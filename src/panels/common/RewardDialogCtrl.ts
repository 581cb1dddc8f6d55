import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { TouchType } from '../../core/TouchType.ts';
import { clock } from '../../engine/index.ts';
import { LEVEL_NEWS } from '../../managers/role/levelUp.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { asReward, thingsOf } from '../../rules/rewards.ts';
import { summed } from '../../rules/things.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { RewardDialogMethod } from './RewardDialogMethod.ts';

const TOLD = 'RewardDialog_Told';
/** Milliseconds in which another reward of the same step arrives. */
const TOGETHER = 400;

/** Shows a reward. A tap on a thing shows its details, any other tap closes the panel. */
export class RewardDialogCtrl extends Panel<'RewardDialog'> {
  protected override readonly foundIn = { RewardBox: 'ConfirmButton' };
  override isUnasked = true;
  protected override readonly deadEnds = [Direction.Down, Direction.Left, Direction.Right];

  #reward: RewardInfo = { reward_currency: [], reward_item: [], reward_sub_attributes: [] };
  #heads: readonly number[] = [];

  /** Further rewards are added while it is open. */
  protected override readonly answers: Hearing = {
    S2C_PushReward: ({ data }) => {
      game.WinningsManager.shown(data.note);
      this.#reward = asReward(summed([...thingsOf(this.#reward), ...thingsOf(data.reward_info)]));
      this.#show();
      this.#tell();
    },
  };

  /** After the return from the details there are no new arguments. A new card is welcomed first. */
  override onOpen(openArgs?: readonly [RewardInfo, heads?: readonly number[], card?: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) [this.#reward, this.#heads = []] = openArgs;
    this.#show();
    const card = openArgs?.[2];
    if (card) this.#welcome(card);
    // The news of a level are about to cover the reward, which is heard after them.
    else if (!game.TimerManager.hasTask(LEVEL_NEWS)) this.#tell();
  }

  /**
   * What one step has brought is heard in one go, after the news of another step, and not while the screen is locked, as
   * it is during a payment.
   */
  #tell(hasWaited = false): void {
    const timer = this.own(TOLD);
    const isLocked = game.AccessHandler.getTouchType() === TouchType.Lock;
    const isWaiting = isLocked || (game.WebSocketManager.isStepUnderWay && !hasWaited);
    const pause = Math.max(game.Perception.newsEnd - clock.now, isWaiting ? TOGETHER : 0);
    if (pause > 0)
      game.TimerManager.addTimeout(timer, pause, () => {
        if (this.isInFront && !game.TTSManager.isLast(this.getTTS())) this.#tell(true);
      });
    else this.firstTTS();
  }

  #show(): void {
    RewardDialogMethod.initUI(this.panel, this.#reward, this.#heads);
    this.curButtonList = RewardDialogMethod.initFirstListByA11y(this.#reward, this.#heads);
  }

  #welcome(card: number): void {
    const place = game.CardManager.initCardByType(0, 0).findIndex(({ id }) => id === card);
    this.openOver('CardInfo', [0, 0, place, true]);
  }

  /** The player is reading, so no news may come over this panel. */
  override get isSteady(): boolean {
    return true;
  }

  /** A portrait has no details. */
  protected override readonly actions: Actions = {
    Button_List_1: (thing) => (thing ? this.showThing(thing) : this.back()),
  };

  /** Anything else that is pressed leads back. */
  override actionOf(name: string): Actions[string] {
    return super.actionOf(name) ?? (() => this.back());
  }
}
