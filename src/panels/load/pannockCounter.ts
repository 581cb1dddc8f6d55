import { game } from '../../core/game.ts';
import { Picture, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { loader, tweens } from '../../engine/index.ts';
import { pancakeCoins } from '../../rules/pannock.ts';
import type { Customer } from './PannockMethod.ts';
import { later } from './pannockKitchen.ts';

/** The customer's reactions, by the number of lost hearts. */
const reactions = [
  { face: Picture.happyFace, voice: 'good' },
  { face: Picture.calmFace, voice: 'middle' },
  { face: Picture.sadFace, voice: 'bad' },
] as const;

const sorryLook = ({ level, index }: Customer): string => portrait(level.sorryId[index]);

/** Lets the sorry face come while the pancake still lies in the pan. */
export function fetchSorryLook(customer: Customer): void {
  loader.load([sorryLook(customer)], 'image').catch(() => {});
}

/** The customer takes the pancake and pays. `money` was earned before. `done` gets the coins as the customer leaves. */
export function serve(
  root: RootOf<'Pannock'>,
  customer: Customer,
  hearts: number,
  money: number,
  leave: (coins: number) => void,
): void {
  const { level, index } = customer;
  const lost = Math.min(hearts, 2);
  const coins = pancakeCoins(level.rewardCount[index] ?? 0, lost);
  root.find('Work.Main.Back').play('RU_Pack');
  later(root, 650, () => {
    const { face, voice } = reactions[lost] ?? reactions[2];
    fill(root, {
      'UI.Role.ChatBg': { visible: true },
      'UI.Role.ChatBg.Content': { visible: true, skin: uiPicture(face) },
      'UI.Role.ChatBg.EggBox': { visible: false },
    });
    const sorry = sorryLook(customer);
    // A picture that is still on its way would leave the counter empty.
    if (lost > 1 && loader.get(sorry)) fill(root, { 'UI.Role.Image': sorry });
    const said = level[voice][index];
    if (said) game.SoundManager.playDialogueById(said);
    if (coins) pay(root, coins, money);
    later(root, 3100, () => leave(coins));
  });
}

/** Lets coins fly into the purse, which counts them. */
function pay(root: RootOf<'Pannock'>, coins: number, money: number): void {
  game.Utilities.coinExplosionEffect(Picture.coin, root, { x: 312, y: 700 }, { x: 500, y: 338 }, coins);
  game.SoundManager.playEffectById(Sound.reward);
  const add = root.find('UI.Move.Money.Add.Label');
  const { y } = add;
  later(root, 1100, () => {
    Object.assign(add, { text: `+${coins}`, alpha: 1 });
    tweens.to(add, { y: y - 40, alpha: 0 }, 1000, { done: () => Object.assign(add, { text: '', y, alpha: 1 }) });
    game.TimerManager.addCountdown(
      'Pannock_Money',
      1000,
      (left) => fill(root, { 'UI.Move.Money.Bg.Label': String(money + Math.round(coins * (1 - left / 1000))) }),
      undefined,
      50,
    );
  });
}
