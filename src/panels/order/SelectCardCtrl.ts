import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { MOVING, spoken, text } from '../../core/words.ts';
import { listRow, type Node } from '../../engine/index.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsOrder } from '../shared/allows.ts';
import { tellBrought } from '../shared/brought.ts';
import { cardName } from '../shared/staffCard.ts';
import { goodsOf } from './orders.ts';
import { type Bookkeeper, bookkeepers, SelectCardMethod } from './SelectCardMethod.ts';

/** The thing to exchange: an order of the board (1) or a bounty task (2), and its place. */
type SelectCardArgs = readonly [type: 1 | 2, param: { readonly index: number; readonly seqId: number }];

/** Why a card can't exchange anything now. */
function obstacle({ card, isWork, left }: Bookkeeper): readonly [shown: string, said: string] | undefined {
  const name = cardName(card.table);
  if (isWork) return [text(Show.busyNow), spoken(Say.busyNow)];
  if (!card.level) return [text(Show.personNotOnTeam, name), spoken(Say.personNotOnTeam, name)];
  if (left <= 0) return [text(Show.noSwapsLeft, name), spoken(Say.noSwapsLeft, name)];
}

/** Asks which card exchanges an order or a bounty task for a new one. */
export class SelectCardCtrl extends Panel<'SelectCard'> {
  protected override readonly found = { SelectCardConfirmBtn: '' };

  #exchanged: SelectCardArgs = [1, { index: 0, seqId: 0 }];
  #all: readonly Bookkeeper[] = [];
  selectCardId = 0;

  override onOpen(openArgs?: SelectCardArgs): void {
    super.onOpen(openArgs);
    this.#all = bookkeepers();
    if (openArgs) {
      this.#exchanged = openArgs;
      this.selectCardId = this.#all[0]?.card.id ?? 0;
    }
    SelectCardMethod.initUI(this.panel, this.#all, this.selectCardId);
    this.enter(1, openArgs && 0);
    const [first] = this.#all;
    if (!first) return this.firstTTS(spoken(Say.nobodyToSend), Say.swipeUpToReturn);
    const hints = obstacle(first) ? MOVING : [Say.confirmSelectOrLeave];
    this.firstTTS([text(Show.whatSwapsDo), this.getTTS()].join(' '), ...hints);
  }

  protected override readonly levels = [() => SelectCardMethod.initListByA11y(this.#all)];

  /** An exchange that was asked for before takes one from its card. */
  protected override readonly answers: Hearing = {
    S2C_RefreshOrders: () => this.openAnew(),
    S2C_BountyTaskRefresh: () => this.openAnew(),
    S2C_OrdersHelpNotice: ({ data }) => {
      const [, { seqId }] = this.#exchanged;
      const order = game.OrderManager.getOrderList().find((slot) => slot.seqId === seqId);
      if (order && data.seq_id === seqId) tellBrought(data.help_role_name, goodsOf(order)[0], () => this.back());
    },
  };

  protected override readonly actions: Actions = {
    SelectCardBtn: (one: Bookkeeper) => (game.AccessHandler.isAccessibility ? this.#confirm(one) : this.#select(one)),
    SelectCardConfirmBtn: () => this.#confirm(this.#all.find(({ card }) => card.id === this.selectCardId)),
  };

  /** The finger chooses the card that it finds. */
  override oneTouchEvent(node: Node): void {
    super.oneTouchEvent(node);
    const one = node.name === 'SelectCardBtn' && listRow(node)?.record.data;
    if (one) this.#select(one);
  }

  #select({ card }: Bookkeeper): void {
    this.selectCardId = card.id;
    SelectCardMethod.select(this.panel, card.id);
  }

  /** The answer goes to the panel below, which is in front again. */
  #confirm(one?: Bookkeeper): void {
    if (!one) return this.refuse(text(Show.nobodyToSend), spoken(Say.nobodyToSend));
    const why = obstacle(one);
    if (why) return this.refuse(...why);
    // The second of two hasty double taps was meant for the panel below.
    if (game.AccessHandler.isAccessibility && game.Perception.isNew) return this.refuseHaste();
    const { card } = one;
    const [type, { index, seqId: seq_id }] = this.#exchanged;
    this.backFor(() => {
      if (!allowsOrder(this, seq_id)) return;
      if (type === 1) game.SenderService.C2S_RefreshOrders({ index, card_id: card.id, seq_id });
      else game.SenderService.C2S_BountyTaskRefresh({ task_index: index, card_id: card.id, seq_id });
    });
  }
}
