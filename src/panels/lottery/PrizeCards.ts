import { game } from '../../core/game.ts';
import { Picture, type Sound } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { frames, gently, type Node, tweens } from '../../engine/index.ts';
import type { Actions } from '../Panel.ts';
import { artOf, exactCount } from '../shared/thing.ts';

export interface Prize {
  readonly thing: RewardEntry;
  /** The picture of the card's front. */
  readonly front: Picture;
  /** Special cards turn with more light and a sound of their own. */
  readonly isFine: boolean;
}

/** The most cards on the table. */
const PLACES = 10;

/** Milliseconds between the turns of two cards. */
const NEXT = 600;
const TURN = 250;
const BURST = 250;
const FADE = 100;
/** Milliseconds until a turning card shows its prize. */
const SHOWN = 500;

/** The table "Reward" of a lottery (prefab part `results`), on which prizes turn over, card by card. */
export class PrizeCards {
  /** The number under which the server keeps the prizes until they were said. */
  note = 0;
  #prizes: readonly Prize[] = [];
  #isTurning = false;

  constructor(
    private readonly ctrl: PanelControl<'ActivityLottery' | 'LimitLottery'>,
    /** The sound of a prize, and the milliseconds after which it plays. */
    private readonly soundOf: (prize: Prize) => readonly [sound: Sound, delay: number],
  ) {}

  /** Added to the panel's actions: each card shows the details of its prize. */
  readonly actions: Actions = Object.fromEntries(
    Array.from({ length: PLACES }, (_, i) => [i ? `ItemBtn_${i}` : 'ItemBtn', () => this.#show(i)] as const),
  );

  /** Whether prizes lie on the table. */
  get isOpen(): boolean {
    return this.#prizes.length > 0;
  }

  /** Some prizes weren't shown or said yet. */
  get isTurning(): boolean {
    return this.#isTurning;
  }

  /** Turns the prizes over one by one, then says them. */
  open(prizes: readonly Prize[]): void {
    this.close();
    this.#prizes = prizes;
    this.#isTurning = true;
    const isOne = prizes.length === 1;
    fill(this.#table, { One: { visible: isOne }, Ten: { visible: !isOne } });
    fill(this.#view, { Label: { visible: true }, ConfirmBtn: { visible: isOne } });
    this.#table.visible = true;
    for (let i = 0; i < (isOne ? 1 : PLACES); i++) this.#layDown(i);
    for (const i of prizes.keys()) this.#after(NEXT * i, () => this.#turn(i));
    const last = NEXT * (prizes.length - 1);
    this.#after(last + (isOne ? TURN + BURST + FADE : 1350), () => fill(this.#view, { Label: { visible: false } }));
    this.#after(last + this.#timeToLook, () => {
      this.#end();
      this.tell();
    });
  }

  /** Milliseconds in which sighted players look at the prizes. */
  get #timeToLook(): number {
    if (this.#prizes.length > 1) return NEXT;
    return game.AccessHandler.isAccessibility ? SHOWN + NEXT : SHOWN;
  }

  /** By ear a hasty gesture was still meant for the cards that turned. */
  tell(): void {
    game.WinningsManager.shown(this.note);
    this.ctrl.isUnasked = game.AccessHandler.isAccessibility;
    this.ctrl.speakCurTTS();
  }

  /** Shows all hidden prizes at once, without their sounds. */
  finish(): void {
    this.#stop();
    for (const i of this.#prizes.keys()) this.#reveal(i);
    fill(this.#view, { Label: { visible: false } });
    this.#end();
  }

  close(): void {
    this.#stop();
    this.#isTurning = this.ctrl.isUnasked = false;
    this.#prizes = [];
    this.#table.visible = false;
  }

  // ---- a card ----

  get #table(): Node {
    return this.ctrl.panel.find('Reward');
  }

  get #view(): Node {
    return this.#table.find(this.#prizes.length === 1 ? 'One' : 'Ten') as Node;
  }

  #card(i: number): Node {
    return this.#view.find(this.#prizes.length === 1 ? 'Item' : `Item_${i}`) as Node;
  }

  #layDown(i: number): void {
    const card = this.#card(i);
    card.fill({ skin: uiPicture(Picture.cardBack), scale: { x: 1, y: 1 }, zOrder: 0 });
    fill(card, { Bg: { visible: false }, Light: { visible: false } });
  }

  /** The card starts mirrored, so that it visibly turns. Then light bursts out, and the prize shows. */
  #turn(i: number): void {
    const card = this.#card(i);
    const prize = this.#prizes[i] as Prize;
    const [sound, delay] = this.soundOf(prize);
    this.#after(delay, () => game.SoundManager.playEffectById(sound));
    // A turning card lies above the others.
    card.fill({ scale: { x: -1, y: 1 }, zOrder: i + 1 });
    tweens.to(card.scale, { x: 1 }, TURN, { ...gently, done: () => this.#burst(card, prize) });
    this.#after(SHOWN, () => this.#reveal(i));
  }

  #burst(card: Node, { isFine }: Prize): void {
    const light = card.find('Light') as Node;
    light.fill({
      skin: uiPicture(isFine ? Picture.rays : Picture.cardGlow),
      visible: true,
      alpha: 1,
      scale: { x: 0, y: 0 },
    });
    tweens.chain(light, [
      [{ scale: { x: 2, y: 2 } }, BURST],
      [{ scale: { x: 3, y: 3 }, alpha: 0 }, FADE],
    ]);
  }

  #reveal(i: number): void {
    const { thing, front } = this.#prizes[i] as Prize;
    const { Bg, Icon } = artOf(thing);
    const card = this.#card(i);
    card.fill({ skin: uiPicture(front) });
    fill(card, {
      Bg: { skin: Bg, visible: true },
      'Bg.Icon': Icon,
      'Bg.Number': exactCount(thing),
    });
  }

  #show(i: number): void {
    const { thing } = this.#prizes[i] ?? {};
    if (thing) this.ctrl.openOver('Dialog', [5, [thing]]);
  }

  // ---- time ----

  #after(ms: number, act: () => void): void {
    frames.once(ms, this, act);
  }

  #end(): void {
    this.#isTurning = false;
    fill(this.#view, { ConfirmBtn: { visible: true } });
  }

  #stop(): void {
    frames.clearAll(this);
    for (const [i, prize] of this.#prizes.entries()) {
      const card = this.#card(i);
      const light = card.find('Light') as Node;
      if (this.#isTurning) game.SoundManager.stopEffect(this.soundOf(prize)[0]);
      tweens.stop(card.scale);
      tweens.stop(light);
      card.scale.set(1);
      light.visible = false;
    }
  }
}
