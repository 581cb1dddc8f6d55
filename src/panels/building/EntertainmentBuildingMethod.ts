import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { portrait } from '../../core/uiPicture.ts';
import { buildingName, entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { cardName, looksOf } from '../shared/staffCard.ts';
import { artOf, countOf } from '../shared/thing.ts';
import { type Gift, giftsOf, levelRow, nextCardOf, showBuilding, storiesOf, townValues } from './buildingLevels.ts';
import { helpAndRankEntries, upgradeEntry } from './buildingWays.ts';

/** The topics of a building's second level. */
export type Topic = 'BtnStory' | 'BtnBuildInfo' | 'RewardPageBtn';

export class EntertainmentBuildingMethod extends PanelMethod {
  static initUI(root: RootOf<'EntertainmentBuilding'>, building: BuildingInfo): void {
    const box = root.find('Box');
    const level = levelRow(building);
    const next = nextCardOf(building);
    const values = level ? townValues(level) : [];
    fill(box, {
      LevelLabel: text(Show.level, building.level),
      'Score.Label': `${level?.score ?? 0}${text(Show.points)}`,
      'Bg_2.List': values.flatMap(({ Icon, Name, value }) => (value ? { Icon, Name: `${Name} +${value}` } : [])),
      OpenUpgradeBtn: { gray: !game.SceneManager.checkLevelUp(building.id) },
      'Score.Rank.RankBtn': { visible: true },
      Box_Head: { visible: !!next },
    });
    if (next) {
      const { head } = looksOf(next.card);
      fill(box, {
        'Box_Head.Head': portrait(head),
        'Box_Head.Label': text(Show.levelBringsPerson, next.level, cardName(next.card)),
      });
    }
    showBuilding(box, building, 'Make');
  }

  /** Draws the story of a level, and the ways to those before and after it. */
  static initStory(root: RootOf<'EntertainmentBuilding'>, building: BuildingInfo, shown: number): void {
    const stories = storiesOf(building);
    const page = stories.findIndex(({ level }) => level === shown);
    const [before, after] = [page > 0, page + 1 < stories.length];
    const way = (isOpen: boolean) => ({ gray: !isOpen, mouseEnabled: isOpen });
    fill(root.find('Box.Bg_2'), {
      Name: stories[page]?.title ?? '',
      'TextPanel.Label': stories[page]?.words ?? '',
      PrevImg: { gray: !before },
      Prev: way(before),
      NextImg: { gray: !after },
      Next: way(after),
    });
  }

  static giftCells(gifts: readonly Gift[]) {
    return gifts.map((gift) => ({
      Box_Reward: { gray: gift.isTaken },
      Box_Reward_1: { visible: gift.isReady },
      data: gift,
    }));
  }

  static drawGift(
    cell: CellOf<'EntertainmentBuilding', 'LevelReward.Bg_2.List_4'>,
    { level, isTaken, things }: Gift,
  ): void {
    fill(cell, {
      'Box_Reward.Level': text(Show.level, level),
      'Box_Reward.List_5': things.map((thing) => ({
        ...artOf(thing),
        Number: countOf(thing),
        Mask: { visible: isTaken },
        data: thing,
      })),
    });
  }

  static initFirstListByA11y(building: BuildingInfo): FocusItem[] {
    const next = nextCardOf(building);
    return [
      entry('BtnStory', spoken(Say.buildingStories)),
      entry('BtnBuildInfo', spoken(Say.aboutBuilding)),
      upgradeEntry(building),
      entry('RewardPageBtn', spoken(Say.levelGifts)),
      ...(next ? [entry('Box_Head_Button', spoken(Say.levelBringsPerson, next.level, cardName(next.card)))] : []),
      ...helpAndRankEntries(building),
    ];
  }

  static initSecondListByA11y(topic: Topic, building: BuildingInfo): FocusItem[] {
    return EntertainmentBuildingMethod.#topics[topic](building);
  }

  static readonly #topics: Readonly<Record<Topic, (building: BuildingInfo) => FocusItem[]>> = {
    BtnStory: (building) =>
      storiesOf(building).map((story) => rowEntry('BtnStory2', story.level, story, story.title, story.words)),

    BtnBuildInfo(building) {
      const level = levelRow(building);
      const values = level ? townValues(level) : [];
      return [
        entry(
          'BtnBuildInfo2',
          buildingName(building.buildingId),
          spoken(Say.level, building.level),
          spoken(Say.score, level?.score ?? 0),
          ...values.flatMap(({ Name, value }) => [Name, value]),
        ),
      ];
    },

    RewardPageBtn: (building) =>
      giftsOf(building).map((gift, index) => {
        const { level, isTaken, isReady, things } = gift;
        const words = [
          spoken(Say.giftForLevel, level),
          ...(isReady ? [spoken(Say.ready)] : []),
          ...(isTaken ? [spoken(Say.alreadyCollected)] : []),
          game.ItemManager.getListTTSByItemList(things),
          ...(isReady ? [spoken(Say.tapToCollect)] : []),
        ];
        return rowEntry('Box_Reward_1', index, gift, ...words);
      }),
  };
}
