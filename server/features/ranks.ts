import type { Tables } from '../../src/core/tables.gen.ts';
import type { S2C_GetRankFirstInfo, WorshipInfo } from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { BOARD, STARS, VOUCHER, WORSHIPS, weeklyBoard } from '../../src/rules/ranks.ts';
import { CURRENCY, item } from '../../src/rules/things.ts';
import { type Contenders, contenders, Ranking } from '../rules/boards.ts';
import { isTownsperson } from '../rules/townspeople.ts';
import type { Counts } from '../turn/counts.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { isOpen } from '../turn/standing.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { post } from './mails.ts';

declare module '../turn/role.ts' {
  interface Role {
    ranks: {
      /** The boards whose first players were praised today. */
      worships: number[];
      /** The player's stars for each weekly board. */
      stars: Counts;
      /** The weekly board with the player that hasn't paid yet; 0 for none. */
      week: number;
    };
  }
}

/** The places of the first players on each daily board. */
type Places = Readonly<Record<number, Counts>>;

declare module '../turn/town.ts' {
  interface Town {
    /**
     * The places at the last midnights, the latest last. Players who were away are paid by them. They are written as
     * JSON, because each deed copies the town.
     */
    midnights: readonly { readonly time: number; readonly places: string }[];
  }
}

/** The boards that pay each midnight. */
const DAILY = [101, 102];

/** The midnights that are kept. */
const KEPT = 7;

type Board = Tables['RankConf'];

const rankingFor = ({ role }: Turn, board: Board, people: Contenders, building?: number) =>
  new Ranking(board, people, role.info.city_id, building);

/** The places at this midnight. They are kept, because players who go on playing would overtake those who are away. */
function placesNow(turn: Turn, people: Contenders): Places {
  const { town, now } = turn;
  // On a day without any player nobody comes further, so the next midnight has the same places.
  const known = town.midnights.find(({ time }) => time >= now);
  if (known) return JSON.parse(known.places);
  const placesOn = (id: number): Counts => {
    const { lines } = rankingFor(turn, row('RankConf', id), people);
    const places = lines.map(({ role_id }, i) => [role_id, i + 1] as const);
    return Object.fromEntries(places.filter(([who]) => !isTownsperson(who)));
  };
  const places = Object.fromEntries(DAILY.map((id) => [id, placesOn(id)]));
  town.midnights = [...town.midnights, { time: now, places: JSON.stringify(places) }].slice(-KEPT);
  return places;
}

/** Sends the reward for the player's place by letter. */
function payPlace(turn: Turn, id: number, place: number): void {
  const reward = rows('RankRewardCfg').find(
    ({ rankId, range: [first = 0, last = 0] }) => rankId === id && first <= place && place <= last,
  );
  if (reward) post(turn.role, turn.now, reward.mailId);
}

/**
 * Updates the places of the player's buildings, or of one kind. Idle rewards depend on them, and the client shows a reward
 * for the place that it knows. So a place may only change when the client is told next.
 */
function rankBuildings(turn: Turn, only = 0, people = contenders(turn)): void {
  const { buildings } = turn.role;
  for (const board of rows('RankConf').filter(({ rankType }) => rankType === BOARD.building))
    for (const kind of board.buildingIdList.filter((kind) => !only || kind === only)) {
      const same = buildings.filter(({ building_id }) => building_id === kind);
      if (!same.length) continue;
      const { place, score, total } = rankingFor(turn, board, people, kind).own;
      const news = { building_ranking: place, building_ranking_score: score, global_building_params: total };
      for (const building of same) Object.assign(building, news);
    }
}

const worshipInfo = ({ ranks }: Role): WorshipInfo[] => ranks.worships.map((rank_id) => ({ rank_id, num: 1 }));

/** The first players of all boards, and those that were praised today. */
function firstInfo(turn: Turn): S2C_GetRankFirstInfo {
  const people = contenders(turn);
  const firsts = rows('RankConf').flatMap((board) => {
    if (!board.openHonor) return [];
    const ranking = rankingFor(turn, board, people);
    const { first } = ranking;
    if (!first) return [];
    const { breakthrough_level, who } = first;
    const city_id = board.regional ? who.city_id : 0;
    return [{ rank_id: board.id, rank_role_info: ranking.lineOf(first), breakthrough_level, city_id }];
  });
  return { rank_first_list: firsts, worship_info: worshipInfo(turn.role) };
}

/** The rank boards of players and townspeople, with their rewards. */
export const ranks: Feature = {
  role: () => ({ ranks: { worships: [], stars: {}, week: 0 } }),
  town: () => ({ midnights: [] }),
  tells: { S2C_GetRankFirstInfo: firstInfo },

  hears: {
    newDay(turn) {
      const { role } = turn;
      role.ranks.worships = [];
      const places = placesNow(turn, contenders(turn));
      if (!isOpen(role, row('FunctionOpen', FEATURE.ranks))) return;
      for (const id of DAILY) payPlace(turn, id, places[id]?.[role.info.role_id] ?? 0);
    },
    enter: (turn) => rankBuildings(turn),
    upgrade: (turn, building) => rankBuildings(turn, building),
    gain({ role, now }, { kind, id, count }) {
      if (kind !== CURRENCY || id !== STARS) return;
      const board = weeklyBoard(rows('RankConf'), role.info.server_id, now * 1000);
      if (!board) return;
      role.ranks.stars[board.id] = (role.ranks.stars[board.id] ?? 0) + count;
      role.ranks.week = board.id;
    },
  },

  due: [
    {
      when: ({ ranks }) => (ranks.week ? row('RankConf', ranks.week).settlementTime : undefined),
      happen(turn) {
        const { ranks } = turn.role;
        const ranking = rankingFor(turn, row('RankConf', ranks.week), contenders(turn));
        payPlace(turn, ranks.week, ranking.own.place);
        ranks.week = 0;
      },
    },
  ],

  answers: {
    C2S_GetRankList(turn, { rank_id, building_id }) {
      const board = row('RankConf', rank_id);
      const isOfBuildings = board.rankType === BOARD.building;
      if (isOfBuildings && !board.buildingIdList.includes(building_id)) refuse('not there', `no board ${building_id}`);
      const people = contenders(turn);
      if (isOfBuildings) rankBuildings(turn, building_id, people);
      const ranking = rankingFor(turn, board, people, building_id);
      const { place, score, total } = ranking.own;
      turn.send('S2C_GetRankList', {
        rank_id,
        rank_type: board.rankType,
        self_rank: place,
        self_rank_score: score,
        rank_list: ranking.lines,
        ...(isOfBuildings && { building_id, global_building_params: total }),
      });
    },

    C2S_GetRankFirstInfo: (turn) => turn.send('S2C_GetRankFirstInfo', firstInfo(turn)),

    C2S_Worship(turn, { rank_id }) {
      const { role, need, reward, send } = turn;
      const { worships } = role.ranks;
      need(row('FunctionOpen', FEATURE.honours));
      if (worships.length >= WORSHIPS) refuse('no more today');
      if (worships.includes(rank_id)) refuse('already taken');
      if (!firstInfo(turn).rank_first_list.some((first) => first.rank_id === rank_id))
        refuse('not there', `nobody leads board ${rank_id}`);
      worships.push(rank_id);
      send('S2C_Worship', { worship_info: worshipInfo(role) });
      reward(item(VOUCHER, 1));
    },
  },
};
