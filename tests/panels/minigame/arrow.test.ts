import { expect, onTestFinished, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { clock, frames, stage } from '../../../src/engine/index.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { POURING } from '../../harness/things.ts';
import { inList, openList, press, UNTIL_START } from './play.ts';
import '../../harness/exact.ts';

const PLAY = 'Main.List_2.0.Main.ChallengeBtn';
/** The needle starts when its sound is heard. */
const LEAD = 100;
/** By ear, it starts after the explanation and the countdown. */
const EXPLAINED = 60 * 'Touch when you hear the chime'.length + 5 * 1000;
/** One sweep of the needle on the first level, and the pause after a round. */
const SWEEP = 2000;
const PAUSE = 3000;

/** Stops the needle at this angle, on its first sweep to the right. */
async function stopAt(player: Player, angle: number): Promise<void> {
  await player.wait(LEAD + ((angle + 90) / 180) * SWEEP);
  await press(player);
}

/** From a press until the next needle starts. */
const nextRound = (player: Player) => player.wait(PAUSE - 400);

const rounds = (player: Player, place = 'Box.ResultList') =>
  [0, 1, 2].map((i) => player.node(`${place}.${i}`).nodes.find(({ visible }) => visible)?.name);

test('by sight, only the drawn field counts; one lost round loses the level, but the others are still played', async () => {
  const player = await inList('sighted');
  await player.tap(PLAY);
  expect([player.panel, player.sent()]).toEqual(['GameArrow', ['C2S_MetronomeGame_Start', 'C2S_MetronomeGame_Open']]);
  await press(player);
  await player.wait(UNTIL_START - 400);
  expect(rounds(player)).toEqual(['Dog', 'Wait', 'Wait']);
  await stopAt(player, -20);
  expect(player.asked('C2S_MetronomeGame_Update')).toMatchObject({ subAttType: POURING, id: 301, rid: 1, win: true });
  await press(player);
  await player.wait(PAUSE - 800);
  await stopAt(player, 19);
  expect(player.asked('C2S_MetronomeGame_Update')).toMatchObject({ rid: 2, win: false });
  await nextRound(player);
  await stopAt(player, 0);
  expect(rounds(player)).toEqual(['Win', 'Lose', 'Win']);
  await player.wait(PAUSE);
  expect(player.texts('BoxResult')).toContain('So close!');
  expect(player.node('BoxResult.rewardItem').visible).toBe(false);
  await player.tap('BoxResult.CloseButton');
  player.sent();
  await player.wait(1000);
  expect([player.panel, player.sent()]).toEqual(['SelectGame', []]);
});

test('by ear, a chime tells when to touch, and the player hears how each round went', async () => {
  const player = await inList('blind');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  expect(player.heard()).toMatch(/\nTouch when you hear the chime$/);
  // The double tap was 350 milliseconds ago.
  await player.wait(EXPLAINED - 350 - 1);
  player.played();
  await player.wait(1);
  expect(player.heard()).toBe('Round 1\n3\n2\n1');
  // A player who answers it quickly touches in the middle of the field, which is wider than by sight.
  await player.wait(LEAD + SWEEP / 2 - 300 - 1);
  expect(player.played().sort()).toEqual(['go', 'needle_right']);
  await player.wait(2);
  expect(player.played()).toEqual(['now']);
  await player.wait(250);
  await press(player);
  expect([player.heard(), player.played()[0]]).toEqual(['Hit,2 rounds to go,get ready', 'hit']);
  await nextRound(player);
  await stopAt(player, -29);
  expect(player.heard()).toBe('Missed,too early,one round to go,get ready');
  expect(player.played()).toEqual(expect.arrayContaining(['needle_right', 'missed']));
  await nextRound(player);
  // A press right at the start is ignored. The next one comes just behind the field, on the way back.
  await player.wait(LEAD);
  await press(player);
  expect(player.heard()).toBe('');
  await player.wait(SWEEP - LEAD - 400);
  await stopAt(player, 32);
  await player.wait(PAUSE);
  expect(player.heard()).toBe('Missed,too late\nNot this time. 1 of 3 rounds won. Double tap to go on');
  await player.swipe('up');
  expect(player.panel).toBe('GameArrow');
  await player.doubleTap();
  expect(player.heard()).toBe('Skilled,not open yet,win the one before it first');
});

test('by ear, a slow voice that takes over a second for a number still counts down to one', async () => {
  const player = await inList('blind');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  await player.wait(EXPLAINED - 350 - 3500);
  player.devices.character = 1100;
  await player.wait(3500);
  expect(player.heard()).toMatch(/\nRound 1\n3\n2\n1$/);
});

test('at twenty frames a second, the needle stops exactly where it is, and the chime is on time', async () => {
  const slow = vi.spyOn(frames, 'length', 'get').mockReturnValue(50);
  onTestFinished(() => slow.mockRestore());
  const player = await inList('sighted');
  await player.tap(PLAY);
  await player.wait(UNTIL_START - 200);
  // Slow frames may count down a little longer.
  while (!player.played().includes('needle_right')) await player.wait(1);
  const chime = SWEEP / 2 - 300;
  await player.wait(chime - 2);
  expect(player.played()).toEqual([]);
  await player.wait(2);
  expect(player.played()).toEqual(['now']);
  await player.wait(((90 + 20) / 180) * SWEEP + 1 - chime);
  await press(player);
  expect([player.node('Box.Arrow').angle, player.asked('C2S_MetronomeGame_Update')?.win]).toEqual([
    expect.closeTo(20.09),
    false,
  ]);
});

test('on a slow phone, players who trust their eyes stop the needle where they see it', async () => {
  const FRAME = 200;
  const player = await inList('sighted');
  await player.tap(PLAY);
  while (!player.played().includes('now')) await player.wait(1);
  for (let i = 0; i < 20; i++) {
    player.time.stall(FRAME);
    frames.tick();
  }
  const { angle } = player.node('Box.Arrow');
  // This picture comes with the next frame, and stays until the one after it.
  player.time.stall(1.5 * FRAME);
  await press(player);
  expect(player.node('Box.Arrow').angle).toBeCloseTo(angle, 0);
});

test('one late touch hardly moves the chime', async () => {
  const player = await inList('sighted');
  await player.tap(PLAY);
  await player.wait(UNTIL_START - 200);
  const hear = async (sound: string) => {
    while (!player.played().includes(sound)) await player.wait(1);
    return player.time.now();
  };
  const untilChime = async () => {
    const start = await hear('needle_right');
    return (await hear('now')) - start;
  };
  expect(await untilChime()).toBe(SWEEP / 2 - 300);
  await player.wait(700);
  await press(player);
  expect(await untilChime()).toBe(SWEEP / 2 - 350);
});

test('a touch that a busy page reports late stops the needle where it was when the player touched', async () => {
  const player = await inList('sighted');
  await player.tap(PLAY);
  await player.wait(UNTIL_START + LEAD + SWEEP / 2);
  const made = player.time.now();
  await player.wait(SWEEP / 3);
  stage.touch('down', 1, 360, 800, made);
  expect(rounds(player)).toEqual(['Win', 'Wait', 'Wait']);
});

test('an unfinished level goes on with its next round as soon as the list opens', async () => {
  const player = await Player.blind();
  const playing = { level: 301, isOver: false, playing: 301, rounds: { 301: [true] }, board: '', time: 0 };
  await player.change(({ role }) => {
    role.skillGames[POURING] = playing;
  });
  await openList(player);
  expect([player.panel, player.heard()]).toEqual(['GameArrow', 'Touch when you hear the chime']);
  expect(rounds(player)).toEqual(['Win', 'Wait', 'Wait']);
  await player.wait(EXPLAINED);
  expect(player.heard()).toMatch(/^Round 2\n/);
  await stopAt(player, 0);
  expect(player.asked('C2S_MetronomeGame_Update')).toMatchObject({ rid: 2, win: true });
  await nextRound(player);
  await stopAt(player, 0);
  await player.wait(PAUSE);
  expect(player.heard()).toMatch(/You won! 5 Experience,8 Pouring,double tap to go on$/);
  await player.doubleTap();
  await player.wait(5000);
  expect(player.panel).toBe('SelectGame');
});

test('without a connection, the player still hears each round, and the result after the reconnection', async () => {
  expectConsole('Send attempt while disconnected');
  const rounds = { 301: [true] };
  const player = await inList('blind', ({ role }) => {
    role.skillGames[POURING] = { level: 301, isOver: false, playing: 301, rounds, board: '', time: 0 };
  });
  await player.wait(EXPLAINED);
  player.heard();
  player.servers.game.refuseCalls(9000);
  game.WebSocketManager.tempClose();
  await stopAt(player, 0);
  expect(player.heard()).toBe('Hit,one round to go,get ready');
  await nextRound(player);
  await stopAt(player, 0);
  await player.wait(1000);
  expect(player.heard()).toBe('Hit\nThe connection is lost. Reconnecting…');
  await player.wait(10_000);
  expect(player.heard()).toMatch(/^You won! [^\n]*$/);
});

test('on a slow connection, "One moment" is shown, and by ear said at each gesture, until the result comes', async () => {
  const rounds = { 301: [true, true] };
  const player = await inList('blind', ({ role }) => {
    role.skillGames[POURING] = { level: 301, isOver: false, playing: 301, rounds, board: '', time: 0 };
  });
  await player.wait(EXPLAINED);
  player.servers.line.blockedUntil = player.time.now() + 10_000;
  await stopAt(player, 0);
  await player.wait(PAUSE);
  expect(player.toasts()).toEqual(['One moment']);
  player.heard();
  player.played();
  for (const gesture of [() => player.swipe('right'), () => player.doubleTap()]) {
    await gesture();
    expect([player.played(), player.heard()]).toEqual([['refuse'], 'One moment']);
    await player.wait(1000);
  }
  // The answer has come, and the result follows after a pause.
  await player.wait(4000);
  await player.doubleTap();
  expect([player.played(), player.heard()]).toEqual([['refuse'], '']);
  await player.wait(10_000);
  expect(player.heard()).toMatch(/^You won! [^\n]*$/);
});

test('without a reply from the server, the player is back in the list; after a reconnection, the game goes on', async () => {
  const player = await inList('blind');
  player.servers.game.hold('S2C_MetronomeGameInfo');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  expect(player.panel).toBe('GameArrow');
  player.heard();
  await player.wait(8000);
  await player.swipe('left');
  expect([player.panel, player.heard()]).toEqual([
    'SelectGame',
    'One moment\nThis is not possible right now.\nSkilled,not open yet,win the one before it first\nBeginner,costs 5 Energy,brings 8 Pouring,5 Experience,double tap to choose',
  ]);
  game.WebSocketManager.tempClose();
  await player.wait(100);
  expect([player.panel, player.heard()]).toEqual(['GameArrow', 'Touch when you hear the chime']);
  await player.wait(EXPLAINED);
  player.heard();
  game.WebSocketManager.tempClose();
  await stopAt(player, 0);
  await player.wait(PAUSE);
  expect([player.panel, player.asked('C2S_MetronomeGame_Update')]).toMatchObject(['GameArrow', { rid: 1, win: true }]);
});

test('if the server did not reply, the next tap opens the level that was paid for, without paying again', async () => {
  const player = await inList('sighted');
  player.servers.game.hold('S2C_MetronomeGameInfo');
  await player.tap(PLAY);
  await player.wait(6000);
  expect(player.panel).toBe('SelectGame');
  player.sent();
  await player.tap(PLAY);
  expect([player.panel, player.sent()]).toEqual(['GameArrow', ['C2S_MetronomeGame_Open']]);
});

test('a connection that is lost as the game opens only delays it', async () => {
  const player = await inList('sighted');
  player.servers.line.delay = 400;
  clock.after(1200, () => game.WebSocketManager.tempClose());
  await player.tap(PLAY);
  await player.wait(10_000);
  expect([player.panel, player.played()]).toEqual(['GameArrow', expect.arrayContaining(['needle_right'])]);
});

test('a new player level is announced over the game, and the result waits until the player has closed that', async () => {
  const player = await inList('blind', ({ role }) => {
    Object.assign(role.info, { experience: 1125 });
    role.skillGames[POURING] = {
      level: 301,
      isOver: false,
      playing: 301,
      rounds: { 301: [true, true] },
      board: '',
      time: 0,
    };
  });
  await player.wait(EXPLAINED);
  await stopAt(player, 0);
  expect(player.panel).toBe('FunctionOpen');
  await player.wait(PAUSE);
  player.heard();
  await player.swipe('up');
  expect([player.panel, player.heard()]).toEqual(['GameArrow', 'You won! 5 Experience,8 Pouring,double tap to go on']);
  await player.doubleTap();
  expect(player.panel).toBe('SelectGame');
});

test('a game without a known level does not start, and the player is back in the list', async () => {
  const player = await inList('blind');
  expectConsole('索引名 5 ');
  await player.openOver('GameArrow', 5, POURING);
  player.servers.game.say('S2C_MetronomeGameInfo', {});
  await player.wait(4000);
  expect([player.panel, player.sent()]).toEqual(['GameArrow', []]);
  await player.wait(4000);
  expect(player.panel).toBe('SelectGame');
});
