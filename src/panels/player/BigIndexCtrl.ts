import { game } from '../../core/game.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { FEATURE } from '../../rules/features.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsFeature } from '../shared/allows.ts';
import { BigIndexMethod, curveColors } from './BigIndexMethod.ts';
import { VectorChart } from './VectorChart.ts';

/** The boards of the town, in "RankConf". */
const boards = [102, 109, 110, 111] as const;

/** The values that all players of the server have reached for the town. */
export class BigIndexCtrl extends Panel<'BigIndex'> {
  protected override readonly foundIn = { List: 'List_A11y' };
  #chart!: VectorChart;

  protected override ready(): void {
    this.#chart = this.panel.find('Box.LineChart').add(new VectorChart());
    this.#chart.x = 23;
    this.#chart.y = 20;
    this.#chart.scale.set(1.15);
  }

  override rehearse(): void {
    BigIndexMethod.initUI(this.panel, true);
    BigIndexMethod.initValues(this.panel, game.ServerManager.getGlobalCurrencyList());
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#show();
  }

  protected override readonly answers: Hearing = { S2C_GetGlobalCurrency: () => this.openAnew() };

  protected override readonly actions: Actions = {
    OpenRankBtn: () => this.#openRanks(),
    OpenRankBtn_A11y: () => this.#openRanks(),
  };

  #show(): void {
    const { ServerManager } = game;
    const values = ServerManager.getGlobalCurrencyList();
    const level = ServerManager.globalCityLevel;
    const canSeeRanks = checkFunctionOpen(FEATURE.ranks);
    BigIndexMethod.initUI(this.panel, canSeeRanks);
    BigIndexMethod.initValues(this.panel, values);
    BigIndexMethod.initTown(this.panel, level);
    this.#chart.draw(ServerManager.getHotSpotList(), curveColors);
    this.curButtonList = BigIndexMethod.initListByA11y(values, level, canSeeRanks);
    this.firstTTS();
  }

  #openRanks(): void {
    if (allowsFeature(this, FEATURE.ranks)) game.PanelManager.openPanel('Rank', boards, this);
  }
}
