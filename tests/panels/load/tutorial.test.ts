import { expect, test } from 'vitest';
import { place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import { clock, type Image, stage } from '../../../src/engine/index.ts';
import type { PannockCtrl } from '../../../src/panels/load/PannockCtrl.ts';
import { expectConsole } from '../../harness/console.ts';
import { useFiles } from '../../harness/files.ts';
import { Player } from '../../harness/player.ts';
import '../../harness/exact.ts';

type Mode = 'sighted' | 'blind';

/** Brings a new player to the first choice. */
async function arrive(mode: Mode, ticket = 'newcomer', player = new Player()): Promise<Player> {
  const touch = mode === 'blind' ? 1 : 0;
  await player.open(`sdkId=1&ai=pannock_oversea&channel=google&ticket=${ticket}&vemo_language=en&istouch=${touch}`);
  await player.wait(4000);
  if (mode === 'blind') {
    await player.doubleTap();
    await player.wait(300);
    await player.doubleTap();
  } else {
    await player.tap('Agreement.Bottom.ConfirmButton');
    await player.wait(300);
    await player.tap('Main.StartBtn');
  }
  await player.wait(500);
  return player;
}

const kitchen = () => game.PanelManager.getPanelCtrl('Pannock') as PannockCtrl;

async function until(player: Player, isThere: () => boolean, ms = 30_000): Promise<void> {
  for (let waited = 0; !isThere(); waited += 50) {
    if (waited > ms) throw new Error(`Stuck in ${player.panel}, phase ${kitchen()?.curProcess}`);
    await player.wait(50);
  }
}

async function touch(player: Player): Promise<void> {
  stage.touch('down', 1, 360, 900);
  stage.touch('up', 1, 360, 900);
  await player.wait(110);
}

/** Waits until the player knows what to do in this phase. */
async function learn(player: Player, phase: number): Promise<void> {
  await until(player, () => kitchen().curProcess === phase || kitchen().curProcess === 11);
  await until(player, () => !game.TTSManager.isBusy);
  await player.wait(500);
}

/** Goes through a story to its end. */
async function listen(player: Player, mode: Mode): Promise<void> {
  for (let i = 0; i < 60 && player.panel === 'PlotDialog'; i++) {
    if (mode === 'blind') await player.doubleTap();
    else await player.tap('BackButton');
    await player.wait(1200);
  }
}

const act = (player: Player, mode: Mode): Promise<void> =>
  mode === 'blind' ? player.doubleTap() : player.tap('ClickButton');

interface Slips {
  readonly eggs?: number;
  readonly grill?: number;
  /** Milliseconds between two eggs. */
  readonly pause?: number;
  /** Milliseconds for which the finger that takes the pancake off the fire stays on the screen. */
  readonly rest?: number;
}

async function layEggs(player: Player, count = kitchen().curInfo?.eggCount ?? 0, pause = 0): Promise<void> {
  await learn(player, 3);
  for (let i = 0; i < count; i++) {
    await touch(player);
    await player.wait(pause);
  }
}

/** Makes the pancake for the current customer. */
async function fry(player: Player, mode: Mode, { eggs, grill = 700, pause, rest }: Slips = {}): Promise<void> {
  await layEggs(player, eggs, pause);
  await learn(player, 5);
  if (kitchen().curProcess === 11) return;
  // Touch exploration repeats what a double tap does.
  if (mode === 'blind') await player.explore('ClickButton');
  await act(player, mode);
  await until(player, () => kitchen().curProcess === 6);
  await player.wait(grill);
  if (kitchen().curProcess === 6) await (rest ? player.fingers.longPress(rest) : act(player, mode));
  await until(player, () => kitchen().curProcess === 0 || kitchen().curProcess >= 10);
}

async function play(player: Player, mode: Mode, slips: readonly Slips[] = []): Promise<void> {
  if (player.panel === 'PlotDialog') await listen(player, mode);
  expect(player.panel).toBe('Pannock');
  await (mode === 'blind' ? player.doubleTap() : player.tap('Start.StartBtn'));
  const customers = kitchen().curInfo?.level.eggCount.length ?? 0;
  for (let i = 0; i < customers && kitchen().hp; i++) await fry(player, mode, slips[i]);
  await until(player, () => kitchen().curProcess === 11);
  await player.wait(1600);
}

const confirm = async (player: Player, mode: Mode) => {
  await (mode === 'blind' ? player.doubleTap() : player.tap('Dialog.Success.ConfirmBtn'));
  await player.wait(1500);
};

async function choose(player: Player, mode: Mode): Promise<void> {
  expect(player.panel).toBe('SelectSkin');
  if (mode === 'blind') {
    // Too early: the question is still being asked. The tap only brings the first name.
    await player.doubleTap();
    expect([player.panel, player.heard().split('\n').at(-1)]).toEqual([
      'SelectSkin',
      expect.stringMatching(/^(Mister|Miss)$/),
    ]);
    await player.explore('SelectSkin.NvButton');
  }
  await (mode === 'blind' ? player.doubleTap() : player.tap('SelectSkin.ConfirmButton'));
  await player.wait(300);
  expect(player.panel).toBe('Input');
  const { platformId } = game.LoginManager.getAccountInfo();
  const who = { platform_id: platformId, server_id: game.LoginManager.serverId };
  game.SenderService.C2S_InitRoleName({ ...who, role_name: 'Pip' });
  await player.wait(1500);
}

test.each(['sighted', 'blind'] as const)('a new player completes the tutorial, %s', async (mode) => {
  const player = await arrive(mode);
  await choose(player, mode);
  for (const level of [1, 2, 3, 4]) {
    await play(player, mode, level === 3 ? [{}, { eggs: 1 }] : []);
    // A lost heart costs coins, but neither praise nor stars.
    expect(mode === 'blind' ? player.heard() : player.texts('Dialog.Success').join()).toContain('Well done!');
    expect(player.node('Dialog.StarBox.Star_3.Star1').visible).toBe(true);
    await confirm(player, mode);
    const coins = [0, 0, 42, 122][level - 1];
    expect(player.asked('C2S_TutorialGuide')).toMatchObject({ guide_id: level, currency_count: coins });
  }
  await listen(player, mode);
  await player.wait(1000);
  expect(player.panel).toBe('SelectCareer');
  expect(game.PanelManager.getPanelCtrl('Pannock')).toBeUndefined();
});

/** A player who has won two levels comes back. */
async function comeBack(mode: Mode): Promise<Player> {
  const player = new Player();
  player.servers.game.act('newcomer', place({ avatar: 101, name: 'Pip', tutorial: 2 }));
  return arrive(mode, 'newcomer', player);
}

/** Begins the day after its story. */
async function begin(mode: Mode): Promise<Player> {
  const player = await comeBack(mode);
  await listen(player, mode);
  await (mode === 'blind' ? player.doubleTap() : player.tap('Start.StartBtn'));
  return player;
}

test('losing all hearts puts out the fire, and the next try begins with all hearts', async () => {
  const player = await comeBack('sighted');
  const slip = { eggs: 1, grill: 3000 };
  await play(player, 'sighted', [slip, slip, slip]);
  expect([kitchen().curId, kitchen().hp]).toEqual([3, 0]);
  expect(player.texts('Dialog.Fail')).toContain('So close!');
  expect(['Star_1', 'Star_2', 'Star_3'].map((star) => player.node(`Dialog.StarBox.${star}.Star1`).visible)).toEqual([
    false,
    false,
    false,
  ]);
  expect(player.node('Work.Grilled').visible).toBe(false);
  await player.tap('Dialog.Fail.AgainBtn');
  await player.wait(800);
  expect([player.node('Start').visible, kitchen().hp, kitchen().curMoney]).toEqual([true, 5, 0]);
});

test.each(['sighted', 'blind'] as const)('%s, slow hands have enough time once a level was lost', async (mode) => {
  const player = await comeBack(mode);
  const slow = { pause: 900, grill: 2100 };
  await play(player, mode, [slow, slow, slow]);
  expect(kitchen().hp).toBe(0);
  await (mode === 'blind' ? player.doubleTap() : player.tap('Dialog.Fail.AgainBtn'));
  await player.wait(800);
  await play(player, mode, [slow, slow, slow]);
  expect([kitchen().curId, kitchen().hp]).toEqual([3, 5]);
});

test.each([
  ['sighted', 700, 3, 0],
  ['sighted', 1200, 4, 0],
  ['blind', 1200, 3, 0],
  ['sighted', 3000, 5, 1],
  ['blind', 3000, 5, 1],
] as const)('%s, after %i ms on the fire, a pancake gets grade %i', async (mode, grill, grade, lost) => {
  const player = await begin(mode);
  player.played();
  await fry(player, mode, { grill: mode === 'blind' ? grill - 110 : grill });
  const sounds = { 3: 'perfect', 4: 'burnt', 5: 'burnt' };
  expect(player.played().filter((name) => Object.values(sounds).includes(name))).toEqual([sounds[grade]]);
  expect(kitchen().hp).toBe(5 - lost);
});

test('by sight, a slow hand takes the pancake off the fire when it lands, not when it lifts', async () => {
  const player = await begin('sighted');
  await fry(player, 'sighted', { rest: 1500 });
  expect([player.played().includes('perfect'), kitchen().hp]).toEqual([true, 5]);
});

test('by sight, a finger that rests after the last egg does not turn the pancake over when it lifts', async () => {
  const player = await begin('sighted');
  await layEggs(player);
  stage.touch('down', 1, 360, 900);
  await learn(player, 5);
  stage.touch('up', 1, 360, 900);
  await player.wait(1000);
  expect(kitchen().curProcess).toBe(5);
});

test('by sight, a touch just as the next pancake can be turned over does not turn it', async () => {
  const player = await begin('sighted');
  await fry(player, 'sighted');
  await layEggs(player);
  await until(player, () => kitchen().curProcess === 5);
  await player.fingers.tap(player.node('ClickButton'), 1000);
  expect(kitchen().curProcess).toBe(5);
  await player.fingers.tap(player.node('ClickButton'), 600);
  expect(kitchen().curProcess).toBe(6);
});

test('by sight, a finger that bounces after turning the pancake does not take it off the fire', async () => {
  const player = await begin('sighted');
  await layEggs(player);
  await learn(player, 5);
  await player.fingers.tap(player.node('ClickButton'), 300);
  const [landed, finger] = [player.time.now(), [1, 360, 900]] as const;
  await until(player, () => kitchen().curProcess === 6);
  // A busy phone reports the second touch only now.
  stage.touch('down', ...finger, landed);
  stage.touch('up', ...finger, landed + 250);
  expect([kitchen().curProcess, kitchen().hp]).toEqual([6, 5]);
});

test('by ear, a hasty double tap that a busy phone reports late does not take the pancake off the fire', async () => {
  const player = await begin('blind');
  await layEggs(player);
  await learn(player, 5);
  await player.doubleTap();
  const landed = player.time.now();
  await until(player, () => kitchen().curProcess === 6);
  for (const time of [landed, landed + 100])
    for (const type of ['down', 'up'] as const) stage.touch(type, 1, 360, 900, time);
  expect([kitchen().curProcess, kitchen().hp]).toEqual([6, 5]);
});

test('a customer with a spoilt pancake looks and sounds sorry, even if the picture loads slowly', async () => {
  useFiles((read) => async (url) => {
    if (url.includes('/sorry/')) await new Promise<void>((come) => clock.after(2000, come));
    return read(url);
  });
  const player = await begin('sighted');
  player.played();
  const look = () => player.node<Image>('UI.Role.Image').skin;
  const slips = fry(player, 'sighted', { eggs: 1, grill: 3000 });
  await until(player, () => player.node('UI.Role.ChatBg.Content').visible);
  expect([look(), player.played().includes('lin_sigh')]).toEqual(['resources/image/character/sorry/lin.png', true]);
  await slips;
  await learn(player, 3);
  expect(look()).toBe('resources/image/character/wen.png');
});

test('a second egg does not count right after the first, and too few eggs in time cost a heart', async () => {
  const player = await begin('sighted');
  await learn(player, 3);
  const press = async (ms: number) => {
    stage.touch('down', 1, 360, 900);
    stage.touch('up', 1, 360, 900);
    await player.wait(ms);
  };
  expectConsole('Eggs come too quickly');
  await press(60);
  await press(60);
  expect(kitchen().useEggCount).toBe(1);
  await press(1500);
  expect([kitchen().hp, kitchen().reduceHp]).toEqual([4, 1]);
  // The reason can also be read, for players without sound.
  expect(player.texts('Work.GrilledResult')).toEqual(['Too few eggs!']);
});

test('a touch that a busy page reports late counts from the time it was made', async () => {
  const player = await comeBack('blind');
  await listen(player, 'blind');
  await player.doubleTap();
  await learn(player, 3);
  await player.wait(1000);
  const touchAgo = (...times: number[]) => {
    const now = player.time.now();
    for (const ago of times) for (const type of ['down', 'up'] as const) stage.touch(type, 1, 360, 900, now - ago);
  };
  player.played();
  touchAgo(700, 500, 300);
  expect(kitchen().useEggCount).toBe(3);
  await learn(player, 5);
  expect(player.played()).not.toContain('refuse');
  await player.doubleTap();
  await until(player, () => kitchen().curProcess === 6);
  await player.wait(1900);
  player.played();
  touchAgo(1000, 850);
  await player.wait(500);
  expect(player.played()).toContain('perfect');
});

test.each(['sighted', 'blind'] as const)('the help can be opened during the tutorial, %s', async (mode) => {
  const player = await comeBack(mode);
  await listen(player, mode);
  await player.wait(1000);
  if (mode === 'blind') await player.swipe('right');
  await (mode === 'blind' ? player.doubleTap() : player.tap('Start.QueryBtn'));
  await player.wait(1000);
  expect(player.panel).toBe('GamePlay');
  if (mode === 'blind') {
    // There is no main screen yet.
    player.played();
    await player.swipe('down');
    expect([player.panel, player.played()]).toEqual(['GamePlay', ['refuse']]);
  }
  await (mode === 'blind' ? player.swipe('up') : player.tap('GamePlay.BackButton'));
  expect([player.panel, player.node('Start').visible]).toEqual(['Pannock', true]);
});

test('by ear, the task is repeated after a while and on a swipe, at no cost', async () => {
  const player = await comeBack('blind');
  await listen(player, 'blind');
  await player.doubleTap();
  await until(player, () => kitchen().curProcess === 3);
  const eggs = player.heard().split('\n').at(-1);
  expect(eggs).toMatch(/^Touch 3 times, one egg each\. You have 1\.5 seconds/);
  await player.wait(30_000);
  expect(player.heard()).toBe(eggs);
  // Asking for it costs neither an egg nor a heart.
  await player.swipe('right');
  await player.wait(3000);
  expect([player.heard(), kitchen().useEggCount, kitchen().hp]).toEqual([eggs, 0, 5]);
  for (let i = 0; i < 3; i++) await touch(player);
  await learn(player, 5);
  expect(player.heard()).toMatch(/^Double tap to flip it\./);
  player.played();
  await player.doubleTap();
  expect(player.played()).not.toContain('refuse');
  // After a pancake without a mistake, the instructions are shorter.
  await until(player, () => kitchen().curProcess === 6);
  await player.wait(700);
  await player.doubleTap();
  await until(player, () => kitchen().curProcess === 3);
  expect(player.heard().split('\n').at(-1)).toBe('2 eggs');
});

test('by ear, a task that touch exploration has cut off is repeated, and slow touches still lay eggs', async () => {
  const player = await comeBack('blind');
  await listen(player, 'blind');
  await player.doubleTap();
  await until(player, () => kitchen().curProcess === 3);
  await player.explore(stage.find('root.Scene2D.Other.A11yBox.A11y_MainButton'));
  expect(player.heard()).toMatch(/Main screen$/);
  await learn(player, 3);
  expect(player.heard()).toMatch(/^Touch 3 times/);
  for (let i = 0; i < 3; i++) {
    await touch(player);
    await player.wait(300);
  }
  expect([kitchen().useEggCount, kitchen().hp]).toEqual([3, 5]);
});

test.each(['sighted', 'blind'] as const)(
  'touches cost no heart before the player can know the task, %s',
  async (mode) => {
    const player = await comeBack(mode);
    await listen(player, mode);
    await (mode === 'blind' ? player.doubleTap() : player.tap('Start.StartBtn'));
    for (const phase of [3, 5]) {
      await until(player, () => kitchen().curProcess === phase);
      for (let i = 0; i < (mode === 'blind' ? 5 : 2); i++) await touch(player);
      expect([kitchen().curProcess, kitchen().useEggCount]).toEqual([phase, phase === 5 ? 3 : 0]);
      await learn(player, phase);
      if (phase === 3) for (let i = 0; i < 3; i++) await touch(player);
    }
    expect(kitchen().hp).toBe(5);
  },
);

test.each(['sighted', 'blind'] as const)('a phone call costs no heart, %s', async (mode) => {
  const player = await comeBack(mode);
  await listen(player, mode);
  await (mode === 'blind' ? player.doubleTap() : player.tap('Start.StartBtn'));
  const call = async () => {
    stage.raise('blur');
    await player.wait(10_000);
    player.heard();
    stage.raise('focus');
    await player.wait(2000);
    return player.heard();
  };
  await learn(player, 3);
  await touch(player);
  expect(await call()).toBe(
    mode === 'blind' ? 'Touch 3 times, one egg each. You have 1.5 seconds from the first egg.' : '',
  );
  await layEggs(player);
  await learn(player, 5);
  await act(player, mode);
  await until(player, () => kitchen().curProcess === 6);
  expect(await call()).toMatch(mode === 'blind' ? /^Double tap to flip it\.[^\n]*$/ : /^$/);
  expect([kitchen().curProcess, kitchen().hp, player.node('Work.Main.Front').visible]).toEqual([5, 5, true]);
});

test('a player who never stops tapping still lays the eggs in time', async () => {
  const player = await begin('sighted');
  await until(player, () => kitchen().curProcess === 3);
  for (let i = 0; i < 15; i++) await touch(player);
  expect([kitchen().useEggCount >= 3, kitchen().hp]).toEqual([true, 5]);
});

test('by ear, a double tap chooses the character that was heard, and no swipe leaves the choice', async () => {
  const player = await arrive('blind');
  await player.swipe('up');
  await player.swipe('down');
  expect(player.panel).toBe('SelectSkin');
  const shown = game.LoginManager.getCreateRoleInfo().imageId;
  await player.swipe('right');
  expect(player.heard().split('\n').at(-1)).toBe(shown === 101 ? 'Miss' : 'Mister');
  await player.doubleTap();
  expect(player.asked('C2S_InitRoleImage')?.image_id).toBe(203 - shown);
  expect([101, 102]).toContain(player.asked('C2S_ReferralNpc')?.npc_id);
});

test('by ear, a connection lost before the first choice is announced', async () => {
  expectConsole('Maximum reconnection attempts reached');
  const player = await arrive('blind');
  // A name is being said.
  game.PanelManager.curCtrl?.speakCurTTS();
  player.heard();
  player.servers.game.refuseCalls(9000);
  player.servers.game.close();
  await player.wait(9000);
  expect([player.panel, player.heard()]).toEqual(['ErrorDialog', expect.stringMatching(/connection/)]);
});

test('a level won just as the connection is lost still leads to the next one', async () => {
  const newcomer = new Player();
  newcomer.servers.game.act('newcomer', place({ avatar: 102, name: 'Pip', tutorial: 1 }));
  const player = await arrive('sighted', 'newcomer', newcomer);
  await play(player, 'sighted');
  player.servers.game.hold('S2C_TutorialGuide');
  await player.tap('Dialog.Success.ConfirmBtn');
  player.servers.game.close();
  await player.wait(3000);
  expect(game.LoginManager.getPannockInfo().guideId).toBe(2);
});

/** The connection breaks for so long that the player has to choose a server again. */
async function loseConnection(player: Player, mode: Mode, server = 0): Promise<void> {
  expectConsole('Maximum reconnection attempts reached');
  player.servers.game.refuseCalls(9000);
  player.servers.game.close();
  await player.wait(9000);
  expect(player.panel).toBe('ErrorDialog');
  await (mode === 'blind' ? player.doubleTap() : player.tap('TextBox.ConfirmButton'));
  await player.wait(1000);
  if (server) {
    await player.tap('Main.ServerBtn');
    await player.tap(`ServerList.List_2.${server}`);
  }
  await (mode === 'blind' ? player.doubleTap() : player.tap('Main.StartBtn'));
  await player.wait(1500);
}

const progressOf = (player: Player) => player.servers.game.world.role('newcomer', 1)?.tutorial;

test.each(['sighted', 'blind'] as const)(
  'a day that was finished before a long break of the connection counts, and only once, %s',
  async (mode) => {
    const player = await comeBack(mode);
    await play(player, mode);
    player.heard();
    await loseConnection(player, mode);
    expect(mode === 'blind' ? player.heard() : player.texts().join()).toMatch(/Well done!.*45/s);
    // This time the server gets the report, but its answer is lost.
    player.servers.game.hold('S2C_TutorialGuide');
    await confirm(player, mode);
    const progress = { guide_record: 3, currency_count: 45 };
    expect(progressOf(player)).toMatchObject(progress);
    await loseConnection(player, mode);
    await listen(player, mode);
    expect([kitchen().curId, kitchen().curMoney, progressOf(player)]).toMatchObject([4, 45, progress]);
  },
);

test('a day that was finished on one server does not count on another', async () => {
  const player = await comeBack('sighted');
  player.servers.game.act('newcomer', place({ avatar: 101, name: 'Pip', tutorial: 2 }), 2);
  await play(player, 'sighted');
  await loseConnection(player, 'sighted', 1);
  await listen(player, 'sighted');
  expect([player.node('Start').visible, kitchen().curId, kitchen().curMoney]).toEqual([true, 3, 0]);
});

test.each([
  ['refuses', 212],
  ['leaves unanswered', 0],
])('a finished day that the server %s can be confirmed again', async (_, error_code) => {
  if (error_code) expectConsole('Received Error Message');
  const player = await comeBack('blind');
  await play(player, 'blind');
  player.servers.game.hold('S2C_TutorialGuide');
  await player.doubleTap();
  player.heard();
  if (error_code) player.servers.game.say('S2C_ErrorResponse', { error_code });
  await player.wait(11_000);
  expect(player.heard()).toMatch(/This is not possible right now\.$/);
  await player.doubleTap();
  await player.wait(1500);
  expect(player.panel).toBe('PlotDialog');
});

test.each(['sighted', 'blind'] as const)('a map without events offers the pancakes again, %s', async (mode) => {
  const player = await Player[mode]();
  game.PanelManager.openPanel('BigEvent', undefined, 'MainUI');
  if (mode === 'sighted') await player.tap('OpenPannockBtn');
  else {
    await player.swipe('right');
    await player.doubleTap();
  }
  await player.wait(1000);
  await play(player, mode);
  await confirm(player, mode);
  expect(player.panel).toBe('BigEvent');
});

test('pancakes that are made again keep their music after a reconnection', async () => {
  const player = await Player.sighted();
  game.PanelManager.curCtrl?.openOver('Pannock', { type: 1, plotBack: true });
  await player.wait(2000);
  game.WebSocketManager.tempClose();
  await player.wait(5000);
  const music = player.devices.sounds.filter(({ loop, playing }) => loop && playing);
  expect(music.map(({ url }) => url)).toEqual(['resources/music/stall.mp3']);
});
