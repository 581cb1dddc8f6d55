import { beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { whole } from '../../server/turn/messages.ts';
import { useRandom } from '../../src/engine/random.ts';
import type { eventInfo } from '../../src/net/proto.gen.ts';
import { ENERGY } from '../../src/rules/things.ts';
import { learn, newBoard } from '../harness/games.ts';
import { BOILING, PATTERNS, POURING, PRESSING } from '../harness/things.ts';
import { HOUR } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

const REFUSED = ['S2C_ErrorResponse'];

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  ann = await machine.ann();
  await machine.act(learn(PRESSING, PATTERNS));
});

const energy = () => machine.servers.game.world.role('ann', 1)?.currencies[ENERGY] ?? 0;
const points = () => ann.got('S2C_PushReward')?.reward_info?.reward_sub_attributes;

describe('games of skill', () => {
  const arrow = () => ann.got('S2C_SingleMetronomeGameInfo')?.singleMetronomeGameInfo;
  const round = (rid: number, win: boolean, id = 301) =>
    ann.ask('C2S_MetronomeGame_Update', { subAttType: POURING, id, rid, win });

  test('the needle game is paid for first, played round by round, and over before its reward arrives', async () => {
    const before = energy();
    expect(await ann.ask('C2S_MetronomeGame_Start', { id: 302, subAttType: POURING })).toEqual(REFUSED);
    expect(await ann.ask('C2S_MetronomeGame_Start', { id: 201, subAttType: POURING })).toEqual(REFUSED);
    expect(await round(1, true)).toEqual(REFUSED);
    await ann.ask('C2S_MetronomeGame_Start', { id: 301, subAttType: POURING });
    expect([ann.names.at(-1), energy()]).toEqual(['S2C_MetronomeGame_Start', before - 5]);
    expect(await ann.ask('C2S_MetronomeGame_Start', { id: 301, subAttType: POURING })).toEqual(REFUSED);

    await round(1, true);
    expect(await round(1, true)).toEqual(REFUSED);
    expect(await round(3, true)).toEqual(REFUSED);
    const again = await machine.enter('ann');
    expect(again.got('S2C_MetronomeGameInfo')?.MetronomeList).toEqual([
      {
        subAttType: POURING,
        currentId: 301,
        currentRid: 1,
        start: true,
        overFlag: false,
        maxId: 301,
        leveList: [{ id: 301, rinfo: [{ id: 1, stat: true }] }],
      },
    ]);
    ann = again;
    await round(2, true);
    expect(ann.names).not.toContain('S2C_PushReward');
    const last = await round(3, true);
    expect(last.slice(-3)).toEqual(['S2C_SingleMetronomeGameInfo', 'S2C_MetronomeGame_Update', 'S2C_PushReward']);
    expect(arrow()).toMatchObject({ currentId: 302, maxId: 302, start: false, overFlag: false });
    expect(points()).toEqual([{ sub_attributes_id: POURING, sub_attributes_count: 8 }]);
  });

  test('a lost level gives an empty reward, and a level won earlier can be skipped to its prize', async () => {
    await ann.ask('C2S_MetronomeGame_Start', { id: 301, subAttType: POURING });
    for (const [i, win] of [true, false, true].entries()) await round(i + 1, win);
    expect(ann.got('S2C_PushReward')?.reward_info).toEqual(whole('RewardInfo'));
    expect(await ann.ask('C2S_MetronomeGame_Sweep', { id: 301, subAttType: POURING })).toEqual(REFUSED);

    await machine.act(({ role }) => void Object.assign(role.skillGames[POURING] ?? {}, { level: 303, isOver: true }));
    const before = energy();
    await ann.ask('C2S_MetronomeGame_Sweep', { id: 303, subAttType: POURING });
    expect([energy(), points()?.[0]?.sub_attributes_count]).toEqual([before - 5, 24]);
  });

  test('the tapping game is paid for when its result is sent, and an impossible result is refused', async () => {
    const over = (level: number, value: number, pass: boolean, mode = true) =>
      ann.ask('C2S_CarveTapGame_Over', { level, subAttType: PRESSING, pass, value, mode });
    expect([await over(10002, 70, true), await over(10001, 30, true), await over(10001, 51, true)]).toEqual([
      REFUSED,
      REFUSED,
      REFUSED,
    ]);
    const before = energy();
    expect((await over(10001, 30, true, false)).slice(-3)).toEqual([
      'S2C_CarveTapGame_Info',
      'S2C_CarveTapGame_Over',
      'S2C_PushReward',
    ]);
    expect(energy()).toBe(before - 5);
    expect(ann.got('S2C_CarveTapGame_Info')?.CarveTapGameList).toEqual([
      { sub_att_type: PRESSING, current_level: 10002, over_flag: false },
    ]);
    await machine.act(place({ level: 5 }));
    await machine.act(({ role }) => {
      role.currencies[ENERGY] = 4;
    });
    expect(await over(10001, 12, false)).toEqual(REFUSED);
  });

  test('a card board is saved with its time, and a board that cannot follow from it is refused', async () => {
    const level = { level: 701, subAttType: PATTERNS };
    const saved = () => ann.got('S2C_FlopGame_Info')?.FlopGameList[0];
    const board = newBoard(1, 2);
    const text = JSON.stringify(board);
    expect(await ann.ask('C2S_FlopGame_Init', { ...level, gameStr: text })).toEqual(REFUSED);
    await ann.ask('C2S_FlopGame_Cost', level);
    const strange = ['{', '[]', JSON.stringify(newBoard(1, 3)), `${text}${' '.repeat(4000)}`];
    for (const gameStr of strange) expect(await ann.ask('C2S_FlopGame_Init', { ...level, gameStr })).toEqual(REFUSED);
    await ann.ask('C2S_FlopGame_Init', { ...level, gameStr: text });

    const found = board.map((card) => ({ ...card, type: card.frontId === 10801 ? 3 : 2 }));
    const update = { ...level, gameStr: JSON.stringify(found), round: 1, st: 12 };
    expect(await ann.ask('C2S_FlopGame_Update', { ...update, over: true, pass: true })).toEqual(REFUSED);
    expect(await ann.ask('C2S_FlopGame_Update', { ...update, st: 61 })).toEqual(REFUSED);
    await ann.ask('C2S_FlopGame_Update', update);
    expect(await ann.ask('C2S_FlopGame_Update', { ...update, gameStr: text })).toEqual(REFUSED);
    await ann.ask('C2S_FlopGame_Info');
    expect(saved()).toMatchObject({ st: 12, allGameStr: [{ level: 701, gameStr: update.gameStr }] });

    const all = JSON.stringify(board.map((card) => ({ ...card, type: 3 })));
    const answers = await ann.ask('C2S_FlopGame_Update', {
      ...update,
      gameStr: all,
      round: 2,
      st: 20,
      over: true,
      pass: true,
    });
    expect([answers.slice(-3)[0], answers.at(-1)]).toEqual(['S2C_FlopGame_Info', 'S2C_PushReward']);
    expect(saved()).toMatchObject({ st: -1, currentLevel: 702, maxLevel: 702, allGameStr: [] });
  });

  test('the bubble game costs craft currency, which is won in the levels of a mastered skill', async () => {
    expect(await ann.ask('C2S_DistractingGame_Cost', { id: BOILING, levelNumber: 901 })).toEqual(REFUSED);
    await machine.act(({ role }) => {
      const [craft] = role.careers;
      if (craft) craft.profession_level = 3;
      for (const skill of craft?.sub_attributes ?? []) skill.sub_attribute_value = 120;
      Object.assign(role.skillGames, { [POURING]: { ...role.skillGames[POURING], level: 303, rounds: {} } });
    });
    await ann.ask('C2S_MetronomeGame_Sweep', { id: 301, subAttType: POURING });
    await ann.ask('C2S_MetronomeGame_Sweep', { id: 302, subAttType: POURING });
    expect(await ann.ask('C2S_DistractingGame_Cost', { id: BOILING, levelNumber: 901 })).toContain(
      'S2C_DistractingGame_Cost',
    );
    for (const rid of [1, 2, 3]) await ann.ask('C2S_DistractingGame_Update', { id: BOILING, levelNumber: 901, rid });
    expect(ann.got('S2C_DistractingGameInfo')?.DistractingList).toMatchObject([{ id: BOILING, cost: false }]);
    expect(ann.names.at(-1)).toBe('S2C_PushReward');
  });
});

describe('map events', () => {
  const events = () => ann.got('S2C_getEventInfo')?.eventList ?? [];

  /** Replaces all map events by these. */
  const put = (...ids: number[]) =>
    machine.act(({ role, now }) => {
      const event = (eid: number, i: number) =>
        whole<eventInfo>('eventInfo', { seq_id: i + 1, eid, etype: 101, po: i + 1, createT: now });
      role.mapEvents = ids.map(event);
    });

  test('appear one an hour, up to five, and are sent only on request', async () => {
    await ann.ask('C2S_getEventInfo');
    expect(events()).toHaveLength(3);
    await machine.wait(5 * HOUR);
    expect(ann.names).not.toContain('S2C_getEventInfo');
    await ann.ask('C2S_getEventInfo');
    expect([events().length, new Set(events().map(({ eid }) => eid)).size]).toEqual([5, 5]);
    await ann.ask('C2S_MapEvent_GiveUp', { idx: 2 });
    expect([events().length, ann.got('S2C_getEventInfo')?.giveUpNum]).toEqual([4, [{ etype: 101, num: 1 }]]);
    await machine.time.advance(HOUR);
    await ann.ask('C2S_getEventInfo');
    expect(events()).toHaveLength(5);
    await machine.time.advance(24 * HOUR);
    await ann.ask('C2S_getEventInfo');
    expect(ann.got('S2C_getEventInfo')?.giveUpNum).toEqual([]);
  });

  test('an option costs what it asks for, and ends the event with a reward', async () => {
    await put(10001, 10008);
    await machine.act(({ role }) => void Object.assign(role.currencies, { [ENERGY]: 40 }));
    expect(await ann.ask('C2S_MapEvent_Finish', { idx: 3, selectId: 100002 })).toEqual(REFUSED);
    const answers = await ann.ask('C2S_MapEvent_Finish', { idx: 2, selectId: 100016 });
    expect(answers.slice(-3)).toEqual(['S2C_MapEvent_Finish', 'S2C_getEventInfo', 'S2C_PushReward']);
    expect([energy(), events().length]).toEqual([10, 1]);
    expect(await ann.ask('C2S_MapEvent_Finish', { idx: 1, selectId: 100002 })).toEqual(REFUSED);
  });

  test('staff who are sent to an event are busy until the work is done', async () => {
    await put(10003, 10005);
    const send = (idx: number, cardIdStr: string, selectId: number) =>
      ann.ask('C2S_MapEvent_Dispath', { idx, cardIdStr, selectId });
    // Too early, nobody, somebody unknown, and the same one twice.
    expect(await send(1, '1009', 100006)).toEqual(REFUSED);
    expect(await send(2, '', 100010)).toEqual(REFUSED);
    expect(await send(2, '1002', 100010)).toEqual(REFUSED);
    expect(await send(2, '1001,1001', 100010)).toEqual(REFUSED);
    await send(2, '1001', 100010);
    expect(events()[1]).toMatchObject({ disInfo: [1001], selectId: 100010 });
    await machine.time.advance(600_000);
    await machine.act(({ role }) => {
      for (const card of role.cards) card.star_level = 1;
    });
    expect(await send(1, '1001', 100006)).toEqual(REFUSED);
    expect(await ann.ask('C2S_MapEvent_Finish', { idx: 2, selectId: 100010 })).toEqual(REFUSED);
    expect(await ann.ask('C2S_MapEvent_Finish', { idx: 1, cardIdStr: '1009', selectId: 100006 })).toEqual(REFUSED);
    await machine.time.advance(300_000);
    expect(await ann.ask('C2S_MapEvent_Finish', { idx: 2, selectId: 100009 })).toEqual(REFUSED);
    expect(await ann.ask('C2S_MapEvent_Finish', { idx: 2, selectId: 100010 })).toContain('S2C_PushReward');
  });

  test('dice can be thrown three times, and a low result still brings a small reward', async () => {
    onTestFinished(() => useRandom());
    await put(10006);
    await machine.time.advance(600_000);
    const dice = { idx: 1, selectId: 100012 };
    const play = () => ann.ask('C2S_MapEvent_Playdice', dice);
    expect(await ann.ask('C2S_MapEvent_Finish', dice)).toEqual(REFUSED);
    useRandom(() => 0);
    expect([await play(), await play(), await play()]).toEqual(Array(3).fill(['S2C_MapEvent_Playdice']));
    expect(ann.got('S2C_MapEvent_Playdice')).toEqual({ randValue: 2, diceN: 3 });
    expect(await play()).toEqual(REFUSED);
    expect(await ann.ask('C2S_MapEvent_Finish', { idx: 1, selectId: 100011 })).toEqual(REFUSED);
    await ann.ask('C2S_MapEvent_Finish', dice);
    expect(ann.got('S2C_MapEvent_Finish')).toEqual({ nextandweightId: 200004 });
  });
});
