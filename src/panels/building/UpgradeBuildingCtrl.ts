import { game } from '../../core/game.ts';
import { Show, Sound } from '../../core/named.gen.ts';
import { text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { UPGRADING, workTime } from '../../rules/buildings.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsUse } from '../shared/allows.ts';
import { asOwned } from '../shared/thing.ts';
import { tellRise } from './buildingWays.ts';
import { stepOf, UpgradeBuildingMethod } from './UpgradeBuildingMethod.ts';

/** Shows the advantages and the price of a building's next level, and begins the upgrade. */
export class UpgradeBuildingCtrl extends Panel<'UpgradeBuilding'> {
  /** The id of the building's record. */
  curBuildingId = 0;

  get #building(): BuildingInfo {
    return game.SceneManager.getBuildingInfoById(this.curBuildingId) as BuildingInfo;
  }

  override onOpen(openArgs?: readonly [building: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) this.curBuildingId = openArgs[0];
    UpgradeBuildingMethod.initUI(this.panel, this.#building);
    this.enterAloud(1);
  }

  /** The work may have begun, though its answer was lost: then there is nothing left to ask here. */
  override renew(): void {
    if (this.#building.state === UPGRADING) this.#leave(UPGRADING);
    else super.renew();
  }

  protected override readonly levels = [() => UpgradeBuildingMethod.initFirstListByA11y(this.#building)];

  protected override readonly actions: Actions = {
    UpgradeBtn: () => this.#upgrade(),
    ItemBtn: (thing) => this.openOver('Dialog', [5, [asOwned(thing)]]),
  };

  protected override readonly answers: Hearing = {
    S2C_BuildingUpLevel: ({ data }) => {
      const building = game.SceneManager.getBuildingInfoById(data.building_info?.building_seq_id ?? 0);
      if (building) tellRise(() => this.#leave(building.state));
    },
  };

  /** After the upgrade has begun, the map shows the building. By ear the next one in the list is a swipe away. */
  #leave(state: number): void {
    if (state !== UPGRADING) return this.back();
    game.PanelManager.closeAllPanel(false);
    game.PanelManager.openPanel('MainUI');
  }

  #upgrade(): void {
    const { buildingId, level, table } = this.#building;
    const now = stepOf(this.#building)?.now;
    if (!now || !allowsUse(this, now)) return;
    const missing = game.BuildingManager.getCareerCostConsume(buildingId, level);
    if (missing.length)
      return this.refuse(text(Show.somethingMissing), game.ItemManager.getGainListTTSByItemList(missing));
    const time = workTime(UPGRADING, table, now, game.BuildingManager.isSeconeCareerBuilding(buildingId));
    if (!time) return this.#begin();
    const closed = game.Utilities.formatCountdownTwoUnits(1000 * time);
    this.openOver('Dialog', [1, [text(Show.pleaseNote), text(Show.buildingClosesFor, closed)], () => this.#begin()]);
  }

  #begin(): void {
    this.clickAudio = 0;
    game.SoundManager.playEffectById(Sound.buildingBegins);
    game.SenderService.C2S_BuildingUpLevel({ building_seq_id: this.curBuildingId });
  }

  /** All nodes but the way back belong to the one entry. */
  protected override entryAt({ name }: Node): string {
    return name === 'BackButton' ? name : 'UpgradeBtn';
  }
}
