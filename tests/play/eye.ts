import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import type { List, Node } from '../../src/engine/index.ts';
import type { Building } from '../../src/map/Building.ts';
import type { Player } from '../harness/player.ts';
import { cornerOf, home } from '../panels/main/town.ts';

/** What comes in between, and the buttons that lead on; the first one may lie over the other. */
const news: { readonly [panel in PanelKey]?: readonly string[] } = {
  FunctionOpen: ['LimitLottery.BackButton', 'FunctionOpen.Bottom.BackButton'],
  GamePlay: ['GamePlay.BackButton'],
  Dialog: ['TextBox.Confirm'],
  PlotDialog: ['Bg.SureButton'],
};

/** The colour of a count that is enough. */
const ENOUGH = '#56c356';

/** The node of this name that shows. */
function seen(name: string, within?: Node): Node | undefined {
  if (!within?.visible || within.name === name) return within?.visible ? within : undefined;
  for (const node of within.nodes) {
    const found = seen(name, node);
    if (found) return found;
  }
  return undefined;
}

/** Plays by taps alone, on what is drawn. */
export class Eye {
  constructor(readonly player: Player) {}

  /** Taps one place after the other, and goes on through what comes in between. A name alone is looked for. */
  async press(...places: string[]): Promise<void> {
    for (const place of places) {
      await this.player.tap(place.includes('.') ? place : seen(place, game.PanelManager.curCtrl?.panel));
      await this.goOn();
    }
  }

  async goOn(): Promise<void> {
    await this.player.wait(1500);
    for (let i = 0; i < 9; i++) {
      const ways = this.player.panel && news[this.player.panel];
      const next = ways?.find((place) => this.player.node(place).parentNode?.visible);
      if (!next) return;
      await this.player.tap(next);
      await this.player.wait(1500);
    }
  }

  /** The row of a list in which these words are drawn; it is scrolled to. */
  row(list: string, words: string): string {
    const { length } = this.player.node<List>(list).array;
    for (let i = 0; i < length; i++) {
      this.player.node<List>(list).scrollTo(i);
      if (this.player.texts(`${list}.${i}`).some((text) => text.includes(words))) return `${list}.${i}`;
    }
    throw new Error(`There is no ${words} in ${list}, but ${this.player.texts(list)}`);
  }

  /** Goes to a house. */
  async visit(building: number): Promise<void> {
    const { x, y } = cornerOf(building);
    await this.player.fingers.longPress(50, { x, y: y - 50 });
    await this.goOn();
  }

  /** Hands over every order for which there is enough. */
  async deliver(): Promise<void> {
    await this.visit(1004);
    for (let i = 0; i < this.player.node<List>('Order.List_Order').array.length; i++) {
      await this.press(`Order.List_Order.${i}.Button_List_Order`);
      const isReady = this.player
        .texts('Order.Bg_2.OrderInfo')
        .some((text) => text.includes(`you have <font color='${ENOUGH}'`));
      if (isReady) await this.press('Order.Bg_2.Reward.submitBtn');
    }
    await this.press('Order.BackButton');
  }

  /** What shows on a house. */
  over(building: number, ...names: string[]): Node | undefined {
    const house: Node | undefined = home().getBuildingByDataId(building)?.sprite;
    return names.reduce((node, name) => node?.child(name), house);
  }

  /** Builds something that produces, where it is shown, and cuts the ribbon. */
  async build(name: string, seconds: number): Promise<void> {
    await this.press('RightUI.List_5.1.Button_List_5', 'RightUI.List_1.0.Button_List_1');
    await this.press(`${this.row('RightUI.Bg_2.List_2', name)}.Button_List_2`, 'BuildingInfo.CreateButton');
    const building = home().getCurBuilding() as Building;
    await this.player.tap((building.sprite.child('List') as List).cellAt(2)?.child('Button_BuildingList'));
    await this.player.wait(1000 * seconds + 1000);
    if (this.player.panel !== 'MainUI') await this.press('TopUI.BackButton');
    const { id } = building.data;
    game.BuildingManager.setViewPortByBuildingId(id);
    await this.player.tap(this.over(id, 'Ribbon_Cutting_Button'));
    // The town's gains are shown meanwhile.
    await this.player.wait(5000);
  }

  /** Sends somebody to the first place of a house. */
  async employ(building: number, name: string): Promise<void> {
    await this.visit(building);
    await this.press('Production.List_8.0.UnLockBox.Button_List_8');
    await this.press(
      `${this.row('Post.Bg_2.List_7', name)}.Button_List_7`,
      'Post.CloseButton',
      'Production.BackButton',
    );
  }

  /** Makes something so many times, and collects it. Its name shows when it is chosen. */
  async make(building: number, name: string, seconds: number, times = 1): Promise<void> {
    const line = 'Production.List_8.0.UnLockBox.ProductListBtn';
    await this.visit(building);
    for (let i = 0; i < times; i++) {
      await this.press(line);
      for (let row = 0; !this.player.texts('ProductList.Bg_4').includes(name); row++)
        await this.press(`ProductList.List_12.${row}.Button_List_12`);
      await this.press('ProductList.ProductBtn', 'ProductList.CloseButton');
      await this.player.wait(1000 * seconds);
      await this.press(line);
    }
    await this.press('Production.BackButton');
  }
}
