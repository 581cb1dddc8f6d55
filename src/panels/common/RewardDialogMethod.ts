import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, spoken } from '../../core/words.ts';
import { ease, type List, type Node, tweens } from '../../engine/index.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { shine } from '../shared/shine.ts';
import { exactCount, framedArtOf, headArt, headWords } from '../shared/thing.ts';

/** The height of the plate around the list, and its upper edge. */
const AROUND = 115;
const TOP = 200;
/** How wide the plate is around two columns. */
const NARROW = 444;

export class RewardDialogMethod extends PanelMethod {
  static initUI(root: RootOf<'RewardDialog'>, reward: RewardInfo, heads: readonly number[]): void {
    const box = root.find('RewardBox');
    const list = box.find('Bg.List_1');
    RewardDialogMethod.initItemUI(list, reward, heads);
    if (!game.AccessHandler.isAccessibility) list.nodes.filter(({ visible }) => visible).forEach(popUp);
    const height = list.height + AROUND;
    // A few prizes fill a narrower plate.
    const width = list.width < NARROW ? NARROW : box.width;
    fill(box, { Bg: { height, width, x: (box.width - width) / 2 }, NewLight: { y: height > 250 ? 410 : 325 } });
    box.height = TOP + height;
    shine(box.find('NewLight'));
  }

  static initItemUI(list: List, reward: RewardInfo, heads: readonly number[]): void {
    const cells = [
      ...game.ItemManager.getListByRewardInfo(reward).map((thing) => ({
        ...framedArtOf(thing),
        data: thing,
      })),
      ...heads.map((id) => ({ ...headArt(id), Frame: '', data: undefined })),
    ];
    list.render = RewardDialogMethod.handleItemList;
    // Four stand in a square.
    list.repeatX = cells.length === 4 ? 2 : 3;
    list.array = cells;
  }

  static handleItemList(cell: CellOf<'RewardDialog', 'RewardBox.Bg.List_1'>): void {
    const { data } = cell.dataSource;
    fill(cell, { 'Number.Label': data ? exactCount(data) : '' });
  }

  static initFirstListByA11y(reward: RewardInfo, heads: readonly number[]): FocusItem[] {
    const won = game.ItemManager.getListTTSByRewardInfo(reward);
    const pictures = heads.map((id) => `${headWords(id)},`);
    return [entry('ConfirmButton', spoken(Say.youReceived), won + pictures.join(''), spoken(Say.tapToClose))];
  }
}

/** Lets the prizes appear one by one. */
function popUp(cell: Node, place: number): void {
  tweens.finish(cell);
  cell.scale.set(0.4);
  cell.alpha = 0;
  tweens.to(cell, { alpha: 1, scale: { x: 1, y: 1 } }, 240, { delay: 90 * place, ease: ease.Back.Out });
}
