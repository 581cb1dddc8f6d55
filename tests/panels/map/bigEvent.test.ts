import { beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import { addCard } from '../../../server/features/cards.ts';
import { whole } from '../../../server/turn/messages.ts';
import type { Turn } from '../../../server/turn/turn.ts';
import { game } from '../../../src/core/game.ts';
import { type List, type Node, stage, useRandom } from '../../../src/engine/index.ts';
import type { eventInfo } from '../../../src/net/proto.gen.ts';
import { ENERGY } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import '../../harness/exact.ts';

// Events, each with an option for everybody and one with a condition.
const CART = 10001;
const JUDGE = 10002;
const FLOUR = 10003;
const CHOIR = 10005;
const FERRY = 10006;
const POT = 10007;

const SIGNS = 'BigEventViewRoot.Root.EventBox';
const choice = (i: number) => `Main.Box_1.List_1.${i}.Button_List_1`;

/** An event at a place of the map, and its age in seconds. */
type Happening = readonly [eid: number, po: number, age?: number, more?: Partial<eventInfo>];

const put =
  (...happenings: readonly Happening[]) =>
  ({ role, now }: Turn): void => {
    role.mapEvents = happenings
      .map(([eid, po, age = 3600, more], i) =>
        whole<eventInfo>('eventInfo', { seq_id: i + 1, eid, po, etype: 101, createT: now - age, ...more }),
      )
      .sort((a, b) => a.createT - b.createT);
  };

/** Opens the map with these events. */
async function atMap(way: 'blind' | 'sighted', ...happenings: readonly Happening[]): Promise<Player> {
  const player = await Player[way]({ cards: { 1001: 3, 1009: 3 } });
  await player.change(put(...happenings));
  await openMap(player);
  return player;
}

/** Asks for the events, as the main screen does; the reply opens the map. */
async function openMap(player: Player): Promise<void> {
  game.SenderService.C2S_getEventInfo();
  await player.wait(500);
  player.sent();
}

const errors = (player: Player) => [player.toasts().at(-1), player.sent()];

beforeEach(() => {
  useRandom(() => 0);
  onTestFinished(() => useRandom());
});

test.each([
  ['larger', [720, 1560], [1440, 900]],
  ['smaller', [1440, 900], [720, 1560]],
])('in a window that has become %s, the map fills the screen, and its sign can be tapped', async (_, before, after) => {
  const show = ([width = 0, height = 0]: readonly number[]) => stage.fit(width, height);
  onTestFinished(() => void show([720, 1560]));
  show(before);
  const player = await atMap('sighted', [CART, 3]);
  await player.tap('BackButton');
  show(after);
  await openMap(player);
  const land = player.node('BigEventViewRoot.Root');
  const [from, to] = [land.toStage(0, 0), land.toStage(land.width, land.height)];
  expect(to.x - from.x).toBeCloseTo(Math.max(land.width, stage.width));
  expect([from.x <= 0, to.x >= stage.width - 0.001]).toEqual([true, true]);
  await player.tap(`${SIGNS}.EventBtn_1`);
  expect(player.node('Main').visible).toBe(true);
});

test.each([
  ['a desktop, where the map is larger', 1440, 900, 40],
  ['a small phone, which cuts off another part of the map', 360, 640, 16],
])('on %s, it opens at the only sign, all of which is visible', async (_, width, height, place) => {
  onTestFinished(() => void stage.fit(720, 1560));
  stage.fit(width, height);
  const player = await atMap('sighted', [CART, place]);
  const sign = player.node(`${SIGNS}.EventBtn_1`);
  const [from, to] = [sign.toStage(0, 0), sign.toStage(sign.width, sign.height)];
  expect([from.x > 0, to.x < stage.width, from.y > 0, to.y < stage.height]).toEqual([true, true, true, true]);
});

test('events are listed by place, one for each place, while requests number them by age', async () => {
  const player = await atMap('blind', [CART, 12, 50], [JUDGE, 3, 40], [CHOIR, 30, 60], [POT, 30, 20]);
  for (let i = 0; i < 3; i++) await player.swipe('right');
  expect(player.heard()).toBe(
    'On the road,The Judge of Soups,double tap to look\n' +
      'On the road,A Cart in the Ditch,double tap to look\n' +
      'On the road,The Lost Choir,double tap to look\n' +
      'Pancakes like on day one,double tap to make some for fun',
  );
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  expect(player.asked('C2S_MapEvent_Finish')).toEqual({ idx: 3, seq_id: 2, cardIdStr: '', selectId: 100003 });
  // Its place is free for the next one.
  await player.change(put([POT, 30, 20]));
  game.PanelManager.closeAllPanel();
  await openMap(player);
  expect(player.heard()).toMatch(/On the road,The Big Pot,double tap to look$/);
});

test('an event opens at its time, even while the map is open', async () => {
  const player = await atMap('sighted', [FLOUR, 20, 590]);
  await player.tap(`${SIGNS}.EventBtn_1`);
  expect(errors(player)).toEqual(['Not yet. Come back a little later.', []]);
  await player.wait(10_000);
  await player.tap(`${SIGNS}.EventBtn_1`);
  expect(player.texts('Main')).toContain('Small feet, very small. They lead uphill.');
});

test('by ear, the player hears an event, chooses an option, gets the reward and returns to the map', async () => {
  const player = await atMap('blind', [CART, 20], [FLOUR, 23, 0]);
  expect(player.heard()).toBe('On the road,A Cart in the Ditch,double tap to look');
  await player.swipe('right');
  expect(player.heard()).toBe('On the road,Footprints in Flour,begins in 10 minutes');
  await player.doubleTap();
  expect(player.heard()).toBe('Not yet, come back a little later');
  await player.swipe('left');
  await player.doubleTap();
  for (let i = 0; i < 3; i++) await player.swipe('right');
  expect(player.heard().split('\n').slice(1)).toEqual([
    "A farmer's cart lies on its side. Onions everywhere.,swipe right for what you can do",
    'Gather the onions,swipe for other choices',
    'Lift the cart. Tools lie under it,Needs 30 Energy, you have 108,swipe for other choices',
    'Double tap to give up',
  ]);
  await player.swipe('left');
  await player.swipe('left');
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual([
    'RewardDialog',
    expect.stringMatching(/\nGather the onions.*\n.*8 Experience,60 Coins/),
  ]);
  await player.doubleTap();
  expect(player.heard()).toBe('All the onions but one. The farmer weeps, and not from them.');
  await player.swipe('up');
  expect(player.heard()).toMatch(/^On the road,Footprints in Flour,begins in 9 minutes 5\d seconds$/);
  await player.swipe('up');
  expect(player.panel).toBe('MainUI');
});

test('by ear, finishing the last event in the list moves the focus to the one before it', async () => {
  const player = await atMap('blind', [CART, 20], [FLOUR, 23]);
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  player.heard();
  await player.swipe('up');
  expect(player.heard()).toBe('On the road,A Cart in the Ditch,double tap to look');
});

test('by ear, the map opens at its first event, even if another one was left open', async () => {
  const player = await atMap('blind', [CART, 20], [FLOUR, 23]);
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('down');
  player.heard();
  await openMap(player);
  expect(player.heard()).toBe('On the road,A Cart in the Ditch,double tap to look');
});

test('by ear, an event that has come by the time the map is renewed is announced', async () => {
  const player = await atMap('blind');
  expect(player.heard()).toMatch(/^Nothing to do out here/);
  await player.change(put([CART, 3]));
  game.PanelManager.curCtrl?.renew();
  await player.wait(10_000);
  expect(player.heard()).toMatch(/A Cart in the Ditch,double tap to look$/);
});

test('touch exploration finds each event on the map, and the button back from its story', async () => {
  const player = await atMap('blind', [CART, 20], [FLOUR, 23]);
  const find = async (place: string) => {
    await player.explore(place);
    return player.heard().split('\n').at(-1);
  };
  expect(await find(`${SIGNS}.EventBtn_2`)).toBe('On the road,Footprints in Flour,double tap to look');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Small feet, very small\./);
  expect(await find('Main.Box_1.CloseBtn')).toBe('Back');
  await player.doubleTap();
  expect(player.heard()).toBe('On the road,Footprints in Flour,double tap to look');
});

test('by ear, a double tap on the pancakes opens them, even if a new event has just moved the list', async () => {
  const player = await atMap('blind', [CART, 20]);
  await player.swipe('right');
  await player.change(put([CART, 20], [FLOUR, 23]));
  game.PanelManager.curCtrl?.renew();
  await player.wait(1000);
  await player.doubleTap();
  expect(game.PanelManager.getPanelCtrl('Pannock')).toBeDefined();
});

test('an option whose condition is not met says what is missing, and sends nothing', async () => {
  const player = await atMap('sighted', [CART, 20], [JUDGE, 23], [FLOUR, 17], [10004, 26]);
  await player.change(({ role }) => {
    role.currencies[ENERGY] = 29;
    role.buildings = [];
  });
  for (const [sign, told] of [
    [1, "You don't have enough for this."],
    [2, "The score isn't high enough yet."],
  ] as const) {
    await player.tap(`${SIGNS}.EventBtn_${sign}`);
    await player.tap(choice(1));
    expect(errors(player)).toEqual([told, []]);
    await player.tap('Main.Box_1.CloseBtn');
  }
  // The staff have no star yet, and Auntie Plum is no runner.
  for (const [sign, told] of [
    [3, 'They need more stars.'],
    [4, 'This calls for another trade.'],
  ] as const) {
    await player.tap(`${SIGNS}.EventBtn_${sign}`);
    await player.tap(choice(1));
    await player.tap(`Card.List.List_2.${sign === 4 ? 1 : 0}.Button_List_2`);
    expect(errors(player)).toEqual([told, []]);
    await player.tap('Card.List.BottomBox.DispatchBtn');
    expect(errors(player)).toEqual(['Pick more people first.', []]);
    await player.tap('Card.CloseButton');
    await player.tap('Main.Box_1.CloseBtn');
  }
});

describe('staff sent to an event', () => {
  test('by sight, they are away until the work is done, and cannot go to other events', async () => {
    const player = await atMap('sighted', [CHOIR, 20], [POT, 23]);
    await player.tap(`${SIGNS}.EventBtn_1`);
    await player.tap(choice(1));
    await player.tap('Card.List.List_2.0.Button_List_2');
    await player.tap('Card.List.BottomBox.DispatchBtn');
    expect(player.texts('Dialog')).toContain('Send these people?');
    await player.tap('Dialog.ConfirmBtn');
    expect(player.asked('C2S_MapEvent_Dispath')).toEqual({ idx: 1, seq_id: 1, cardIdStr: '1001', selectId: 100010 });
    expect(player.texts('Main.Box_2')).toEqual(expect.arrayContaining(['Your people are at work.', '15m']));
    await player.tap('Main.Box_2.CloseBtn');

    await player.tap(`${SIGNS}.EventBtn_2`);
    await player.tap(choice(1));
    expect(player.texts('Card.List.List_2.0')).toContain('Away');
    player.sent();
    await player.tap('Card.List.List_2.0.Button_List_2');
    expect(errors(player)).toEqual(['Busy with: The Lost Choir', []]);
    await player.tap('Card.CloseButton');
    await player.tap('Main.Box_1.CloseBtn');

    await player.wait(900_000);
    await player.tap(`${SIGNS}.EventBtn_1`);
    expect(player.asked('C2S_MapEvent_Finish')).toEqual({ idx: 1, seq_id: 1, cardIdStr: '1001', selectId: 100010 });
    expect(player.texts('Main')).toContain("Hand in hand they come down the hill, singing your guide's name.");
    await player.tap('Main.Box_3.CloseBtn');
    expect(player.node('Main').visible).toBe(false);
  });

  test('by ear, a team needs a minimum score and has a maximum size, and brings nothing when called back', async () => {
    const player = await atMap('blind', [POT, 20]);
    await player.change(({ role }) => {
      for (const id of [1002, 1003]) addCard(role, id);
    });
    await player.doubleTap();
    await player.swipe('right');
    await player.swipe('right');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nAuntie Plum,Cook,stars 0,score \d+,free$/);
    await player.doubleTap();
    await player.swipe('left');
    await player.swipe('left');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe("The score isn't high enough yet");
    for (let i = 0; i < 3; i++) {
      await player.swipe('left');
      await player.doubleTap();
    }
    expect(player.heard()).toMatch(/picked\n.*picked\n.*\nThat's as many as can go$/s);
    await player.swipe('right');
    expect(player.heard()).toMatch(/,picked$/);
    for (let i = 0; i < 2; i++) await player.swipe('right');
    await player.doubleTap();
    expect(player.heard()).toMatch(
      /\nSend these people\?,They stay away until the work is done\.,Double tap to confirm, swipe up to go back$/,
    );
    await player.doubleTap();
    await player.wait(3000);
    expect(player.heard()).toMatch(/^They are on their way\n.*,swipe right for what you can do$/);
    await player.swipe('right');
    expect(player.heard()).toMatch(/^under way for another 19 minutes 5\d seconds$/);
    await player.swipe('right');
    await player.doubleTap();
    expect(player.heard()).toMatch(
      /\nCall everybody back\?,The work isn't done yet, so you'd get nothing\.,Double tap to confirm, swipe up to go back$/,
    );
    await player.doubleTap();
    expect([player.asked('C2S_MapEvent_GiveUp'), player.heard()]).toEqual([
      { idx: 1, seq_id: 1 },
      'Nothing to do out here right now. Somebody will need a hand within the hour. Swipe up to go back',
    ]);
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Nothing to do out here right now\./);
  });
});

describe('dice', () => {
  /** Makes the next throws of two dice show these points. */
  function load(...throws: readonly number[]): void {
    const dice = throws.flatMap((points) => [Math.ceil(points / 2), Math.floor(points / 2)]);
    useRandom(() => ((dice.shift() ?? 1) - 0.5) / 6);
  }

  test('by sight, the event goes on five seconds after a successful throw, unless the player leaves', async () => {
    const player = await atMap('sighted', [FERRY, 20]);
    await player.tap(`${SIGNS}.EventBtn_1`);
    load(5);
    await player.tap(choice(1));
    await player.wait(1500);
    expect(player.texts('Game')).toEqual(['Throw 7 or more', 'Not enough', 'Throw again']);
    load(8);
    await player.tap('Game.AgainBtn');
    await player.wait(1500);
    expect(player.texts('Game')).toEqual(['Throw 7 or more', 'What a throw!']);
    expect(player.played()).toEqual(expect.arrayContaining(['dice_lost', 'dice_won']));
    game.PanelManager.closeAllPanel();
    player.sent();
    await player.wait(5000);
    expect(player.sent()).not.toContain('C2S_MapEvent_Finish');

    await openMap(player);
    await player.tap(`${SIGNS}.EventBtn_1`);
    await player.wait(4500);
    expect(player.sent()).toEqual([]);
    await player.wait(500);
    expect(player.asked('C2S_MapEvent_Finish')).toEqual({ idx: 1, seq_id: 1, cardIdStr: '', selectId: 100012 });
  });

  test('a throw decides the option for which it was made, whatever is tapped before the reply', async () => {
    const player = await atMap('sighted', [FERRY, 20]);
    await player.tap(`${SIGNS}.EventBtn_1`);
    load(8, 8, 8);
    player.servers.line.delay = 900;
    await player.tap(choice(1));
    await player.tap(choice(0));
    await player.wait(9000);
    expect(player.sent()).toEqual(['C2S_MapEvent_Playdice', 'C2S_MapEvent_Finish']);
    expect(player.asked('C2S_MapEvent_Finish')?.selectId).toBe(100012);
  });

  test('by ear, the player hears the points before the story goes on', async () => {
    const player = await atMap('blind', [FERRY, 20]);
    await player.doubleTap();
    await player.swipe('left');
    await player.swipe('left');
    player.heard();
    load(5);
    await player.doubleTap();
    // The cup is still being shaken.
    expect(player.heard()).toBe('');
    await player.wait(1000);
    expect(player.heard()).toBe('You need 7, you threw 5. Not enough,throws left: 2,double tap to throw again');
    await player.wait(6000);
    load(7);
    await player.doubleTap();
    await player.wait(1000);
    expect(player.heard()).toBe('You need 7, you threw 7. Enough!');
    expect(player.sent()).not.toContain('C2S_MapEvent_Finish');
    await player.wait(3000);
    expect(player.panel).toBe('RewardDialog');
  });

  test('by ear, the points are said once, and only when the dice rest, though the reply was late', async () => {
    const player = await atMap('blind', [FERRY, 20]);
    await player.doubleTap();
    await player.swipe('left');
    await player.swipe('left');
    await player.heardOut();
    player.servers.line.delay = 1200;
    await player.doubleTap();
    await player.wait(8000);
    expect(player.heard()).toMatch(/^One moment\nYou need 7, you threw .*$/);
  });

  test('staff sent after the last throw are shown at work, without the dice in front', async () => {
    const player = await atMap('sighted', [CHOIR, 20, 3600, { selectId: 100010, diceV: 8, diceN: 1 }]);
    await player.change(({ role, now }) => {
      for (const event of role.mapEvents) event.disT = now;
    });
    game.SenderService.C2S_getEventInfo();
    await player.wait(0);
    await player.tap(`${SIGNS}.EventBtn_1`);
    expect([player.node('Main.Box_2').visible, player.node('Game').visible]).toEqual([true, false]);
  });

  test('by ear, a player who goes on to another event while the dice are shown finishes nothing', async () => {
    const thrown = { selectId: 100012, diceV: 8, diceN: 1 };
    const player = await atMap('blind', [FERRY, 20, 3600, thrown], [CART, 30]);
    await player.doubleTap();
    await player.swipe('up');
    await player.swipe('up');
    await player.swipe('right');
    await player.doubleTap();
    await player.wait(6000);
    expect([player.panel, player.sent()]).toEqual(['BigEvent', []]);
  });

  test.each(['blind', 'sighted'] as const)(
    'the story goes on for a %s player who lost the connection during the last throw',
    async (way) => {
      const player = await atMap(way, [FERRY, 20, 3600, { selectId: 100012, diceV: 5, diceN: 1 }]);
      if (way === 'blind') await player.doubleTap();
      else await player.tap(`${SIGNS}.EventBtn_1`);
      await player.wait(3000);
      load(8);
      if (way === 'blind') await player.doubleTap();
      else await player.tap('Game.AgainBtn');
      await player.wait(1000);
      expectConsole('Send attempt while disconnected');
      player.servers.game.refuseCalls(6000);
      game.WebSocketManager.tempClose();
      await player.wait(20_000);
      const outcome = way === 'blind' ? player.heard() : player.texts('Main').join();
      expect(outcome).toMatch(way === 'blind' ? /\nYou received,/ : /Experience/);
    },
  );
});

test('an event finished as the connection is lost is gone afterwards, and its reward is announced', async () => {
  const player = await atMap('blind', [CART, 20], [JUDGE, 23]);
  await player.doubleTap();
  await player.swipe('right');
  player.heard();
  for (const name of ['S2C_MapEvent_Finish', 'S2C_getEventInfo', 'S2C_PushReward'] as const)
    player.servers.game.hold(name);
  await player.doubleTap();
  player.servers.game.close();
  await player.wait(10_000);
  expect(player.heard()).toMatch(/\nYou received,8 Experience/);
  await player.doubleTap();
  expect(player.heard()).toBe('On the road,The Judge of Soups,double tap to look');
  expect(player.node(SIGNS).nodes.map(({ name }) => name)).toEqual(['EventBtn_2']);
});

test('by sight, the map opens at an event that can be opened, wherever it is', async () => {
  const player = await atMap('sighted', [CART, 42], [JUDGE, 1], [FLOUR, 20, 0]);
  const isInSight = (sign: string) => {
    const { x, y } = player.node(`${SIGNS}.${sign}`).toStage(0, 0);
    return x > 0 && x < stage.width && y > 0 && y < stage.height;
  };
  expect(['EventBtn_1', 'EventBtn_2'].map(isInSight)).toEqual([false, true]);
  await player.tap(`${SIGNS}.EventBtn_2`);
  await player.tap(choice(0));
  await player.tap('Main.Box_3.CloseBtn');
  expect(isInSight('EventBtn_1')).toBe(true);
});

test.each([0, 1])('by sight, the rewards of an event are centred in their box: option %i', async (way) => {
  const player = await atMap('sighted', [CART, 20]);
  await player.tap(`${SIGNS}.EventBtn_1`);
  await player.tap(choice(way));
  const list = player.node<List>('Main.Box_3.List_4');
  const [first, last] = [list.cellAt(0), list.cellAt(list.array.length - 1)] as [Node, Node];
  expect(first.toStage(0, 0).x + last.toStage(last.width, 0).x).toBeCloseTo(stage.width);
});

test('by sight, the map moves to a sign that the title would cover', async () => {
  const player = await atMap('sighted', [FLOUR, 11]);
  const title = player.node('Title');
  expect(player.node(`${SIGNS}.EventBtn_1`).toStage(0, 0).y).toBeGreaterThan(title.toStage(0, title.height).y);
});

test('once the daily limit is reached, no more events can be opened or given up', async () => {
  const player = await atMap('sighted', [CART, 20]);
  const today = (finished: number, givenUp: number) =>
    player.change(({ role }) => {
      role.mapEventsToday = { finished: { 101: finished }, givenUp: { 101: givenUp } };
    });
  await today(0, 1000);
  game.SenderService.C2S_getEventInfo();
  await player.tap(`${SIGNS}.EventBtn_1`);
  player.sent();
  await player.tap('Main.Box_1.GiveUpBtn');
  await player.tap('Dialog.ConfirmBtn');
  expect(errors(player)).toEqual(["You can't give up another event today.", []]);
  await player.tap('Main.Box_1.CloseBtn');
  await today(1000, 0);
  game.SenderService.C2S_getEventInfo();
  await player.wait(0);
  player.sent();
  await player.tap(`${SIGNS}.EventBtn_1`);
  expect(errors(player)).toEqual(["That's enough for one day. Come back tomorrow.", []]);
});

test('a late reply to giving up an event leaves the next one open', async () => {
  const player = await atMap('sighted', [CART, 1], [JUDGE, 2]);
  const answer = player.servers.game.hold('S2C_getEventInfo');
  await player.tap(`${SIGNS}.EventBtn_1`);
  await player.tap('Main.Box_1.GiveUpBtn');
  await player.tap('Dialog.ConfirmBtn');
  await player.tap(`${SIGNS}.EventBtn_2`);
  const story = player.texts('Main.Bg_4');
  answer();
  await player.wait(0);
  expect(player.texts('Main.Bg_4')).toEqual(story);
});
