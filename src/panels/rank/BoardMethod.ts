import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod, snug, type Value } from '../../core/PanelMethod.ts';
import { portrait } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import { escapeText, type Node } from '../../engine/index.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import type { RankInfo, RankItem } from '../../managers/social/RankManager.ts';
import { nextDay } from '../../rules/days.ts';
import { PLACES } from '../../rules/ranks.ts';
import { artOf, countOf } from '../shared/thing.ts';

/** The boxes of the first three. */
const winners = ['First', 'Second', 'Third'];

/** Whether the player has a line on the board. */
export const isShown = ({ selfRank }: RankInfo): boolean => selfRank > 0 && selfRank <= PLACES;

export const headOf = ({ imageId }: RankItem): string => {
  const look = game.JsonTool.findRow('RoleDecoration', imageId);
  return portrait(look && game.JsonTool.findRow('RoleHead', look.headImageId)?.imageId);
};

/** The end of today. Daily boards pay then. */
export const dayEnd = (): number => nextDay(game.ServerTimeManager.serverTime) - 1;

export const timeTo = (end: number): string =>
  game.Utilities.formatCountdownTwoUnits(end - game.ServerTimeManager.serverTime);

const presentsOf = (board: number) =>
  game.JsonTool.getExcelData('RankRewardCfg')
    .filter(({ rankId }) => rankId === board)
    .map(({ range: [first = 0, last = 0], mailId }) => ({
      first,
      last,
      things: rewardsOf(game.JsonTool.findRow('MailCfg', mailId)),
    }));

export class BoardMethod extends PanelMethod {
  /** Shows the board, or its rewards over the darkened board. */
  static switchLayer(root: Node, isReward: boolean): void {
    fill(root, { Reward: { visible: isReward, zOrder: 3 }, Bg: { zOrder: isReward ? 2 : 0 } });
  }

  static placeText({ selfRank }: RankInfo, paint = (place: number): string | number => place): string {
    if (selfRank <= 0) return text(Show.notOnBoardYet);
    return selfRank > PLACES ? text(Show.notInTop, paint(PLACES)) : text(Show.yourPlace, paint(selfRank));
  }

  /** `more` is the line below each name. Missing players get only their place. */
  static initTopThreeUI(
    root: Node,
    lines: readonly RankItem[],
    more: (line: RankItem | undefined, place: number) => Readonly<Record<string, Value>>,
  ): void {
    for (const [i, name] of winners.entries()) {
      const box = root.find(`Rank.${name}`);
      const line = lines[i];
      if (!box) continue;
      fill(box, {
        Head: line ? headOf(line) : '',
        LevelBg: { visible: !!line },
        Level: line ? String(line.level) : '',
        Name: line ? escapeText(line.name) : text(Show.stillFree),
        ...more(line, i + 1),
      });
    }
  }

  static drawTime(root: Node, end: number): void {
    fill(root, { 'Rank.Time': text(Show.closesIn) + timeTo(end) });
  }

  static hasRewards = (board: number): boolean => presentsOf(board).length > 0;

  static initRewardList(root: Node, board: number): void {
    const rows = presentsOf(board).map(({ first, last, things }) => ({
      Label: first > PLACES ? `${PLACES}+` : first === last ? String(first) : `${first}-${last}`,
      Name: things.length === 1 ? nameOf(things[0]?.table) : '',
      List_3: things.map((thing) => ({
        ...artOf(thing),
        Count: countOf(thing),
        data: thing,
      })),
    }));
    fill(root, { 'Reward.List_4': rows });
    snug(root.find('Reward') as Node, 'List_4');
  }

  static placeWords({ selfRank }: RankInfo, ...title: readonly string[]): string[] {
    if (selfRank <= 0) return [spoken(Say.notOnBoardYet)];
    if (selfRank > PLACES) return [spoken(Say.yourPlace), spoken(Say.beyondPlace, PLACES)];
    return [spoken(Say.youAreNumber, selfRank), ...title, spoken(Say.tapForPlacesAround)];
  }

  /** The first three places stand apart from the list. */
  static lineEntry(line: RankItem, ...words: readonly string[]): FocusItem {
    const gameObj =
      line.rank <= winners.length
        ? { name: `DetailBtn_${line.rank}` }
        : { name: 'Button_List_2', index: line.rank - winners.length - 1 };
    return { TTS: [...words, spoken(Say.tapForTheirCard)].join(','), gameObj, data: line, about: line.roleId };
  }

  static initRewardListByA11y(board: number): FocusItem[] {
    const rows = presentsOf(board).map(({ first, last, things }, index) => {
      const brings = game.ItemManager.getListTTSByItemList(things);
      const one =
        first === last ? spoken(Say.presentForPlace, first, brings) : spoken(Say.presentForPlaces, first, last, brings);
      return rowEntry(
        'Present',
        index,
        undefined,
        first > PLACES ? spoken(Say.presentBeyondPlace, PLACES, brings) : one,
      );
    });
    return [helpEntry('QueryBtn_2'), entry('RewardTimeBtn', spoken(Say.whenPresentsCome)), ...rows];
  }
}
