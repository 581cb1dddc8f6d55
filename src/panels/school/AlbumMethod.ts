import { game } from '../../core/game.ts';
import type { DotOptions } from '../../core/News.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { Craft } from '../../core/named.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { itemPicture, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { careerName } from '../../managers/role/conditionTexts.ts';
import { CRAFT } from '../../rules/careers.ts';
import { itemText, known, productOf, type Recipe, recipeName, starCells } from './recipes.ts';

/** The number of works in a row, and the least number of rows. */
const COLUMNS = 3;
const ROWS = 4;

/** The places of a work and its stand, by the craft and the type of picture. */
const places = {
  upright: { stand: 165, picture: 50 },
  wide: { stand: 165, picture: 20 },
  figure: { stand: 145, picture: 5 },
} as const;

function placeOf(recipe: Recipe): (typeof places)[keyof typeof places] {
  if (productOf(recipe).itemType === ItemType.Modrell_Item) return places.figure;
  return recipe.imageType === 1 ? places.upright : places.wide;
}

const dateOf = ({ id }: Recipe): string =>
  game.Utilities.timestampToDate((known(id)?.time ?? 0) * 1000, text(Show.dayFormat));

const tabs = { [CRAFT.sugar]: Picture.albumLollipop, [CRAFT.dough]: Picture.albumDoll } as const;

export const isTaken = ({ id }: Recipe): boolean => !!known(id)?.isReceive;

export class AlbumMethod extends PanelMethod {
  /** The works of a craft, known ones first. */
  static getAlbumData(career: number): Recipe[] {
    const isNew = ({ id }: Recipe) => Number(!known(id));
    return game.JsonTool.getExcelData('RecipeCfg')
      .filter(({ illustratedType, professionId }) => illustratedType && professionId === career)
      .sort((a, b) => isNew(a) - isNew(b) || a.illustratedOrder - b.illustratedOrder);
  }

  static initTabs(root: RootOf<'Album'>, open: number): void {
    const cells = game.CareerManager.getCareerList().map(({ id }) => ({
      Name: careerName(id),
      Tab: uiPicture(tabs[id as Craft]),
      data: id,
    }));
    PanelMethod.drawTabs(root, cells, open);
  }

  static initItemList(root: RootOf<'Album'>, recipes: readonly Recipe[]): void {
    const wish = recipes.find(({ id }) => !known(id));
    const works = recipes.map((recipe, index) => ({
      ...workCell(recipe, index),
      'Niche.Next': { visible: recipe === wish },
    }));
    const rows = Array.from({ length: Math.max(ROWS, Math.ceil(works.length / COLUMNS)) }, (_, row) => {
      const shown = works.slice(row * COLUMNS, (row + 1) * COLUMNS);
      return { List_3: shown.length ? shown : Array(COLUMNS).fill(free) };
    });
    // Once all works are known, the neighbour dreams of the last one.
    fill(root, { 'Album.List_2': rows, 'Wish.Image': itemPicture((wish ?? recipes.at(-1))?.illustratedimageId) });
  }

  /** The red dot sits at the corner of the picture. */
  static cornerOf(recipe: Recipe): DotOptions {
    const { itemType } = productOf(recipe);
    if (itemType === ItemType.Modrell_Item) return { position: { x: 145, y: 0 } };
    if (itemType !== ItemType.Tessary_Item) return {};
    return { position: recipe.imageType === 1 ? { x: 155, y: 84 } : { x: 145, y: 34 } };
  }

  static showWork(root: RootOf<'Album'>, recipe?: Recipe): void {
    fill(root, { Show: { visible: !!recipe, zOrder: 20 }, Bg: { zOrder: recipe ? 19 : -1 } });
    if (!recipe) return;
    const name = recipeName(recipe);
    fill(root.find('Show'), {
      'Box.Picture': itemPicture(recipe.image),
      'Box.Label': name,
      'Box.Label_1': name,
      'Box.Label_2': name,
      'Box.Bottom.TextPanel.Desc': itemText(recipe.illustratedText),
      'Box.Bottom.Time': text(Show.firstMadeOn, dateOf(recipe)),
      'Box.RewardBtn': { visible: !isTaken(recipe) },
      CloseBox: { visible: isTaken(recipe) },
    });
    root.find('Show.Box.Bottom.TextPanel').scrollTo(0, 0);
  }

  static initTabsByA11y(): FocusItem[] {
    return game.CareerManager.getCareerList().map(({ id }, index) =>
      rowEntry('Button_List_1', index, id, careerName(id)),
    );
  }

  /** The entries of the known works, and one for all unknown ones. */
  static initItemsByA11y(recipes: readonly Recipe[]): FocusItem[] {
    const works = recipes.flatMap((recipe, index) => {
      if (!known(recipe.id)) return [];
      const reward = isTaken(recipe) ? [] : [spoken(Say.rewardWaits)];
      return rowEntry('Button_List_3', index, recipe, recipeName(recipe), ...reward, spoken(Say.tapToSeeWork));
    });
    return works.length < recipes.length ? [...works, entry('IsLockBtn', spoken(Say.othersToResearch))] : works;
  }

  static initDetailByA11y(recipe: Recipe): FocusItem[] {
    const about = { ...entry('DetailBtn', spoken(Say.tapForItsStory)), data: recipe };
    return isTaken(recipe) ? [about] : [about, { ...entry('RewardBtn', spoken(Say.tapForItsReward)), data: recipe }];
  }

  static sayWork(recipe: Recipe): string {
    return [recipeName(recipe), spoken(Say.firstMadeOn, dateOf(recipe)), itemText(recipe.illustratedText)].join(',');
  }
}

/** A free place for works to come. */
const free = {
  'Niche.Lit': { visible: false },
  'Niche.Next': { visible: false },
  Bottom: { visible: false },
  Image: { visible: false },
  Cover: { visible: false },
  List_4: [],
};

function workCell(recipe: Recipe, index: number): object {
  const { stand, picture: y } = placeOf(recipe);
  // It reaches from the top of its niche down to its stand.
  const side = stand + 19;
  const picture = {
    skin: itemPicture(recipe.illustratedimageId),
    y,
    anchorY: (y + 14) / side,
    width: side,
    height: side,
  };
  const isKnown = !!known(recipe.id);
  return {
    // Most works share the usual stand.
    Bottom: { visible: true, y: stand, ...(recipe.baseuiId && { skin: uiPicture(recipe.baseuiId) }) },
    Niche: { height: stand + 31 },
    'Niche.Lit': { visible: isKnown },
    Image: { ...picture, visible: isKnown },
    Cover: { ...picture, visible: !isKnown, alpha: 0.75 },
    List_4: isKnown ? starCells(productOf(recipe)) : [],
    index,
    data: recipe,
  };
}
