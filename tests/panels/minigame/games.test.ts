import { beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import type { Turn } from '../../../server/turn/turn.ts';
import { game } from '../../../src/core/game.ts';
import { stage, useRandom } from '../../../src/engine/index.ts';
import { expectConsole } from '../../harness/console.ts';
import type { Player } from '../../harness/player.ts';
import { BOILING, PATTERNS, PRESSING } from '../../harness/things.ts';
import { enter, find } from '../school/craft.ts';
import { inList, openList, UNTIL_START } from './play.ts';
import '../../harness/exact.ts';

const PLAY = 'Main.List_2.0.Main.ChallengeBtn';

/** Nothing is shuffled: cards and thoughts come in the order of their tables. */
beforeEach(() => {
  useRandom(() => 0);
  onTestFinished(() => useRandom());
});

/** Milliseconds for which a game explains itself before it begins. */
const WORDS = 8500;

/** Begins the first level of the game on this tab. */
async function begin(player: Player, tab: number): Promise<void> {
  await player.tap(`List_1.${tab}.Button_List_1`);
  await player.tap(PLAY);
}

/** The same by ear. */
async function beginByEar(player: Player, tab: number): Promise<void> {
  for (let i = 0; i < tab; i++) await player.swipe('right');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  player.heard();
}

describe('cards', () => {
  const card = (place: number) => `Box.Type0.Item_Box_${place}`;
  const faces = (player: Player) =>
    [0, 1, 2, 3].map((place) => {
      const { visible, skin } = player.node<never>(`${card(place)}.Image`) as { visible: boolean; skin: string };
      return visible ? skin.match(/\w+(?=\.png)/)?.[0] : 'gone';
    });

  /** Taps cards by sight, the second while the first still turns, and waits for the outcome. */
  async function turn(player: Player, ...places: number[]): Promise<void> {
    for (const place of places) await player.fingers.tap(player.node(card(place)), 150);
    await player.wait(1800);
  }

  test('by sight, a pair is kept when the player leaves the game, and the other cards lie face down again', async () => {
    const player = await inList('sighted');
    await begin(player, 2);
    const laid = JSON.parse(player.asked('C2S_FlopGame_Init')?.gameStr ?? '');
    expect(Object.entries(laid[1])).toEqual([
      ['backId', 10800],
      ['frontId', 10802],
      ['name', 'Ladle'],
      ['type', 0],
      ['index', 1],
    ]);
    await player.wait(UNTIL_START + 100);
    await turn(player, 0, 1);
    expect(faces(player)).toEqual(['back', 'back', 'back', 'back']);
    await turn(player, 0, 2);
    const { gameStr = '', ...update } = player.asked('C2S_FlopGame_Update') ?? {};
    expect(update).toMatchObject({ level: 701, subAttType: PATTERNS, over: false, pass: false, round: 1, st: 3 });
    expect(JSON.parse(gameStr).map(({ type }: { type: number }) => type)).toEqual([3, 0, 3, 0]);
    await player.tap(card(1));
    await player.wait(100);
    expect(faces(player)).toEqual(['gone', '10802', 'gone', 'back']);

    game.PanelManager.closeAllPanel();
    await openList(player);
    expect([player.panel, faces(player)]).toEqual(['GameCard', ['gone', 'back', 'gone', 'back']]);
    await player.wait(7700);
    await turn(player, 1, 3);
    expect(player.asked('C2S_FlopGame_Update')).toMatchObject({ over: true, pass: true, round: 2, st: 6 });
    await player.wait(3000);
    expect(player.texts('BoxResult')).toEqual(expect.arrayContaining(['Well done!', 'Continue']));
  });

  test('by ear, a card says its number, and its name once it is turned', async () => {
    const player = await inList('blind');
    await beginByEar(player, 2);
    await player.wait(UNTIL_START + WORDS);
    expect(player.heard()).toBe('60 seconds to find all pairs\n1\nGo!\nCard 1,double tap to turn it');
    await player.swipe('up');
    await player.doubleTap();
    await player.wait(500);
    await player.doubleTap();
    expect(player.heard()).toBe('Steamer\nCard 1,Steamer');
    await player.wait(1000);
    await player.swipe('left');
    await player.doubleTap();
    await player.wait(2000);
    expect(player.heard()).toBe('Card 4\nLadle\nNo pair, 4 cards left');
    await player.explore(card(2));
    await player.doubleTap();
    await player.wait(1500);
    await player.explore(card(0));
    await player.doubleTap();
    await player.wait(2500);
    expect(player.heard()).toMatch(/\nSteamer\nA pair! 2 cards left,Card 2$/);
    await player.doubleTap();
    await player.wait(1500);
    await player.swipe('right');
    await player.doubleTap();
    await player.wait(6000);
    expect(player.heard()).toMatch(/^Ladle\nCard 4\nLadle\nA pair! 0 cards left\nYou won! 5 Experience,8 Patterns,/);
    expect(player.played().slice(-2)).toEqual(['all_pairs', 'won']);
  });

  test('by ear, the focus stays where the player moves it while two cards are compared', async () => {
    const player = await inList('blind');
    await beginByEar(player, 2);
    await player.wait(UNTIL_START + WORDS);
    await player.doubleTap();
    await player.wait(1000);
    await player.swipe('right');
    await player.doubleTap();
    await player.wait(1200);
    await player.swipe('right');
    await player.wait(2000);
    expect(player.heard()).toMatch(/\nCard 3\nNo pair, 4 cards left,Card 3$/);
    await player.doubleTap();
    await player.wait(1000);
    for (let i = 0; i < 2; i++) await player.swipe('left');
    await player.doubleTap();
    await player.wait(500);
    await player.swipe('left');
    await player.wait(2000);
    expect(player.heard()).toMatch(/\nCard 4\nA pair! 2 cards left,Card 4$/);
  });

  test('if the last pair comes too late, the game is lost, and reported once', async () => {
    const player = await inList('sighted');
    await begin(player, 2);
    await player.wait(UNTIL_START + 100);
    await turn(player, 0, 2);
    player.sent();
    player.played();
    // The second card is still being turned when the time ends.
    await player.wait(26_550);
    await player.tap(card(1));
    await player.wait(200);
    await player.tap(card(3));
    await player.wait(1500);
    expect(player.sent()).toEqual(['C2S_FlopGame_Update']);
    expect(player.asked('C2S_FlopGame_Update')).toMatchObject({ over: true, pass: false, round: 1, st: 30 });
    expect(player.played().filter((sound) => /^ti/.test(sound))).toEqual([...Array(5).fill('tick'), 'time_up']);
    await player.wait(3000);
    expect(player.texts('BoxResult')).toContain('So close!');
  });
});

describe('tapping', () => {
  const area = (place: number) => `GameClick.ClickVBox.ClickBox_${place}.ClickBtn`;

  /** A tap at once, without the player's usual pause. */
  function hit(player: Player, place: number): void {
    const node = player.node(area(place));
    const { x, y } = node.toStage(node.width / 2, node.height / 2);
    stage.touch('down', 1, x, y);
    stage.touch('up', 1, x, y);
  }

  test('by sight, taps that come too soon do not count, and ten in the best place win', async () => {
    const player = await inList('sighted');
    await begin(player, 1);
    hit(player, 0);
    await player.wait(UNTIL_START);
    player.played();
    hit(player, 0);
    await player.wait(200);
    hit(player, 0);
    await player.wait(100);
    expect(player.played().filter((sound) => sound !== 'tap')).toEqual(['sugar_perfect']);
    // The reward of something else doesn't end the game.
    player.servers.game.say('S2C_PushReward', {});
    for (let i = 1; i < 10; i++) {
      hit(player, 0);
      await player.wait(300);
    }
    hit(player, 0);
    await player.wait(100);
    expect(player.played()).toContain('won');
    expect(player.asked('C2S_CarveTapGame_Over')).toMatchObject({
      level: 10001,
      subAttType: PRESSING,
      pass: true,
      value: 50,
      mode: true,
    });
    expect(player.node('Result').visible).toBe(false);
    await player.wait(4000);
    expect(player.texts('Result')).toContain('Well done!');
    await player.tap('Result.ConfirmBtn');
    expect(player.panel).toBe('SelectGame');
  });

  test('by ear, a place is named only once, and fewer points win than by sight', async () => {
    const player = await inList('blind');
    await beginByEar(player, 1);
    await player.wait(UNTIL_START + WORDS + 2000);
    expect(player.heard()).toBe('30 points in 1 minute 10 seconds\n1\nGo!\nPlace 1');
    await player.swipe('right', 2);
    expect(player.heard()).toMatch(/^1 minute \d seconds left$/);
    await player.swipe('left');
    await player.doubleTap();
    await player.doubleTap();
    expect(player.heard()).toBe('Place 3\nPlace 3：missed');
    await player.swipe('right');
    for (let i = 0; i < 6; i++) await player.doubleTap();
    expect(player.heard()).toBe(
      'Place 1\nPlace 1：perfect，plus 5\nplus 5\nPlace 1：perfect，plus 5，half done\nplus 5\nplus 5，nearly done\nplus 5',
    );
    await player.wait(4000);
    expect(player.asked('C2S_CarveTapGame_Over')).toMatchObject({ pass: true, value: 30, mode: false });
    expect(player.heard()).toBe('You won! 5 Experience,8 Pressing,double tap to go on');
    await player.doubleTap();
    expect(player.panel).toBe('SelectGame');
    await player.swipe('up');
    expect(player.heard()).toMatch(/\nTapping$/);
  });

  test('the game goes on while a slow connection is being restored', async () => {
    const player = await inList('blind');
    await beginByEar(player, 1);
    await player.wait(12_000);
    player.servers.line.delay = 2000;
    game.WebSocketManager.tempClose();
    await player.wait(2500);
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe('Place 1：perfect，plus 5');
  });

  test('a game won while the server cannot be reached pays once the player has logged in again', async () => {
    const player = await inList('blind');
    await beginByEar(player, 1);
    await player.wait(12_000);
    expectConsole('Send attempt while disconnected');
    expectConsole('Maximum reconnection attempts reached');
    player.servers.game.refuseCalls(15_000);
    player.servers.game.close();
    for (let i = 0; i < 6; i++) {
      await player.doubleTap();
      await player.wait(300);
    }
    expect(player.played()).toContain('won');
    await player.wait(15_000);
    expect(player.panel).toBe('ErrorDialog');
    await player.doubleTap();
    await player.wait(300);
    await player.doubleTap();
    await player.wait(3000);
    expect(player.heard()).toMatch(/You received,5 Experience,8 Pressing,Double tap to close$/);
  });

  test('when the time is up, the game is lost and still costs energy', async () => {
    const player = await inList('blind');
    const before = game.RoleManager.getEnergy();
    await beginByEar(player, 1);
    await player.wait(15_000 + 70_000 + 4000);
    expect(player.played().slice(-7)).toEqual(['tick', 'tick', 'tick', 'tick', 'tick', 'time_up', 'lost']);
    expect(player.heard()).toMatch(/Time is up\nNot this time. 0 of 30 points. Double tap to go on$/);
    expect(game.RoleManager.getEnergy()).toBe(before - 5);
  });
});

describe('bubbles', () => {
  const bubble = (place: number) => `Box.BullleArea.Bubble_Node_${place}`;

  /** Gives the player craft points to pay with, and opens the levels up to 904. */
  const rich = (turn: Turn) => {
    turn.role.currencies[111] = 100;
    turn.role.skillGames[BOILING] = { level: 904, isOver: false, playing: 0, rounds: {}, board: '', time: 0 };
  };

  /** Waits until a round begins, and lets the thoughts drift apart until the next one is prepared. */
  async function untilStart(player: Player, ms: number): Promise<void> {
    await player.wait(ms - 10);
    let last = 0;
    useRandom(() => {
      last = (last + 0.37) % 1;
      return last;
    });
    await player.wait(10);
  }

  test('by sight, popping all gloomy thoughts wins the round, and popping a cheerful one loses it', async () => {
    const player = await inList('sighted', rich);
    await begin(player, 3);
    await untilStart(player, UNTIL_START);
    expect(player.texts('Box.BullleArea')).toEqual([
      'The bread smells good.',
      "I'm too slow.",
      'Everybody else can do it.',
    ]);
    await player.tap(bubble(1));
    await player.tap(bubble(2));
    useRandom(() => 0);
    const report = { id: BOILING, levelNumber: 901, over: false, pass: false };
    await untilStart(player, 6150);
    expect(player.asked('C2S_DistractingGame_Update')).toMatchObject({ ...report, rid: 1, win: true, round: 1 });
    await player.tap(bubble(0));
    useRandom(() => 0);
    await untilStart(player, 6390);
    expect(player.asked('C2S_DistractingGame_Update')).toMatchObject({ ...report, rid: 2, win: false, round: 1 });
    // The last round ends with its time, which begins at once.
    await player.wait(59_000 + 2000);
    expect(player.asked('C2S_DistractingGame_Update')).toMatchObject({ rid: 3, win: false, over: true, round: 1 });
    expect(player.played().filter((sound) => sound === 'tick')).toHaveLength(5);
    await player.wait(3000);
    expect(player.texts('BoxResult')).toContain('So close!');
    await player.tap('BoxResult.CloseButton');
    expect(player.panel).toBe('SelectGame');
  });

  test('by sight, a cheerful thought in front of a gloomy one does not catch its tap', async () => {
    const player = await inList('sighted', rich);
    // Three gloomy ones come first, then two cheerful ones.
    useRandom(() => 0.99);
    await begin(player, 3);
    const { x, y } = player.node(bubble(0));
    Object.assign(player.node(bubble(4)), { x, y });
    await player.wait(UNTIL_START);
    await player.tap(bubble(0));
    expect(player.texts('Box.BullleArea')).toHaveLength(4);
  });

  test('by sight, even the largest number of thoughts drifts about without any overlap', async () => {
    const player = await inList('sighted', rich);
    useRandom(() => 0.99);
    await player.openOver('GameBubble', 906, BOILING, []);
    useRandom();
    await player.wait(UNTIL_START);
    const nodes = player.node('Box.BullleArea').nodes.filter(({ name }) => name.startsWith('Bubble'));
    const starts = nodes.map(({ x, y }) => ({ x, y }));
    for (let i = 0; i < 300; i++) {
      await player.wait(100);
      const gaps = nodes.flatMap((a, k) => nodes.slice(k + 1).map((b) => Math.hypot(a.x - b.x, a.y - b.y) - a.width));
      expect(Math.min(...gaps)).toBeGreaterThan(0);
    }
    const moved = nodes.filter(({ x, y }, i) => x !== starts[i]?.x || y !== starts[i]?.y);
    expect([nodes.length, moved.length > 5]).toEqual([11, true]);
  });

  test('by ear, stubborn thoughts take several taps, and some turn cheerful', async () => {
    const player = await inList('blind', rich);
    for (let i = 0; i < 3; i++) await player.swipe('right');
    await player.doubleTap();
    for (let i = 0; i < 3; i++) await player.swipe('right');
    await player.doubleTap();
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(
      /^Pop the gloomy thoughts with a double tap,.*,Some turn cheerful: leave those,Some are stubborn: tap them again,/,
    );
    await player.wait(16_100);
    expect(player.heard()).toBe('Round 1\n3\n2\n1\nThe bread smells good.');
    await player.swipe('up');
    await player.swipe('left');
    // The stubborn one, which breaks at the second tap.
    useRandom(() => 0.9);
    await player.doubleTap();
    expect(player.heard()).toBe("I'm too slow.\nI'm too slow.");
    await player.doubleTap();
    expect(player.heard()).toBe('Pop!\nThe bread smells good.');
    await player.swipe('left');
    useRandom(() => 0.1);
    await player.doubleTap();
    expect(player.heard()).toBe("I've burnt it.\nNow I know the fire.");
    await player.doubleTap();
    await player.wait(3000);
    expect(player.heard()).toMatch(/^That thought was cheerful\nRound lost/);
    expect(player.asked('C2S_DistractingGame_Update')).toMatchObject({ levelNumber: 904, rid: 1, win: false });
  });

  test('by ear, a quick double tap does not pop a thought that has not been heard yet', async () => {
    const player = await inList('blind', rich);
    await beginByEar(player, 3);
    await player.wait(14_000);
    // The second thought is gloomy. Once it has been popped, the focus is on the first one, which is cheerful.
    await player.swipe('right');
    player.heard();
    await player.doubleTap();
    await player.doubleTap();
    await player.wait(1000);
    expect(player.heard()).toBe('Pop!\nThe bread smells good.');
    await player.doubleTap();
    expect(player.heard()).toMatch(/^That thought was cheerful/);
  });

  test('an unfinished level with a lost round goes on with its last round, but can no longer be won', async () => {
    const player = await inList('blind');
    await player.change(({ role }) => {
      const rounds = { 901: [true, false] };
      role.skillGames[BOILING] = { level: 901, isOver: false, playing: 901, rounds, board: '', time: 0 };
    });
    game.PanelManager.closeAllPanel();
    await enter(player);
    await find(player, 'Skill games');
    await player.doubleTap();
    // Nothing of the list is heard first.
    expect([player.panel, player.heard()]).toEqual(['GameBubble', expect.stringMatching(/^Pop the gloomy thoughts/)]);
    await player.wait(11_500);
    player.heard();
    useRandom(() => 0.9);
    await player.swipe('right');
    await player.doubleTap();
    await player.swipe('right');
    await player.doubleTap();
    await player.wait(6000);
    expect(player.asked('C2S_DistractingGame_Update')).toMatchObject({ rid: 3, win: true, over: true, pass: false });
    expect(player.heard()).toMatch(/Not this time. 2 of 3 rounds won. Double tap to go on$/);
    // It is over, so the list doesn't continue it once more.
    await player.doubleTap();
    await player.wait(2000);
    expect(player.panel).toBe('SelectGame');
  });
});

/** The player may have begun the level with a newer version of the game. */
test.each([
  (player: Player) => player.openOver('GameClick', 101, 5, PRESSING),
  (player: Player) => player.openOver('GameCard', 101, PATTERNS, 5, 0, null),
  (player: Player) => player.openOver('GameBubble', 5, BOILING, []),
])('game %#: a level that is missing here leads back to the list', async (open) => {
  const player = await inList('sighted');
  expectConsole('索引名 5 ');
  await open(player);
  expect(player.panel).toMatch(/^Game/);
  await player.wait(6000);
  expect(player.panel).toBe('SelectGame');
});
