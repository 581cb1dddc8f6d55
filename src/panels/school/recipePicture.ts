import { game } from '../../core/game.ts';
import { Picture, Say, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { itemPicture, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, soMany, spoken, text } from '../../core/words.ts';
import { type Node, tweens } from '../../engine/index.ts';
import { CRAFT } from '../../rules/careers.ts';
import { shineAround } from '../shared/shine.ts';
import { dropStar, startStarRain } from '../shared/starRain.ts';
import { artIn } from '../shared/thing.ts';
import { itemText, known, MADE, PAINTED, type Recipe, recipeName, triesLeft } from './recipes.ts';

const STARS = 'InventCtrl_StarLoop';

/** The places around an upright picture and around a wide one, with the animation of each. */
const upright = {
  motion: 'FirstGain_V',
  seal: { x: -60, y: 350 },
  logo: { x: 629, y: 226 },
  light: { x: 360, y: 405 },
};
const wide = { motion: 'FirstGain_H', seal: { x: 20, y: 300 }, logo: { x: 557, y: 243 }, light: { x: 360, y: 385 } };

/** The successes that a hard recipe still needs before the player knows it. */
const toGo = (recipe: Recipe): string[] => (known(recipe.id) ? [] : [text(Show.successesToGo, triesLeft(recipe))]);

const giftOf = ({ dropId }: Recipe) => game.ItemManager.getItemListByDropId(dropId)[0];

/** Shows the player's new work, with the gift for the first maker of all. */
export function showPicture(root: RootOf<'School'>, recipe: Recipe, isFirst: boolean): void {
  const { motion, seal, logo, light } = recipe.imageType === 2 ? wide : upright;
  const box = root.find('Picture');
  const name = recipeName(recipe);
  if (recipe.productsType === MADE) game.SoundManager.playEffectById(Sound.newDish);
  fill(box, {
    OtherBox: { y: isFirst ? 0 : 215 },
    'OtherBox.Title': name,
    'OtherBox.Title_1': name,
    'OtherBox.Title_2': name,
    'OtherBox.Picture': itemPicture(recipe.image),
    'OtherBox.Picture.Seal': { ...seal, visible: recipe.professionId === CRAFT.sugar },
    'OtherBox.Logo': { ...logo, skin: uiPicture(Picture.seal), visible: recipe.productsType === PAINTED },
    'OtherBox.Image_2': light,
    'OtherBox.DesBottom.Des': itemText(recipe.unlockDes),
    'OtherBox.Again': { visible: !known(recipe.id) },
    'OtherBox.Again.Label': toGo(recipe).join(),
    First: { visible: isFirst },
  });
  if (isFirst) drawGift(box.find('First'), recipe);
  box.find('OtherBox.FirstGain').play(motion);
  shineAround(box.find('OtherBox.Image_2'), 0.4);
  const stars = box.find('OtherBox.StarBox');
  game.TimerManager.removeTask(STARS);
  dropStar(stars);
  startStarRain(STARS, stars);
}

function drawGift(box: Node, recipe: Recipe): void {
  const gift = giftOf(recipe);
  fill(box, { ...artIn('Icon', gift), 'Icon.Number': gift?.count ?? '', Name: nameOf(gift?.table) });
}

export function endPicture(root: RootOf<'School'>): void {
  game.TimerManager.removeTask(STARS);
  tweens.stop(root.find('Picture.OtherBox.Image_2'));
}

export function pictureEntry(recipe: Recipe, isFirst: boolean): FocusItem {
  const gift = giftOf(recipe);
  const isMade = recipe.productsType === MADE;
  return entry(
    'CloseBtn',
    spoken(isMade ? Say.itWorked : Say.madePicture),
    spoken(Say.youHaveMade, recipeName(recipe)),
    ...(isMade && isFirst
      ? [spoken(Say.firstToMake), soMany(gift?.count, gift?.table), spoken(Say.giftComesNext)]
      : []),
    itemText(recipe.unlockDes),
    ...toGo(recipe),
    spoken(Say.tapPastPicture),
  );
}
