import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, soMany, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { givenAs } from '../../managers/items/prices.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { IDLE_FULL, IDLE_READY, idleReward, rankFactor, rankShare } from '../../rules/buildings.ts';
import { exact } from '../../rules/percents.ts';
import type { Actions } from '../Panel.ts';
import { artOf } from '../shared/thing.ts';
import { levelRow } from './buildingLevels.ts';

const CLOCK = 'AFK_Time';

/** The three facts about a reward, with their names and explanations. */
const facts = [
  { name: Show.waitingForYou, words: Show.whatWaitingMeans },
  { name: Show.whileYouAreAway, words: Show.whatBuildingEarns },
  { name: Show.rankBonus, words: Show.whatRankBonusMeans },
] as const;

/** The entries that say how much waits for the player. */
const promises: ReadonlySet<string | undefined> = new Set(['RewardBtn', 'HarvestBtn']);

/** The place of a building on its board, and its idle reward. */
export class IdleReward {
  #building = 0;
  /** The factor for the rank, as it was last shown. */
  #factor = 1;

  /** The panel has the house at this path, and a box "Dialog" that explains the reward. */
  constructor(
    private readonly ctrl: PanelControl<'EntertainmentBuilding' | 'Product'>,
    private readonly path: string,
  ) {}

  readonly actions: Actions = {
    RewardBtn: () => {
      const building = this.#record;
      if (!building) return;
      if (elapsed(building) < IDLE_READY) this.ctrl.refuse(text(Show.letItGrow), spoken(Say.letItGrow));
      else game.SenderService.C2S_BuildingAFKReward({ building_seq_id: building.id });
    },
    CountBtn: () => this.#explain(0),
    TimeBtn: () => this.#explain(1),
    LevelBtn: () => this.#explain(2),
    CloseDialogBtn: () => fill(this.ctrl.panel, { Dialog: { visible: false } }),
  };

  /** Renews the page. If the rank has changed the amount at the focused entry, the player hears it again. */
  renew(renewPage: () => void): void {
    const { ctrl } = this;
    const { tellings } = ctrl;
    const factor = this.#factor;
    renewPage();
    const { name } = ctrl.curButtonList[ctrl.curIndex]?.gameObj ?? {};
    if (factor !== this.#factor && promises.has(name) && tellings === ctrl.tellings) ctrl.speakCurTTS();
  }

  draw(building: BuildingInfo): void {
    this.#building = building.id;
    this.#factor = factorOf(building);
    const clock = this.ctrl.own(CLOCK);
    const box = this.ctrl.panel.find(`${this.path}.Score.Rank`) as Node;
    box.visible = isRanked(building);
    fill(this.ctrl.panel, { [`${this.path}.Alone`]: { visible: !box.visible } });
    if (!box.visible) return;
    const [reward] = rewardsOf(building);
    fill(box, {
      Identity: titleOf(building),
      Image_1: uiPicture(titleRow(building)?.iconId ?? 0),
      Proportion: shareOf(building),
      RewardBox: { visible: !!reward },
    });
    if (!reward) return;
    const { Icon } = artOf(reward);
    fill(box, {
      'RewardBox.Count': Icon,
      'RewardBox.Time': Icon,
      'RewardBox.Level': Icon,
      'RewardBox.TimeLabel': text(Show.amountEvery, reward.count, reward.time),
      'RewardBox.LevelLabel': text(Show.percent, exact(100 * factorOf(building))),
    });
    game.TimerManager.addInterval(clock, 1000, () => this.#show(box));
  }

  entries(building: BuildingInfo): FocusItem[] {
    const rewards = isRanked(building) ? rewardsOf(building) : [];
    if (!rewards.length) return [];
    const time = elapsed(building);
    return [
      entry(
        'RewardBtn',
        spoken(Say.whileYouWereAway),
        ...earningsOf(building),
        ...(time >= IDLE_FULL ? [spoken(Say.itIsFull)] : []),
        time < IDLE_READY
          ? spoken(Say.readyToCollectIn, game.Utilities.formatCountdownTwoUnits(IDLE_READY - time))
          : spoken(Say.tapToCollectIdle),
        ...rewards.map(({ time, count, table }) => spoken(Say.earnsEvery, time, soMany(count, table))),
        spoken(Say.rankBonus, exact(100 * factorOf(building))),
        spoken(Say.earnedOver, game.Utilities.formatCountdownTwoUnits(Math.min(time, IDLE_FULL))),
      ),
    ];
  }

  get #record(): BuildingInfo | undefined {
    return game.SceneManager.getBuildingInfoById(this.#building);
  }

  #show(box: Node): void {
    const building = this.#record;
    const [reward] = building ? rewardsOf(building) : [];
    if (!building || !reward) return game.TimerManager.removeTask(CLOCK);
    const time = elapsed(building);
    const { shortCountdown } = game.Utilities;
    const goal = time < IDLE_READY ? `/${shortCountdown(IDLE_READY)}` : '';
    fill(box, {
      'RewardBox.AFKTimeLabel': shortCountdown(Math.min(time, IDLE_FULL)) + goal,
      'RewardBox.CountLabel': game.StringUtil.formatNumber(earnedBy(building, reward)),
      'RewardBox.Tips': { visible: time >= IDLE_FULL },
      'RewardBox.RewardBtn': { gray: time < IDLE_READY },
    });
    if (time >= IDLE_FULL) game.TimerManager.removeTask(CLOCK);
  }

  #explain(fact: 0 | 1 | 2): void {
    const building = this.#record;
    const [reward] = building ? rewardsOf(building) : [];
    if (!reward) return;
    fill(this.ctrl.panel, {
      'Dialog.Icon': artOf(reward).Icon,
      ...Object.fromEntries(facts.map((_, i) => [`Dialog.Logo_${i + 1}`, { visible: i === fact }])),
      'Dialog.Name': text(facts[fact].name),
      'Dialog.Desc': text(facts[fact].words),
      Dialog: { visible: true },
    });
  }
}

/** The rewards at a level of a building, each with its period in words and in seconds. */
export const rewardsAt = (row: Tables['BuildingLevel']) =>
  givenAs('afk', row).map((thing, i) => {
    const period = row.afkRewardTime[i] ?? 0;
    return { ...thing, period, time: game.Utilities.formatDurationBSeconds(period) };
  });

function rewardsOf(building: BuildingInfo) {
  const row = levelRow(building);
  return row ? rewardsAt(row) : [];
}

/** The amount of a reward that has come together so far. */
const earnedBy = (building: BuildingInfo, { period, count }: ReturnType<typeof rewardsOf>[number]): number =>
  idleReward(elapsed(building), period, count, factorOf(building));

/** The amounts in words, "230 Coins". */
export const earningsOf = (building: BuildingInfo): string[] =>
  rewardsOf(building).map((reward) => soMany(earnedBy(building, reward), reward.table));

const elapsed = ({ lastReceiveTime }: BuildingInfo): number => game.ServerTimeManager.serverTime - lastReceiveTime;

/** Only buildings with a rank board have a place and an idle reward. */
export const isRanked = ({ buildingId }: BuildingInfo): boolean => !!game.SceneManager.getBuildingRankData(buildingId);

const titleRow = ({ buildingRanking }: BuildingInfo) =>
  game.JsonTool.findRow('RankTitle', game.SceneManager.getBuildingRankTitleId(buildingRanking));

export const titleOf = (building: BuildingInfo): string => text(titleRow(building)?.titleId ?? 0);

export const shareOf = ({ buildingRankScore, globalBuildingParams }: BuildingInfo): string =>
  text(Show.percent, rankShare(buildingRankScore, globalBuildingParams).toFixed(2));

const factorOf = ({ buildingId, buildingRanking }: BuildingInfo): number =>
  rankFactor(game.JsonTool.findRow('BuildingAFK', buildingId), buildingRanking);
