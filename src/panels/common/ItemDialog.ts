import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { accented, entry, type FocusItem, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import type { Contents, ShownThing } from '../shared/dialogArgs.ts';
import { routesOf } from '../shared/routes.ts';
import { artOf, countOf, exactCount, framedArtOf, saleOf } from '../shared/thing.ts';

/** The height of the box around the routes of an item. */
const AROUND_ROUTES = 275;
/** The heights of the box for an owned item, without and with the button that sells it. */
const KEPT = 375;
const SOLD = 480;

export const descriptionOf = ({ table }: Partial<ShownThing> = {}): string =>
  table ? game.StringUtil.getString('TextItem', table.desId) : '';

const saidCount = ({ table, count }: ShownThing): string => game.Utilities.accelerateTime(table?.id ?? 0, count);

/** At most two decimals. */
export const percent = (chance = 0): string => String(Number(chance.toFixed(2)));

/** The possible contents of a thing or a lottery. */
function contentsOf([source, kind]: Contents): readonly ShownThing[] {
  if (kind === 2) return game.ItemManager.getItemListByitemIdList(source);
  const drop = source.table && 'dropId' in source.table ? source.table.dropId : 0;
  const { weightRewards, randomRewards } = game.ItemManager.getSeparatedRewardListByDropId(drop);
  return [...weightRewards, ...randomRewards];
}

/** The boxes of the common dialog for a thing: an owned item, the places where to get it, and its contents. */
export class ItemDialog extends PanelMethod {
  static initItemImage(picture: Node, thing: ShownThing): void {
    const { Bg, Icon } = artOf(thing);
    fill(picture, { Bg, Icon });
    picture.child('Number')?.fill(thing.count ? countOf(thing) : '');
  }

  /** Draws the picture of a thing in a list's cell. */
  static handleItemCell(cell: Node): void {
    ItemDialog.initItemImage(cell.find('Item') as Node, cell.dataSource.data);
  }

  static initItemUI(root: RootOf<'Dialog'>, item: ItemRecord): void {
    const box = root.find('ItemBox');
    fill(box, {
      SellButton: { visible: item.table.canSell },
      'Info.Name': nameOf(item.table),
      'Info.TextPanel.Des': descriptionOf(item),
      'Info.Number': text(Show.owned, exactCount(item)),
    });
    box.find('Info.TextPanel').scrollTo(0, 0);
    ItemDialog.initItemImage(box.find('Item'), item);
    box.height = item.table.canSell ? SOLD : KEPT;
    box.visible = true;
  }

  static initGainUI(root: RootOf<'Dialog'>, thing: ShownThing): void {
    fill(root, { Bg: { alpha: 0 } });
    ItemDialog.initGainUIByPanel(root, thing);
  }

  /** May also be shown over the box of a price. */
  static initGainUIByPanel(root: RootOf<'Dialog'>, thing: ShownThing): void {
    const box = root.find('GainBox');
    const routes = routesOf(thing);
    fill(box, {
      Name: nameOf(thing.table),
      Des: descriptionOf(thing),
      OpenGainButton: { visible: routes.length > 0 },
      List_1: routes.map((route) => ({ Gain: route.words, data: route })),
    });
    ItemDialog.initItemImage(box.find('Item'), thing);
    box.height = AROUND_ROUTES + box.find('List_1').height;
    box.visible = true;
  }

  static initContainUI(root: RootOf<'Dialog'>, contents: Contents): void {
    const box = root.find('ContainBox');
    const list = box.find('List_4');
    list.render = ItemDialog.handleContainList;
    list.array = contentsOf(contents).map((thing) => ({
      ...framedArtOf(thing),
      Name: text(Show.thingAndCount, nameOf(thing.table), accented(countOf(thing))),
      Prob: text(Show.dropRate, accented(percent(thing.prob))),
      data: thing,
    }));
    list.scrollTo(0);
    box.visible = true;
  }

  static handleContainList(cell: Node): void {
    fill(cell, { 'Number.Label': countOf(cell.dataSource.data) });
  }

  // ---- what is heard ----

  static itemEntries(item: ItemRecord): FocusItem[] {
    const routes = routesOf(item).map(({ words }) => `${words},`);
    const { canSell } = item.table;
    const ways = spoken(canSell ? Say.swipeToSell : Say.swipeUpToReturn);
    const about = entry('GainButton', spoken(Say.itemName, nameOf(item.table)), routes.join(''), ways);
    if (!canSell) return [about];
    const { price, currency } = saleOf(item, 1);
    return [about, entry('SellButton', spoken(Say.sellFor, 1, soMany(price, currency)))];
  }

  static gainEntries(thing: ShownThing): FocusItem[] {
    const amount = spoken(Say.labelled, nameOf(thing.table), saidCount(thing));
    return [
      entry('DetailsButton', spoken(Say.details), amount, descriptionOf(thing)),
      entry('OpenGainButton', spoken(Say.howToObtain)),
    ];
  }

  static routeEntries(thing: ShownThing): FocusItem[] {
    return routesOf(thing).map((route, index) => rowEntry('Button_List_1', index, route, route.words));
  }

  /** The name of the entries decides what activating them does. */
  static contentEntries(contents: Contents, name: string): FocusItem[] {
    return contentsOf(contents).map((thing, index) => {
      const quality = game.ItemManager.getTextByQuality(thing.table?.quality ?? 1);
      const words = [
        spoken(Say.itemName, nameOf(thing.table)),
        spoken(Say.dropRate, quality, saidCount(thing), percent(thing.prob)),
      ];
      if (index === 0) words.unshift(spoken(Say.canBeInside));
      return rowEntry(name, index, undefined, ...words);
    });
  }
}
