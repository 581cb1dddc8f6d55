import { describe, expect, test, vi } from 'vitest';
import { whole } from '../../../server/turn/messages.ts';
import { refuse } from '../../../server/turn/refusal.ts';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import type { List } from '../../../src/engine/index.ts';
import type { RankRoleInfo, S2C_GetRankList } from '../../../src/net/proto.gen.ts';
import { activities } from '../../../src/panels/activity/activities.ts';
import { BountyRankMethod } from '../../../src/panels/rank/BountyRankMethod.ts';
import { expectConsole } from '../../harness/console.ts';
import { goOnTo } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import '../../harness/exact.ts';

const TABS = [101, 102, 103, 104, 109, 110, 111];
const AUSTRALIA = 36;

/** Marks the help about the boards as read. */
async function learn(player: Player): Promise<void> {
  for (const id of [2031, 2032, 2033]) game.SenderService.C2S_Role_SetGameIntro({ id });
  await player.wait(0);
  player.sent();
}

/** Opens a panel over the main screen. */
async function open(player: Player, key: PanelKey, args?: unknown): Promise<void> {
  await learn(player);
  await player.goTo(key, args as never);
}

async function liveIn(player: Player, city_id: number): Promise<void> {
  game.SenderService.C2S_UpdateLocation({ city_id });
  await player.wait(0);
}

const line = (role_id: number, score: number, more: Partial<RankRoleInfo> = {}) =>
  whole<RankRoleInfo>('RankRoleInfo', { role_id, name: `No ${role_id}`, level: 3, imageId: 101, score, ...more });

/** Lets the server send a board with these values. */
async function tell(player: Player, board: Partial<S2C_GetRankList>): Promise<void> {
  await player.change(({ send }) => send('S2C_GetRankList', board));
}

/** What keeps a board from the player. Each returns how the server becomes as usual again. */
const faults = {
  'refused by the server'(player: Player) {
    expectConsole('error_code');
    const { world } = player.servers.game;
    const play = vi.spyOn(world, 'play').mockImplementation(() => refuse('not now'));
    return () => play.mockRestore();
  },
  'never sent': (player: Player) => player.servers.game.hold('S2C_GetRankList'),
};
const NOT_NOW = 'This is not possible right now.';

describe('the daily boards', () => {
  test('by ear, the player changes from board to board, and from all towns to their own country', async () => {
    const player = await Player.blind({ level: 8, gems: 5000 });
    await liveIn(player, AUSTRALIA);
    await open(player, 'Rank', TABS);
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_type: 2, rank_id: 102, profession_id: 0 });
    expect(player.heard()).toBe('Town Score');
    expect(player.node<List>('List_1').array).toHaveLength(7);

    for (let i = 0; i < 4; i++) await player.swipe('right');
    await player.doubleTap();
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_id: 109, profession_id: 0 });
    expect(player.heard()).toMatch(/\nPlace 1: .*,double tap for their card$/);

    await player.swipe('up');
    player.heard();
    await player.swipe('left');
    expect(player.heard()).toBe('You hear the board of all towns,Double tap to change');
    await player.doubleTap();
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_id: 112 });
    await player.swipe('right');
    expect(player.heard()).toBe('Now you hear the Australia board');
    await player.wait(5000);
    expect(player.heard()).toMatch(/^Place 1: .*,double tap for their card$/);

    for (let i = 0; i < 2; i++) await player.swipe('up');
    for (let i = 0; i < 2; i++) await player.swipe('left');
    await player.doubleTap();
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_id: 107, profession_id: 101 });
  });

  test.each(Object.entries(faults))(
    'by ear, if the other board is %s, the player keeps theirs, is told, and can try again',
    async (_, begin) => {
      const player = await Player.blind({ level: 8, gems: 5000 });
      await liveIn(player, AUSTRALIA);
      await open(player, 'Rank', TABS);
      await player.doubleTap();
      await player.swipe('up');
      await player.swipe('left');
      const entry = 'You hear the board of all towns,Double tap to change';
      expect(await player.heardOut()).toContain(entry);
      const end = begin(player);
      await player.doubleTap();
      await player.wait(9000);
      expect((await player.heardOut()).slice(-2)).toEqual([NOT_NOW, entry]);
      end();
      await player.swipe('right');
      await player.doubleTap();
      expect(player.heard()).toMatch(/\nPlace 1: /);
      await player.swipe('up');
      await player.swipe('left');
      await player.doubleTap();
      expect(player.heard()).toMatch(/\nNow you hear the Australia board$/);
    },
  );

  test('by sight, if the board of another tab is refused, the tab of the present one is lit again', async () => {
    const player = await Player.sighted({ level: 8 });
    await open(player, 'Rank', TABS);
    const lit = () => player.node<List>('List_1').array.findIndex(({ Lit }) => (Lit as { visible: boolean }).visible);
    const end = faults['refused by the server'](player);
    await player.tap('List_1.4.Button_List_1');
    await player.wait(500);
    expect([lit(), player.texts('SeverBg')]).toEqual([0, ['All towns']]);
    end();
    await player.tap('Rank.First.DetailBtn_1');
    expect(player.asked('C2S_Role_Detail')?.targetId).toBe(game.RankManager.getRankInfo(102)?.rankList[0]?.roleId);
  });

  test('by ear, if somebody else has taken the focused place, their name is said before a card opens', async () => {
    const player = await Player.blind({ level: 8 });
    await open(player, 'Rank', TABS);
    await tell(player, { rank_id: 102, rank_type: 2, rank_list: [line(1, 9)] });
    expect(await player.heardOut()).toContain('Place 1: No 1, 9,double tap for their card');
    game.PanelManager.curCtrl?.renew();
    await player.wait(500);
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual([expect.stringMatching(/^Place 1: (?!No 1)/), []]);
  });

  test('by ear, an empty board says that nobody is on it', async () => {
    const player = await Player.blind({ level: 8 });
    await open(player, 'Rank', TABS);
    await tell(player, { rank_id: 102, rank_type: 2 });
    expect(player.heard()).toMatch(/\nAll places. Double tap to go through them$/);
    for (const _ of [1, 2]) {
      await player.doubleTap();
      expect(player.heard()).toBe('Nobody is on this board yet');
      await player.swipe('right');
      player.heard();
    }
  });

  test('a player who has not chosen a city cannot switch to the board of their country', async () => {
    const player = await Player.sighted({ level: 8 });
    await open(player, 'Rank', TABS);
    await player.wait(1000);
    player.sent();
    player.played();
    await player.tap('ChangeBtn');
    expect([player.sent(), player.played()]).toEqual([[], expect.arrayContaining(['refuse'])]);
    expect(player.toasts()).toEqual(['Choose your city in the settings first']);
  });

  test.each([
    [0, 'Your place: none yet', 'You have no place on this board yet'],
    [2, 'Your place: 2', 'You are number 2,Double tap to hear the places around you'],
    [101, 'Not in the top 100 yet', 'Your place,beyond place 100'],
  ])("the player's own place is shown and heard: %i", async (self_rank, shown, said) => {
    const player = await Player.blind({ level: 8 });
    await open(player, 'Rank', TABS);
    await tell(player, { rank_id: 102, rank_type: 2, self_rank, rank_list: [line(1, 9), line(2, 8)] });
    expect(player.texts('Rank.MyRank')).toEqual([shown]);
    expect(player.texts('Rank.Third')).toContain('Still free');
    await player.swipe('up');
    player.heard();
    await player.swipe('right');
    expect(player.heard()).toBe(said);
    player.played();
    await player.doubleTap();
    if (self_rank === 2) expect(player.heard()).toMatch(/^Place 2: No 2, 8,/);
    else expect([player.heard(), player.played()]).toEqual([said, ['refuse']]);
    await player.explore('Rank.Third.DetailBtn_3');
    expect(player.heard()).toMatch(/Place 3,Still free$/);
  });

  test('the rewards stay open under the details of one of them, and no request is repeated', async () => {
    const player = await Player.sighted({ level: 8 });
    await open(player, 'Rank', TABS);
    await player.tap('Rank.RewardBtn');
    expect(player.texts('Reward.List_4').filter((text) => text !== 'Town Voucher')).toEqual([
      ...['1', '5', '2-3', '4', '4-10', '3', '11-50', '2', '51-100', '1'],
    ]);
    player.sent();
    await player.tap('Reward.List_4.0.List_3.0.Button_List_3');
    expect(player.panel).toBe('Dialog');
    game.PanelManager.closePanelAndOpenParent('Dialog');
    await player.wait(0);
    expect([player.panel, player.node('Reward').visible, player.sent()]).toEqual(['Rank', true, []]);
    await player.tap('Reward.CloseButton');
    expect(player.node('Reward').visible).toBe(false);
  });

  test("a player's card leads back to the same board", async () => {
    const player = await Player.sighted({ level: 8 });
    await open(player, 'Rank', TABS);
    await player.tap('List_1.4.Button_List_1');
    const { rankList = [] } = game.RankManager.getRankInfo(109) ?? {};
    for (const [place, button] of [
      [4, 'Rank.List_2.0.Button_List_2'],
      [2, 'Rank.Second.DetailBtn_2'],
    ] as const) {
      await player.tap(button);
      const targetId = rankList[place - 1]?.roleId;
      expect([player.panel, player.asked('C2S_Role_Detail')]).toEqual(['FriendInfo', { targetId }]);
      player.sent();
      game.PanelManager.closePanelAndOpenParent('FriendInfo');
      await player.wait(0);
      expect([player.panel, player.sent()]).toEqual(['Rank', ['C2S_GetRankList']]);
      expect(player.asked('C2S_GetRankList')?.rank_id).toBe(109);
    }
    expect(player.node<List>('List_1').array).toHaveLength(7);
  });

  test.each([
    ['Rank', TABS, 1],
    ['BountyRank', undefined, 0],
  ] as const)("by ear, a player's card leads back to their place on the board: %s", async (key, args, levels) => {
    const player = await Player.blind({ level: 8 });
    await open(player, key, args);
    for (let i = 0; i < levels + 1 && !/Place 1/.test(player.heard()); i++) await player.doubleTap();
    await player.swipe('right');
    await player.swipe('right');
    const line = player.heard().split('\n').at(-1);
    expect(line).toMatch(/^Place 3/);
    await player.doubleTap();
    expect(player.panel).toBe('FriendInfo');
    player.heard();
    await player.swipe('up');
    expect(player.heard()).toBe(line);
  });

  test('by ear, going back from the rewards leads to the places on the board', async () => {
    const player = await Player.blind({ level: 8 });
    await open(player, 'Rank', TABS);
    await player.explore('Rank.info2Button');
    await player.doubleTap();
    await player.explore('Reward.List_4.1.List_3.0.Button_List_3');
    expect(player.heard()).toMatch(/\nPlaces 2 to 3: 4 [^\n]+$/);
    await player.swipe('up');
    expect([player.node('Reward').visible, player.heard()]).toEqual([false, '']);
    await player.swipe('right');
    expect(player.heard()).toMatch(/^Place 2: /);
  });

  test('by ear, the player gets from the time above the rewards back to the board', async () => {
    const player = await Player.blind({ level: 8 });
    await open(player, 'Rank', TABS);
    await player.explore('Rank.info2Button');
    await player.doubleTap();
    await player.explore('Reward.info5Button');
    expect(player.heard()).toMatch(/\nCloses in [^\n]+$/);
    await player.swipe('left');
    await player.swipe('left');
    player.heard();
    await player.doubleTap();
    expect([player.node('Reward').visible, player.heard()]).toEqual([
      false,
      expect.stringMatching(/^Place 1: .+,double tap for their card/),
    ]);
  });
});

describe('the hall of honour', () => {
  const dots = (player: Player) => [0, 1].map((i) => !!dotOn(player, `Honor.List_1.${i}.Button_List_Worship`));
  const dotOn = (player: Player, place: string) =>
    player.node(place).nodes.find(({ name }) => /red/i.test(name))?.visible;

  test('a player can praise six others a day, each of them once', async () => {
    const player = await Player.sighted({ level: 20, gems: 5000 });
    await liveIn(player, AUSTRALIA);
    await learn(player);
    player.servers.game.act('pat', ({ role }) => void role.ranks.worships.push(102, 103, 104, 105, 106));
    game.SenderService.C2S_GetRankFirstInfo();
    await player.wait(0);
    expect(player.panel).toBe('HonorRank');
    expect([player.texts('Honor.Count'), dots(player)]).toEqual([['Praise left today: 1 of 6'], [true, false]]);
    await player.tap('Honor.List_1.1.Button_List_Worship');
    expect(player.toasts()).toContain('You have praised them today');
    player.sent();
    await player.tap('Honor.List_1.0.Button_List_Worship');
    expect(player.sent()).toEqual(['C2S_Worship']);
    expect([player.texts('Honor.Count'), dots(player)]).toEqual([['Praise left today: 0 of 6'], [false, false]]);
    expect(player.node('Honor.List_1.0.Button_List_Worship').gray).toBe(true);
    await player.tap('Honor.List_1.1.Button_List_Worship');
    expect([player.sent(), player.toasts()]).toEqual([[], expect.arrayContaining(["That's all the praise for today"])]);
  });

  test('counts praise whose reply was lost with the connection', async () => {
    const player = await Player.sighted({ level: 20 });
    await open(player, 'HonorRank');
    player.servers.game.hold('S2C_Worship');
    await player.tap('Honor.List_1.0.Button_List_Worship');
    player.servers.game.close();
    await player.wait(3000);
    expect(player.texts('Honor.Count')).toEqual(['Praise left today: 5 of 6']);
  });

  test('by ear, the player hears who leads and with what result, and praises them', async () => {
    const player = await Player.blind({ level: 20 });
    await open(player, 'HonorRank');
    expect(player.heard()).toMatch(/^Most Travelled，new,/);
    for (let i = 0; i < 2; i++) await player.swipe('right');
    await player.doubleTap();
    const leader = game.RankManager.getHonorRankInfo(103);
    expect(player.heard()).toContain(
      `${leader?.name} is First Ladle, first in Sugar Painters, result,${leader?.careerLevel},`,
    );
    await player.swipe('right');
    expect(player.heard()).toBe('Praise them,6 left today');
    await player.doubleTap();
    expect([player.asked('C2S_Worship'), player.panel]).toEqual([{ rank_id: 103 }, 'RewardDialog']);
    await player.doubleTap();
    expect([player.panel, player.heard()]).toEqual(['HonorRank', expect.stringMatching(/\nPraise them,5 left today$/)]);
  });
});

describe('the board of a building', () => {
  const scores = [21, 1, 0, 0, 0];
  const board = {
    ...{ rank_id: 115, rank_type: 6, building_id: 1008, self_rank: 2, self_rank_score: 1 },
    rank_list: scores.map((score, i) => line(i + 1, score)),
  };
  const shares = (player: Player) =>
    ['First.Score', 'Second.Score', 'Third.Score', 'List_2.0.Score'].flatMap((place) => player.texts(`Rank.${place}`));

  test('shares are rounded up, and in the list are never below 0.01%', async () => {
    const player = await Player.sighted({ level: 8, buildings: { 1008: 1 } });
    await open(player, 'BuildingRank', [1008]);
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_type: 6, rank_id: 115, building_id: 1008 });
    await tell(player, { ...board, global_building_params: 300 });
    expect(shares(player)).toEqual(['7.00%', '0.34%', '0.00%', '0.01%']);
    expect(player.texts('Rank.List_2')).toEqual(
      ['4', '5'].flatMap((place) => [place, `No ${place}`, 'Known by Name', '0.01%']),
    );
    expect(game.SceneManager.getBuildingDataById(1008)?.buildingRanking).toBe(2);
    await tell(player, { ...board, global_building_params: 0 });
    expect(shares(player)).toEqual(['0.01%', '0.01%', '0.01%', '0.01%']);
  });

  test('by ear, the player hears the building and their own place, which leads to the places on the board', async () => {
    const player = await Player.blind({ level: 8, buildings: { 1008: 1 } });
    await open(player, 'BuildingRank', [1008]);
    await tell(player, { ...board, global_building_params: 300 });
    expect(player.heard()).toMatch(/\nBoard of the Snack Kitchen,About it: .+$/);
    await player.explore('Rank.info1Button');
    expect(player.heard()).toMatch(/\nYou are number 2,with the title Talk of the Town,Double tap [^\n]+$/);
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Place 2: No 2, Talk of the Town, 0.34 percent,/);
    await player.explore('Rank.info3Button');
    expect(player.heard()).toMatch(/Board of the Snack Kitchen,[^\n]+$/);
  });

  test.each(Object.entries(faults))('by ear, a board that is %s closes once the player was told', async (_, begin) => {
    const player = await Player.blind({ level: 8, buildings: { 1008: 1 } });
    await learn(player);
    player.heard();
    begin(player);
    await player.goTo('BuildingRank', [1008] as never);
    await player.wait(9000);
    const [why] = await player.heardOut();
    expect([why, player.panel]).toEqual([NOT_NOW, 'MainUI']);
  });

  test('a board that was lost with the connection is requested again', async () => {
    const player = await Player.blind({ level: 8, buildings: { 1008: 1 } });
    await learn(player);
    player.servers.game.hold('S2C_GetRankList');
    await player.goTo('BuildingRank', [1008] as never);
    player.servers.game.close();
    await player.wait(9000);
    expect(player.heard()).toMatch(/\nBoard of the Snack Kitchen,[^\n]+$/);
  });
});

describe('the weekly board', () => {
  test('is open from the first to the last second of its week, and counts down', async () => {
    const player = await Player.blind({ level: 8 });
    const [week, next] = game.JsonTool.getExcelData('RankConf').filter(({ rankType }) => rankType === 4);
    const time = vi.spyOn(game.ServerTimeManager, 'serverTime', 'get');
    const offers = (ms: number) => {
      time.mockReturnValue(ms);
      return [BountyRankMethod.getRankData()?.id, activities().some(({ panel }) => panel === 'BountyRank')];
    };
    expect(offers(1000 * (week?.endTime ?? 0))).toEqual([week?.id, true]);
    expect(offers(1000 * (next?.startTime ?? 0) - 500)).toEqual([undefined, false]);
    expect(offers(1000 * (next?.startTime ?? 0))).toEqual([next?.id, true]);

    await open(player, 'BountyRank');
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_type: 4, rank_id: next?.id });
    expect(player.heard()).toMatch(/All places. Double tap to go through them$/);
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Place 1: /);
    await player.explore('Rank.info1Button');
    expect(player.heard()).toMatch(/\nYou have no place on this board yet,Bounty stars collected: 0$/);
    await player.swipe('right');
    expect(player.heard()).toBe('Closes in 6 days 23 hours');
    await player.swipe('right');
    await player.doubleTap();
    await player.swipe('right');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe('The presents arrive in 6 days 23 hours');
    await player.swipe('up');
    expect([player.node('Reward').visible, player.heard()]).toEqual([false, 'Presents for the places']);
    await player.swipe('right');
    await player.doubleTap();
    expect(player.sent()).toContain('C2S_OpenMysteriousShop');
    expect(game.PanelManager.getPanelCtrl('Shop')?.panel.visible).toBe(true);
  });

  test('gives way to the next one at the end of the week, but not while the player reads it', async () => {
    const player = await Player.blind({ level: 8 });
    const [week, next] = game.JsonTool.getExcelData('RankConf').filter(
      ({ rankType, endTime }) => rankType === 4 && 1000 * endTime > player.time.now(),
    );
    await goOnTo(player, 1000 * (week?.endTime ?? 0) - 20_000);
    await open(player, 'BountyRank');
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_id: week?.id });
    await player.doubleTap();
    player.sent();
    player.heard();
    await player.wait(30_000);
    expect(player.sent()).toEqual([]);
    await player.swipe('up');
    await player.wait(2000);
    expect(player.asked('C2S_GetRankList')).toMatchObject({ rank_id: next?.id });
    player.heard();
    await player.swipe('right');
    await player.swipe('right');
    expect(player.heard()).toMatch(/\nCloses in 6 days 23 hours$/);
  });
});
