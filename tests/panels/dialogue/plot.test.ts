import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { Tables } from '../../../src/core/tables.gen.ts';
import type { Label } from '../../../src/engine/index.ts';
import type { PlotArgs } from '../../../src/panels/dialogue/PlotDialogCtrl.ts';
import { useTables } from '../../harness/files.ts';
import { Player } from '../../harness/player.ts';
import { THREAD } from '../../harness/things.ts';

/** Grandma Su asks how her mother's song ends, and has an answer to each ending. */
const SONG = 1200112;
/** The player chooses the ending. */
const CHOICE = 1200113;
/** The narrator tells how she sings it, and she has the last word. */
const SINGING = 1200116;
const LAST = 1200111;

/** Opens a story over the main screen; by ear, waits until its first line has begun. */
async function play(player: Player, args: PlotArgs): Promise<void> {
  game.PanelManager.curCtrl?.openOver('PlotDialog', args);
  await player.wait(game.AccessHandler.isAccessibility ? 3000 : 0);
}

/** Records how a story ended, and which panel was open at that moment. */
function endings() {
  const heard: string[] = [];
  const callback = (line: number, option: number) =>
    void heard.push(`${line} ${option} in ${game.PanelManager.curCtrl?.name}`);
  return { heard, callback };
}

const lastHeard = (player: Player) => player.heard().split('\n').at(-1);

// ---- by ear ----

test.each([
  [1, "That's it! Word for word!"],
  [2, 'Ha! I like yours better than hers.'],
])('by ear, the player hears a story to its end with answer %i', async (answer, reply) => {
  const player = await Player.blind();
  const { heard, callback } = endings();
  await play(player, { dialogId: SONG, callback });
  expect(player.heard()).toBe('Listen,Double tap to go on\nGrandma Su,My mother sang it over the soup.');
  await player.doubleTap();
  expect(player.heard()).toBe(
    'Grandma Su,But the last line ran away. How would you end it?,Swipe left or right to select,Double tap to confirm,' +
      '"And all sit down to eat.","And who will wash the pot?"',
  );
  for (let i = 0; i < answer; i++) await player.swipe('right');
  await player.doubleTap();
  expect(lastHeard(player)).toBe(`Grandma Su,${reply}`);
  await player.doubleTap();
  expect(lastHeard(player)).toBe('She sings it through. The soup keeps time.');
  await player.doubleTap();
  // Even a slow voice is heard to the end.
  player.devices.character = 200;
  await player.doubleTap();
  expect([(await player.heardOut()).at(-1), player.panel]).toEqual(['The end', 'PlotDialog']);
  await player.wait(1000);
  expect([player.panel, heard]).toEqual(['MainUI', ['1200111 0 in MainUI']]);
});

test('by ear, a double tap on the question chooses no answer, and touch exploration finds each one', async () => {
  const player = await Player.blind();
  await play(player, { dialogId: CHOICE });
  await player.doubleTap();
  expect(lastHeard(player)).toBe('"And all sit down to eat."');
  await player.explore('Bg.Dialog_A.blank.txt_1', 'Bg.List_Opt.1.List_Opt_Button');
  expect(player.heard()).toMatch(/Grandma Su,But the last line.*\n(.*\n)?"And who will wash the pot\?"$/);
  await player.doubleTap();
  expect(lastHeard(player)).toBe('Grandma Su,Ha! I like yours better than hers.');
});

test('by ear, a double tap at the start of the first line does not skip it', async () => {
  const player = await Player.blind();
  game.PanelManager.curCtrl?.openOver('PlotDialog', { dialogId: SONG });
  while (!player.heard().endsWith('over the soup.')) await player.wait(50);
  player.played();
  await player.fingers.doubleTap();
  expect([player.heard(), player.played()]).toEqual(['', ['refuse']]);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Grandma Su,But the last line/);
});

test('by ear, swipes left and right repeat the line, and swipes up and down do not leave the story', async () => {
  const player = await Player.blind();
  await play(player, { dialogId: SONG });
  player.heard();
  player.played();
  for (const way of ['left', 'right', 'up', 'down'] as const) await player.swipe(way);
  const line = 'Grandma Su,My mother sang it over the soup.';
  expect([player.panel, player.heard(), player.played()]).toEqual([
    'PlotDialog',
    [line, line].join('\n'),
    ['refuse', 'refuse'],
  ]);
});

test('a story goes on where it was after another panel has opened over it', async () => {
  const player = await Player.blind();
  const { heard, callback } = endings();
  await play(player, { dialogId: LAST, callback });
  await player.openOver('Dialog', 1, ['', 'Really?']);
  await player.doubleTap();
  expect(lastHeard(player)).toMatch(/^Grandma Su,/);
  await player.doubleTap();
  await player.wait(1000);
  expect(heard).toEqual(['1200111 0 in MainUI']);
});

test('by ear, a player who leaves during the announcement hears nothing of the story', async () => {
  const player = await Player.blind();
  const { heard, callback } = endings();
  const initOverCB = vi.fn();
  game.PanelManager.curCtrl?.openOver('PlotDialog', { dialogId: SONG, callback, initOverCB });
  await player.wait(500);
  game.PanelManager.closeAllPanel();
  await player.wait(0);
  expect(lastHeard(player)).toMatch(/,Buildings,something waits in 3 houses$/);
  await player.wait(5000);
  expect([player.heard(), heard, player.panel]).toEqual(['', [], 'MainUI']);
  expect(initOverCB).toHaveBeenCalledOnce();
});

// ---- by sight ----

test.each([
  ['zh-TW', 'center'],
  ['en', 'left'],
])('the first tap shows all of the narrator’s words, the second goes on: in %s', async (language, align) => {
  const player = await Player.sighted({ language });
  await play(player, { dialogId: SINGING });
  const words = player.node<Label>('Bg.Dialog_D.blank.txt_0');
  await player.wait(1000);
  // Only a text of a single line is centred.
  expect(words.align).toBe(align);
  expect(words.alpha).toBeGreaterThan(0);
  expect(words.alpha).toBeLessThan(1);
  await player.tap('Bg.SureButton');
  expect([words.alpha, player.texts('Bg.Dialog_D').length]).toEqual([1, 1]);
  await player.tap('Bg.SureButton');
  expect(player.texts('Bg.Dialog_A')).toHaveLength(2);
});

test('by sight, a tap chooses an answer, and leaving before the end does not count as finishing the story', async () => {
  const player = await Player.sighted();
  const { heard, callback } = endings();
  await play(player, { dialogId: CHOICE, callback });
  await player.tap('Bg.List_Opt.1.List_Opt_Button');
  expect(player.texts('Bg.Dialog_A')[1]).toBe('Ha! I like yours better than hers.');
  await player.tap('BackButton');
  expect([player.panel, heard]).toEqual(['MainUI', []]);
  await play(player, { dialogId: LAST, callback });
  await player.wait(700);
  await player.tap('Bg.SureButton');
  expect(heard).toEqual(['1200111 0 in MainUI']);
});

test('a story can belong to whoever brought the player to town, and reports once that it covers the screen', async () => {
  const player = await Player.sighted();
  game.RoleManager.setRecommendId(102);
  const initOverCB = vi.fn();
  await play(player, { dialogId: -2, initOverCB });
  expect(player.texts('Bg.Dialog_A')[1]).toBe("Ha! You're one of us now.");
  await player.wait(900);
  expect(initOverCB).not.toHaveBeenCalled();
  await player.wait(200);
  await player.tap('BackButton');
  expect(initOverCB).toHaveBeenCalledOnce();
});

// ---- voices and sounds ----

const GREET = 30001;
const BELL = 30002;
/** A line with one recording in Chinese, one for each gender in English, and a sound before it. */
const voiced: { [K in 'PlotDialogue' | 'TextPlot']: Partial<Tables[K]>[] } = {
  PlotDialogue: [{ id: 1, charId: 6, type: 1, descId: 1, optId: [], nextTarget: [-1], background: 0, music: BELL }],
  TextPlot: [
    { id: 1, china: '你好', english: 'Hello', france: 'Salut', speechChina: [GREET], speechEnglish: [GREET, 30003] },
  ],
};

test.each([
  ['zh', 101, 'lin_greet', ''],
  ['en', 101, 'lin_greet', 'Grandma Su,Hello'],
  ['en', 102, 'bai_greet', 'Grandma Su,Hello'],
  ['fr', 102, undefined, 'Grandma Su,Salut'],
])('a line in %s with avatar %i plays the right recording and speech', async (language, avatar, voice, spoken) => {
  useTables({ ...voiced });
  const player = await Player.blind({ language, avatar });
  await play(player, { dialogId: 1 });
  await player.wait(1000);
  const [, ...lines] = player.heard().split('\n');
  expect(lines.join('\n')).toBe(spoken);
  expect(player.played().filter((sound) => sound.endsWith('_greet'))).toEqual(['he_greet', ...(voice ? [voice] : [])]);
  game.SoundManager.setEffectMuted(true);
  await player.swipe('left');
  expect(player.heard()).toMatch(/,(Hello|你好|Salut)$/);
});

test('by ear, a double tap goes on after a recorded first line, even if the player swiped before it', async () => {
  useTables({ ...voiced });
  const player = await Player.blind({ language: 'zh' });
  for (const isSpoken of [true, false]) {
    game.SoundManager.setEffectMuted(isSpoken);
    game.PanelManager.curCtrl?.openOver('PlotDialog', { dialogId: 1 });
    for (let i = 0; i < 12; i++) await player.swipe('left');
    await player.wait(1000);
    await player.doubleTap();
    await player.wait(3000);
    expect(player.panel).toBe('MainUI');
  }
});

test('in Chinese, the answers are spoken after the recorded question', async () => {
  const [line] = voiced.PlotDialogue;
  useTables({ ...voiced, PlotDialogue: [{ ...line, type: 2, optId: [1, 1], nextTarget: [-1, -1], music: 0 }] });
  const player = await Player.blind({ language: 'zh' });
  await play(player, { dialogId: 1 });
  await player.wait(500);
  expect(lastHeard(player)).toBe('左右滑动选择,双击确认,你好,你好');
});

test('the music is quieter during a story', async () => {
  const player = await Player.sighted();
  const music = () => player.devices.sounds.find(({ loop }) => loop)?.volume ?? 0;
  const usual = music();
  await play(player, { dialogId: LAST });
  expect(music()).toBeCloseTo(usual * 0.3);
  await player.tap('BackButton');
  expect(music()).toBeCloseTo(usual);
});

// ---- things to hand over ----

/** Tailor Bai would like three threads. */
const wish = () => {
  const taskInfo = game.JsonTool.getExcelData('PlotTaskCfg', 3);
  return { dialogId: taskInfo?.dialogueId ?? 0, taskInfo };
};

test('by ear, somebody who asks for things says what is missing, and a swipe up leaves them', async () => {
  const player = await Player.blind({ items: { [THREAD]: 1 } });
  const { heard, callback } = endings();
  await play(player, { ...wish(), callback });
  const words =
    'Could you bring me this?,Please bring 3 Thread,Missing 2 Thread: Reward from the order board,Double tap to hear it again,Swipe up to go back';
  expect(player.heard()).toBe(words);
  await player.doubleTap();
  expect(player.heard()).toBe(words);
  await player.swipe('up');
  expect([player.panel, heard]).toEqual(['MainUI', []]);
});

test.each([
  [1, 'Cancel', 'Thread: 1/3'],
  [3, 'Hand over', 'Thread: 3/3'],
])('by sight, a player with %i of the 3 things asked for sees the right button', async (count, button, shown) => {
  const player = await Player.sighted({ items: { [THREAD]: count } });
  await play(player, wish());
  const texts = player.texts('Bg.Dialog_B').map((text) => text.replace(/<.*?>/g, ''));
  expect(texts).toEqual(['Could you bring me this?', shown, button]);
  await player.tap('Bg.Dialog_B.GiveButton');
  expect(player.panel).toBe(count < 3 ? 'MainUI' : 'PlotDialog');
  if (count === 3) expect(player.texts('Bg.Dialog_A')[1]).toBe('A curtain with a hole tells too much.');
});

test('by ear, the player hands over the things asked for; a swipe up at "The end" still finishes the story', async () => {
  const player = await Player.blind({ items: { [THREAD]: 3 } });
  const { heard, callback } = endings();
  await play(player, { ...wish(), callback });
  expect(player.heard()).toMatch(/Please bring 3 Thread,Double tap to hand it over,/);
  for (let line = 0; line < 8 && !heard.length; line++) {
    await player.doubleTap();
    if (lastHeard(player) === 'The end') await player.swipe('up');
    await player.wait(1000);
  }
  expect(heard).toEqual(['1200031 0 in MainUI']);
});
