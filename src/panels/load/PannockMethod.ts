import { game } from '../../core/game.ts';
import { Picture, Say, Show, Sound } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, soMany, spoken, text } from '../../core/words.ts';
import { ease, frames, type Label, type Node, tweens } from '../../engine/index.ts';
import { eggLimit } from '../../rules/pannock.ts';
import { COINS } from '../../rules/things.ts';
import { countUp } from '../shared/countUp.ts';
import { later } from './pannockKitchen.ts';

export type Level = Tables['PannockLevel'];

export interface Customer {
  readonly level: Level;
  readonly index: number;
  readonly eggCount: number;
  /** The factor by which the player has more time than usual. */
  readonly slowness: number;
}

const stars = ['Star_1', 'Star_2', 'Star_3'].map((star) => `Dialog.StarBox.${star}.Star1`);

/** The outlines of light words and of dark ones. The pan behind them is dark. */
const DARK = '#140a02';
const LIGHT = '#fff6dd';

/** What the pan says about the eggs. */
const tooFew = { words: Show.tooFewEggs, color: '#e0cc86', sound: Sound.stillPale, edge: DARK } as const;

/** The words for a pancake, from raw to burnt, with their colours and sounds. */
const grades = [
  { words: Show.stillRaw, color: '#e0cc86', sound: Sound.stillPale, edge: DARK },
  { words: Show.slightlyPale, color: '#e0cc86', sound: Sound.stillPale, edge: DARK },
  { words: Show.perfectPancake, color: '#fccc26', sound: Sound.perfectPancake, edge: DARK },
  { words: Show.slightlyDark, color: '#ce731b', sound: Sound.burnt, edge: LIGHT },
  { words: Show.burnt, color: '#682d10', sound: Sound.burnt, edge: LIGHT },
] as const;

const HINT = 2000;
const BEAT = 3000;

/** The story takes four days. Who comes back to the stove later has the fifth, whatever that level's number. */
const dayNumber = ({ id }: Level): number => Math.min(id, 5);
const dayOf = (level: Level): string => text(Show.dayTitle, game.StringUtil.numberToChinese(dayNumber(level)));

/** Draws the tutorial game, and makes its spoken entries. `pannockKitchen.ts` makes the pancake. */
export class PannockMethod extends PanelMethod {
  static initOtherUI(root: RootOf<'Pannock'>): void {
    fill(root, { 'Dialog.Success.Title.Label': text(Show.wellDone), 'Dialog.Fail.Title.Label': text(Show.soClose) });
  }

  static initStartUI(root: RootOf<'Pannock'>, { level }: Customer): void {
    const { imageId } = game.LoginManager.getCreateRoleInfo();
    const isMale = game.JsonTool.findRow('RoleDecoration', imageId)?.gender === 1;
    fill(root, {
      Start: { visible: true },
      'Start.Frame.Day.Label': dayOf(level),
      'Start.Frame.Customer.Count': text(Show.customersToday, level.imageId.length),
      'Start.Frame.HP.List': Array.from({ length: level.maxHP }, () => ({ Image: uiPicture(Picture.heart) })),
      'Start.Frame.Player': { skin: portrait(isMale ? 60001 : 60002), scale: { x: isMale ? 1 : -1, y: 1 } },
      'UI.Move.FrameDay': { visible: false },
    });
  }

  /** A customer comes to the counter and orders this many eggs. */
  static startPrepare(root: RootOf<'Pannock'>, { level, index, eggCount }: Customer): void {
    fill(root, {
      UI: { x: 0 },
      'UI.Move.FrameDay': { visible: true },
      'UI.Move.FrameDay.Label': dayOf(level),
      'UI.Move.FrameDay.Count': `${index + 1}/${level.imageId.length}`,
      'UI.Role': { visible: true },
      'UI.Role.Image': portrait(level.imageId[index]),
      'UI.Role.ChatBg': { visible: true },
      'UI.Role.ChatBg.Content': { visible: false },
      'UI.Role.ChatBg.EggBox': { visible: true },
      'UI.Role.ChatBg.EggBox.Count': `×${eggCount}`,
      'UI.OilBottle': { visible: true },
      'UI.EggList': [],
    });
    const voice = level.startDialogue[index];
    if (level.id > 1 && voice) game.TTSManager.publicTTS(Say.customer, () => game.SoundManager.playDialogueById(voice));
  }

  // ---- hearts ----

  /** Lost hearts are empty, from the first one on. */
  static updateHP(root: RootOf<'Pannock'>, hp: number, most: number): void {
    if (hp < 0) return;
    const hearts = Array.from({ length: most }, (_, i) => ({
      Image: uiPicture(i < most - hp ? Picture.emptyHeart : Picture.heart),
    }));
    fill(root, { 'UI.Move.HPList': hearts });
  }

  static reduceHPAnim(root: RootOf<'Pannock'>, lost: number): void {
    const list = root.find('UI.Move.HPList');
    fill(root, { ReduceBox: { visible: true }, 'ReduceBox.Label': `-${lost}` });
    game.SoundManager.playEffectById(Sound.heartLost);
    tweens.shake(list, 15, 300, () => fill(root, { ReduceBox: { visible: false }, 'ReduceBox.Label': '' }));
  }

  // ---- what to do now ----

  static startPlaceEggs(root: RootOf<'Pannock'>, { eggCount, slowness }: Customer): void {
    const limit = eggLimit(eggCount, slowness);
    fill(root, {
      'Work.PlaceEggs': { visible: true },
      'Work.PlaceEggs.Wafer_Egg': { visible: false },
      'Work.PlaceEggs.Brush': { visible: false },
    });
    PannockMethod.hint(
      root,
      'Pannock_PlaceEggsLoop',
      Picture.crackingEggs,
      text(Show.tapToCrackEggs),
      text(Show.tapsInTime, limit, eggCount),
    );
  }

  static eggWords({ eggCount, slowness }: Customer, isBrief: boolean): string {
    return isBrief ? spoken(Say.eggs, eggCount) : spoken(Say.touchForEggs, eggLimit(eggCount, slowness), eggCount);
  }

  static waitFlip(root: RootOf<'Pannock'>): void {
    PannockMethod.hint(
      root,
      'Pannock_FlipLoop',
      Picture.flippingPancake,
      text(Show.tapToFlip),
      text(Show.tapWhenGreen),
    );
  }

  static flipWords(isBrief: boolean): string {
    return spoken(isBrief ? Say.flipIt : Say.flipWhenBellRings);
  }

  /** Shows a picture that shakes now and then, with its meaning. */
  static hint(root: RootOf<'Pannock'>, task: string, picture: number, title: string, words: string): void {
    const image = root.find('Work.TextBox.FlipImage');
    fill(root, {
      'Work.TextBox': { visible: true },
      'Work.TextBox.FlipImage': { visible: true, skin: uiPicture(picture) },
      'Work.TextBox.Label_1': title,
      'Work.TextBox.Label_2': '',
      'Work.TextBox.Label_3': '',
      'Work.TextBox.Label_4': words,
    });
    game.TimerManager.removeTask(task);
    game.TimerManager.addInterval(task, HINT, () => tweens.shake(image, 15, 1000));
    PannockMethod.setHandShow(root, true);
  }

  static endHint(root: RootOf<'Pannock'>, task: string): void {
    game.TimerManager.removeTask(task);
    fill(root, { 'Work.TextBox': { visible: false } });
    PannockMethod.setHandShow(root, false);
  }

  static setHandShow(root: RootOf<'Pannock'>, visible: boolean): void {
    fill(root, { 'Work.Hand': { visible } });
  }

  /** A hand that shows where to tap, hidden at first. */
  static startHand(root: RootOf<'Pannock'>): void {
    PannockMethod.setHandShow(root, false);
    const beat = (task: string, run: () => void) => {
      game.TimerManager.removeTask(task);
      game.TimerManager.addInterval(task, BEAT, run);
    };
    const phone = root.find('Work.Hand.Phone');
    beat('InventCtrl_PhoneLoop', () => {
      tweens.stop(phone);
      phone.y = 290;
      tweens.chain(phone, [[{ y: 270 }, 500, { repeat: 3, yoyo: true }]]);
    });
    for (const name of ['Circle_1', 'Circle_2']) {
      const circle = root.find(`Work.Hand.${name}`) as Node;
      beat(`InventCtrl_${name}Loop`, () => {
        tweens.stop(circle);
        circle.alpha = 1;
        circle.scale.set(1);
        tweens.chain(circle, [[{ alpha: 0, scale: { x: 2, y: 2 } }, 500, { repeat: 3, yoyo: true }]]);
      });
    }
  }

  // ---- the grill ----

  /** Shows the marks at which the pancake is done, and just right. */
  static drawGrill(root: RootOf<'Pannock'>, [t1 = 0, t2 = 0, t3 = 0, t4 = 0, t5 = 1]: readonly number[]): void {
    const { width } = root.find('Work.Grilled');
    const band = (from: number, to: number) => ({ x: (from / t5) * width, width: ((to - from) / t5) * width });
    fill(root, {
      'Work.Grilled': { visible: true },
      'Work.Grilled.First': band(t1, t4),
      'Work.Grilled.Second': band(t2, t3),
      'Work.Grilled.Fire': { x: 0 },
    });
  }

  static showTooFewEggs(root: RootOf<'Pannock'>): string {
    return PannockMethod.#judge(root, tooFew);
  }

  static showGrilledResult(root: RootOf<'Pannock'>, grade: number): string {
    return PannockMethod.#judge(root, grades[grade - 1] ?? grades[0]);
  }

  /** Shows words over the pan that rise and fade, and returns them. */
  static #judge(
    root: RootOf<'Pannock'>,
    { words, color, sound, edge }: typeof tooFew | (typeof grades)[number],
  ): string {
    const label = root.find('Work.GrilledResult');
    tweens.stop(label);
    Object.assign(label, { text: text(words), color, strokeColor: edge, y: 1030, alpha: 0 });
    tweens.to(label, { y: 930, alpha: 1 }, 1000, { done: () => later(root, 1000, () => label.fill('')) });
    game.SoundManager.playEffectById(sound);
    return text(words);
  }

  // ---- the end of a level ----

  static initSuccessUI(root: RootOf<'Pannock'>, { level }: Customer, coins: number): void {
    fill(root, {
      'Dialog.Success': { visible: true },
      'Dialog.Fail': { visible: false },
      'Dialog.Success.Money': { visible: coins > 0 },
      'Dialog.Success.Count': '',
      'Dialog.Success.Sheet': { height: coins > 0 ? 430 : 280 },
      'Dialog.Success.CustomerBox.Head': portrait(level.headId),
      'Dialog.Success.CustomerBox.Des': text(Show.thankYou),
    });
    game.SoundManager.playEffectById(Sound.gameWon);
    game.SoundManager.playEffectById(Sound.applause);
    if (coins > 0) PannockMethod.#payOut(root.find('Dialog.Success'), coins);
  }

  /** Lets the day's coins fly from the guest to the purse, which counts them. */
  static #payOut(box: Node, coins: number): void {
    const count = box.child('Count') as Label;
    const purse = box.child('Money') as Node;
    const to = { x: purse.x + purse.width / 2, y: purse.y + purse.height / 2 };
    game.Utilities.coinExplosionEffect(Picture.coin, box, { x: 160, y: 200 }, to, coins);
    countUp(count, 0);
    frames.once(780, box, () => countUp(count, coins));
  }

  static initFailUI(root: RootOf<'Pannock'>): void {
    fill(root, { 'Dialog.Fail': { visible: true }, 'Dialog.Success': { visible: false } });
    game.SoundManager.playEffectById(Sound.gameLost);
  }

  static initStarUI(root: RootOf<'Pannock'>, hp: number): void {
    fill(root, { Dialog: { visible: true } });
    for (const [i, path] of stars.entries()) {
      const star = root.find(path) as Node;
      star.visible = false;
      if (hp <= 0) continue;
      frames.once((i + 1) * 300, star, () => {
        star.visible = true;
        star.scale.set(0.1);
        tweens.to(star.scale, { x: 1, y: 1 }, 300, { ease: ease.Back.Out });
      });
    }
  }

  static initStartUIByA11y({ level }: Customer): FocusItem[] {
    const facts = [
      spoken(Say.dayTitle, text(Show.dayTitle, dayNumber(level))),
      spoken(Say.customersToday, level.imageId.length),
      spoken(Say.hearts, level.maxHP),
      spoken(Say.whatCostsHearts),
      spoken(Say.tapToBegin),
    ];
    return [entry('StartBtn', text(Show.startCooking), ...facts), entry('QueryBtn', text(Show.howToPlay))];
  }

  static initPlayUIByA11y(): FocusItem[] {
    return [entry('PlayButton', '')];
  }

  /** Without coins the level was lost. */
  static initResultUIByA11y(coins?: number): FocusItem[] {
    if (coins === undefined)
      return [entry('AgainBtn', text(Show.soClose), text(Show.everybodyBurnsPancakes), text(Show.tapToTryAgain))];
    const earned =
      coins > 0 ? [text(Show.youReceived), soMany(coins, game.JsonTool.getExcelData('CurrencyCfg', COINS))] : [];
    return [entry('ConfirmBtn', text(Show.wellDone), ...earned, spoken(Say.tapToConfirm))];
  }
}
