import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { type List, stage } from '../../../src/engine/index.ts';
import { nextDay, nextWeek } from '../../../src/rules/days.ts';
import { ENERGY } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { useTables } from '../../harness/files.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { KITCHEN, PANCAKES, THREAD } from '../../harness/things.ts';
import { DAY, HOUR } from '../../harness/time.ts';

/** Listens to a story, and gives the first answer to whatever is asked. */
async function listen(player: Player): Promise<void> {
  await player.wait(3000);
  for (let i = 0; i < 20 && player.panel === 'PlotDialog'; i++) {
    if (game.AccessHandler.isAccessibility) await player.doubleTap();
    else if (player.node('Bg.List_Opt').visible) await player.tap('Bg.List_Opt.0.List_Opt_Button');
    else await player.tap('Bg.SureButton');
    await player.wait(1000);
  }
}

const plain = (texts: string[]) => texts.map((text) => text.replace(/<.*?>/g, ''));

// ---- stories ----

describe('the list of stories', () => {
  const lit = (player: Player) =>
    player.node<List>('Bg.List_Task').array.findIndex((_, i) => player.node(`Bg.List_Task.${i}.Select`).visible);

  test('by sight, the player hands over what a story asks for, and the story above it is selected next', async () => {
    const player = await Player.sighted({ task: 1000023, items: { [THREAD]: 3 } });
    await player.goTo('TaskList', true);
    expect([lit(player), player.texts('Bg.Title_2')]).toEqual([0, ['A Place at the Table']]);
    await player.tap('Bg.List_Task.2.Button_List_Task');
    expect([lit(player), plain(player.texts('Bg.Bg_3')), player.texts('Bg.Title_2')]).toEqual([
      2,
      ['What to do', 'Thread: 3/3'],
      ['Eight Threads'],
    ]);
    await player.tap('Bg.SureButton');
    await player.tap('Bg.Dialog_B.GiveButton');
    await listen(player);
    expect(player.asked('C2S_FinishPlotTask')).toEqual({ taskId: 3, selectId: 0 });
    expect([player.panel, lit(player), player.texts('Bg.Title_2')]).toEqual([
      'TaskList',
      1,
      ['The Letter by the Well'],
    ]);
    expect(plain(player.toasts())).toContain('Experience  +60');
  });

  test('by ear, touch exploration finds a story, and the last story leads back to the main screen', async () => {
    const player = await Player.blind({ task: 1000018, items: {} });
    await player.goTo('TaskList', true);
    expect(player.heard()).toBe(
      'A Place at the Table,Have a chat with Grandma Su,Grandma Su wants to hear how you like the town.,' +
        'Double tap to go there,Swipe left or right to select,Swipe up to go back',
    );
    await player.explore('Bg.SureButton', 'Bg.List_Task.1.Button_List_Task');
    expect(player.heard()).toMatch(/\nThe Letter by the Well,Have a chat with Postmaster Yee,.*$/);
    await player.doubleTap();
    await listen(player);
    // The reward of the postmaster's story opens over the list.
    expect(player.asked('C2S_FinishPlotTask')).toEqual({ taskId: 2, selectId: 5 });
    expect(player.panel).toBe('RewardDialog');
    await player.doubleTap();
    expect([player.panel, player.heard()]).toEqual(['TaskList', expect.stringMatching(/\nA Place at the Table.*$/)]);
    await player.doubleTap();
    await listen(player);
    await player.doubleTap();
    expect(player.panel).toBe('MainUI');
  });

  test('a story finished as the connection is lost is gone from the list, and its reward is announced', async () => {
    const player = await Player.blind({ task: 1000023 });
    await player.goTo('TaskList', true);
    game.SenderService.C2S_FinishPlotTask({ taskId: 1, selectId: 0 });
    game.WebSocketManager.tempClose();
    await player.wait(6000);
    expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/\nYou received,[^\n]*$/)]);
    await player.doubleTap();
    expect([player.texts('Bg.Title_2'), player.heard()]).toEqual([
      ['The Letter by the Well'],
      expect.stringMatching(/^The Letter by the Well,/),
    ]);
  });

  test('after a story, an impatient tap begins neither the same one again nor the next one', async () => {
    const player = await Player.sighted({ task: 1000018 });
    player.servers.line.delay = 1000;
    await player.goTo('TaskList', true);
    await player.tap('Bg.SureButton');
    while (player.panel === 'PlotDialog') {
      await player.time.advance(600);
      await player.tap(player.node('Bg.List_Opt').visible ? 'Bg.List_Opt.0.List_Opt_Button' : 'Bg.SureButton');
    }
    await player.time.advance(600);
    await player.tap('Bg.SureButton');
    expect([player.panel, player.toasts().at(-1)]).toEqual(['TaskList', 'One moment']);
    while (game.WebSocketManager.isStepUnderWay) await player.time.advance(10);
    await player.fingers.tap(player.node('Bg.SureButton'));
    expect(player.panel).toBe('TaskList');
  });

  test('a story begins at once while the server still has to answer something else', async () => {
    const player = await Player.sighted({ task: 1000018, items: { [THREAD]: 1 } });
    await player.goTo('TaskList', true);
    player.servers.line.delay = 1000;
    game.SenderService.C2S_SellItem({ item_id: THREAD, count: 1 });
    await player.tap('Bg.SureButton');
    expect(player.panel).toBe('PlotDialog');
  });

  test('leaving a story early sends nothing, and the list starts from the top again', async () => {
    const player = await Player.sighted({ task: 1000018 });
    await player.goTo('TaskList', true);
    await player.tap('Bg.List_Task.1.Button_List_Task');
    await player.tap('Bg.SureButton');
    player.sent();
    await player.tap('BackButton');
    expect([player.sent(), lit(player), player.texts('Bg.Title_2')]).toEqual([[], -1, ['A Place at the Table']]);
  });
});

// ---- visitors ----

/** Boatman Ho would like four rice balls, Teacher Lin wants ten pancakes to be made. */
const RICE_BALLS = 102009;
const HE = 2;
const LIN = 11;

const visit = (id: number, pos: number, plot = true, value = 0) => ({ id, plot, value, pos, taskType: 0 });

describe('a visitor', () => {
  test('tells their story only the first time', async () => {
    const player = await Player.sighted();
    await player.change(({ role: { visits } }) => void visits.push(visit(HE, 1, false)));
    await player.goTo('VisitTask', 1);
    expect([player.panel, player.sent()]).toEqual(['PlotDialog', ['C2S_VisitTask_SetPlot']]);
    await player.tap('BackButton');
    expect([player.panel, player.node('Dialog').visible]).toEqual(['VisitTask', true]);
    await player.goTo('VisitTask', 1);
    expect([player.panel, player.sent()]).toEqual(['VisitTask', []]);
  });

  test.each([
    ['a phone', 720, 1560],
    ['a longer phone', 720, 1600],
    ['a tablet', 1200, 1560],
  ])('still says what they want to a player who taps through the story quickly, on %s', async (_, width, height) => {
    onTestFinished(() => void stage.fit(720, 1560));
    stage.fit(width, height);
    const player = await Player.sighted();
    await player.change(({ role: { visits } }) => void visits.push(visit(HE, 1, false)));
    await player.goTo('VisitTask', 1);
    const tap = () => player.fingers.longPress(50, { x: 360, y: 1400 });
    while (player.panel === 'PlotDialog') await tap();
    await tap();
    expect(player.panel).toBe('VisitTask');
    await player.wait(700);
    const howToClose = player.node('Dialog.TipsLabel');
    await player.fingers.longPress(50, howToClose.toStage(howToClose.width / 2, howToClose.height / 2));
    expect(player.panel).toBe('MainUI');
  });

  test('gets what they want, by ear: the request is sent only after the story, back on the main screen', async () => {
    const player = await Player.blind({ items: { [RICE_BALLS]: 3 } });
    await player.change(({ role: { visits } }) => void visits.push(visit(HE, 2)));
    await player.goTo('VisitTask', 2);
    const words = (state: string, next = '') =>
      `Please bring 4 Rice Balls,${state},Their thanks: 25 Experience,150 Coins,${next}Swipe up to go back`;
    expect(player.heard()).toBe(words('Not enough, you still need 1 Rice Ball'));
    await player.doubleTap();
    expect([player.heard(), player.toasts(), player.sent()]).toEqual(['Not enough: Rice Ball,', ['Not done yet'], []]);
    await player.change(({ give }) => void give([{ kind: 2, id: RICE_BALLS, count: 1 }]));
    await player.doubleTap();
    expect(player.panel).toBe('PlotDialog');
    const at: (string | undefined)[] = [];
    vi.spyOn(game.SenderService, 'C2S_VisitTask_Finish').mockImplementation(() => void at.push(player.panel));
    await listen(player);
    expect(at).toEqual(['MainUI']);
    expect(player.heard()).toContain(`\n${words('All there', 'Double tap to finish,')}\n`);
    expect(game.SenderService.C2S_VisitTask_Finish).toHaveBeenCalledExactlyOnceWith({ pos: 2, id: 2 });
  });

  test('who wants something made says how much is still missing', async () => {
    const player = await Player.blind();
    await player.change(({ role: { visits } }) => void visits.push(visit(LIN, 3, true, 4)));
    await player.goTo('VisitTask', 3);
    expect(player.heard()).toMatch(/^Get Pancakes from Snack Kitchen: 4 of 10,Their thanks: 25 Experience,420 Coins,/);
    await player.wait(1000);
    await player.doubleTap();
    expect([player.heard(), player.played().includes('refuse')]).toEqual(['6 to go', true]);
    await player.change(({ did }) => did('harvest', PANCAKES, 6, KITCHEN));
    await player.doubleTap();
    expect(player.panel).toBe('PlotDialog');
  });

  test('can be turned away, after a question', async () => {
    const player = await Player.blind();
    await player.change(({ role: { visits } }) => void visits.push(visit(HE, 1)));
    await player.goTo('VisitTask', 1);
    await player.swipe('right');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nSay no\nYour visitor will leave\. Another one is sure to come\./);
    await player.swipe('up');
    expect([player.panel, player.sent()]).toEqual(['VisitTask', []]);
    await player.swipe('right');
    await player.doubleTap();
    await player.doubleTap();
    expect([player.sent(), player.toasts()]).toEqual([['C2S_VisitTask_GiveUp'], ['Your visitor has left']]);
    expect(await player.heardOut()).toContain('Your visitor says goodbye');
    expect([player.panel, game.TaskManager.getVisitTaskList()]).toEqual(['MainUI', []]);
  });

  test('who is opened again before the server has replied still gives the reward', async () => {
    const player = await Player.blind({ items: { [RICE_BALLS]: 4 } });
    await player.change(({ role: { visits } }) => void visits.push(visit(HE, 2)));
    player.servers.line.delay = 1000;
    game.SenderService.C2S_VisitTask_Finish({ pos: 2, id: 2 });
    game.PanelManager.openPanel('VisitTask', 2, 'MainUI', []);
    await player.time.advance(100);
    expect(player.panel).toBe('VisitTask');
    player.heard();
    await player.wait(4000);
    expect(player.heard()).toMatch(/You received,/);
  });

  test('who has left meanwhile is not shown', async () => {
    const player = await Player.sighted();
    await player.goTo('VisitTask', 2);
    expect(player.panel).toBe('MainUI');
  });
});

describe('the list of visitors', () => {
  test('shows how much they like the player', async () => {
    const player = await Player.sighted();
    const neighbour = (npcId: number, favorCount: number) => ({
      npcId,
      favorCount,
      ordersCount: 0,
      visitTaskCount: 0,
      receiveReward: [],
    });
    player.servers.game.say('S2C_OrdersNpcListMessage', { npc_list: [neighbour(2, 23), neighbour(1, 50)] });
    await player.change(({ role: { visits } }) => void visits.push(visit(HE, 1), visit(LIN, 2), visit(4, 3)));
    await player.goTo('VisitTaskList');
    const shown = [0, 1, 2].map((row) => player.texts(`Main.List_1.${row}`));
    expect(shown).toEqual([
      ['Boatman Ho', 'Favour: 23/30'],
      ['Teacher Lin', 'Favour: 50'],
      ['Doctor Wen', 'Favour: 0/10'],
    ]);
    const red = (row: number) =>
      player.node<List>(`Main.List_1.${row}.List_Heart`).array.filter(({ Heart }) => Heart.endsWith('/heart.png'))
        .length;
    expect([0, 1, 2].map(red)).toEqual([2, 5, 0]);
  });

  test('shows who has come while the connection was broken', async () => {
    const player = await Player.sighted();
    await player.change(({ role: { visits } }) => void visits.push(visit(HE, 1)));
    await player.goTo('VisitTaskList');
    player.servers.game.close();
    player.servers.game.act('pat', ({ role: { visits } }) => void visits.push(visit(LIN, 2)));
    await player.wait(3000);
    expect(player.texts('Main.List_1')).toContain('Teacher Lin');
  });

  test('by ear, says what each visitor wants, keeps the focus on the way back, and announces the reward', async () => {
    const player = await Player.blind({ items: { [RICE_BALLS]: 4 } });
    await player.change(({ role: { visits } }) => void visits.push(visit(LIN, 1), visit(4, 2, false), visit(HE, 3)));
    await player.goTo('VisitTaskList');
    for (const _ of ['Doctor Wen', 'Boatman Ho']) await player.swipe('right');
    expect(player.heard().split('\n')).toEqual([
      'Teacher Lin,favour 0',
      'Doctor Wen,favour 0，wants to ask you something',
      'Boatman Ho,favour 0，All there',
    ]);
    await player.doubleTap();
    expect(player.panel).toBe('VisitTask');
    await player.swipe('up');
    expect([player.panel, player.heard()]).toEqual([
      'VisitTaskList',
      expect.stringMatching(/\nBoatman Ho,favour 0，All there$/),
    ]);
    await player.doubleTap();
    await player.doubleTap();
    await listen(player);
    expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/25 Experience,150 Coins/)]);
    await player.doubleTap();
    expect([player.panel, player.heard()]).toEqual(['VisitTaskList', expect.stringMatching(/^Doctor Wen,/)]);
    await player.change(({ role }) => {
      role.visits = [];
    });
    expect(player.panel).toBe('MainUI');
  });
});

// ---- the tasks of the day and the week ----

const task = (task_id: number, task_state = 0, task_progress = 0, task_need_value = 5) => ({
  task_index: task_id,
  task_id,
  task_progress,
  task_state,
  task_need_value,
});

describe('the tasks of the day and the week', () => {
  test.each([
    ['Sunday 23:00', '2026-03-08T23:00', HOUR, HOUR],
    ['Monday 00:00', '2026-03-09T00:00', DAY, 7 * DAY],
    ['Saturday 12:00', '2026-03-07T12:00', 12 * HOUR, 36 * HOUR],
  ])('from %s on, the day lasts until midnight and the week until Monday', (_, date, day, week) => {
    const now = new Date(date).getTime();
    expect([nextDay(now) - now, nextWeek(now) - now]).toEqual([day, week]);
  });

  /** Opens the panel with these tasks, points and opened chests. */
  const come = async (player: Player, page: object[], points = 0, chests: number[] = []) => {
    await player.change(({ role: { today } }) =>
      Object.assign(today, { tasks: page, more: [], points, chests, since: today.since + 1 }),
    );
    await player.change(({ role, send }) =>
      send('S2C_PushCycleDayTaskInfo', {
        day_task_list: role.today.tasks,
        day_random_task_list: role.today.more,
        active_info: { id: 116, value: points },
        day_active_reward_record: chests,
      }),
    );
    await player.goTo('CycleTask', []);
  };

  test('finished tasks come first, then fixed ones, then random ones, and collected ones last', async () => {
    const player = await Player.blind({ level: 8 });
    player.servers.game.say('S2C_PushCycleDayTaskInfo', {
      day_task_list: [task(105), task(103, 2), task(109, 1)],
      day_random_task_list: [task(101), task(102, 1)],
    });
    await player.wait(0);
    await player.goTo('CycleTask', []);
    const order = [109, 102, 105, 101, 103];
    expect(player.node<List>('Main.List_1').array.map(({ data }) => data.taskId)).toEqual(order);
    const spoken = game.PanelManager.curCtrl?.curButtonList.slice(2, -1).map(({ data }) => data.taskId);
    expect(spoken).toEqual(order);
  });

  test('by ear, the time until new tasks starts again at midnight, even while the panel is open', async () => {
    const player = await Player.blind({ level: 8 });
    await player.goTo('CycleTask', []);
    game.PanelManager.curCtrl?.selectButton(0);
    await toMidnight(player);
    await player.wait(6000);
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^New tasks in 23 hours 59 minutes$/);
  });

  test('by ear, collecting a reward moves the focus to the next one, and finally to the chests', async () => {
    const player = await Player.blind({ level: 8 });
    await come(player, [task(102, 1, 8, 8), task(105, 0, 12, 30)], 1);
    const done =
      'Daily,Collect finished products,8 of 8,Reward: 1 Daily Point,10 Experience,3 Training Medals,done, double tap to collect';
    expect(player.heard()).toBe(done);
    const inside = (first: string) =>
      `With 2 points: 200 Coins,${first},With 4 points: 10 Training Medals,not yet,` +
      'With 6 points: 1 Invitation,not yet,With 8 points: 10 Gems,not yet';
    await player.swipe('left');
    expect(player.heard()).toBe(`Daily chests,1 point,${inside('not yet')}`);
    await player.doubleTap();
    expect(player.heard()).toBe('No chest is ready yet. Finished tasks bring points.');
    await player.swipe('left');
    expect(player.heard()).toMatch(/^New tasks in \d+ hours/);
    for (let i = 0; i < 3; i++) await player.swipe('right');
    expect(player.heard().split('\n').at(-1)).toBe(
      'Daily,Use energy,12 of 30,Reward: 1 Daily Point,10 Experience,3 Training Medals,not done yet',
    );
    await player.doubleTap();
    const hint = 'Research and skill games use energy';
    expect([player.heard(), player.toasts(), player.sent()]).toEqual([hint, [hint], []]);
    await player.swipe('left');
    await player.doubleTap();
    expect(player.asked('C2S_ReceiveCycleTaskReward')).toEqual({ task_type: 1, task_id: 102 });
    expect(player.panel).toBe('RewardDialog');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe(`Daily chests,2 points,${inside('ready')},Double tap to open what is ready`);
    await player.doubleTap();
    expect(player.asked('C2S_ReceiveCycleTaskActiveReward')).toEqual({ task_type: 1 });
    await player.doubleTap();
    await player.swipe('right');
    expect(player.heard()).toMatch(/With 2 points: 200 Coins,opened,/);
  });

  test('by ear, the entry for the weekly tasks says that a reward is waiting there', async () => {
    const player = await Player.blind({ level: 8 });
    player.servers.game.say('S2C_PushCycleWeekTaskInfo', { active_info: { id: 117, value: 4 } });
    await player.goTo('CycleTask', []);
    for (const _ of ['chests', 'time', 'weekly']) await player.swipe('left');
    expect(player.heard()).toMatch(/\nGo to the weekly tasks，reward to collect$/);
  });

  test('by ear, the focus stays on the same task when another one is done', async () => {
    const player = await Player.blind({ level: 8 });
    await come(player, [task(101), task(102), task(105)]);
    for (let i = 0; i < 2; i++) await player.swipe('right');
    const focused = () => game.PanelManager.curCtrl?.getTTS();
    const before = focused();
    player.heard();
    await player.change(({ did }) => did('spend', { kind: 1, id: ENERGY, count: 30 }));
    const first = player.node<List>('Main.List_1').array[0]?.data.taskId;
    expect([first, focused(), player.heard()]).toEqual([105, before, '']);
  });

  test('by sight, 8 points open the last chest, and another tap shows what was inside', async () => {
    const player = await Player.sighted({ level: 8 });
    await come(player, [task(101)], 8, [2, 4, 6]);
    await player.tap('Main.Reward.List_3.3.Button_List_3');
    expect(player.asked('C2S_ReceiveCycleTaskActiveReward')).toEqual({ task_type: 1 });
    await player.tap('Main.Reward.List_3.3.Button_List_3');
    expect([player.panel, player.texts()]).toEqual(['ContainDialog', expect.arrayContaining(['Gems'])]);
    await player.wait(700);
    await player.tap('BackButton');
    await player.tap('Main.ReturnBtn');
    expect(plain(player.texts('Main'))).toEqual(expect.arrayContaining(['This week', 'Daily tasks', '0/40']));
    await player.change(({ role: { week } }) => void Object.assign(week, { points: 4 }));
    player.servers.game.say('S2C_PushCycleWeekTaskInfo', { active_info: { id: 117, value: 4 } });
    await player.wait(0);
    await player.tap('Main.Reward.List_3.0.Button_List_3');
    expect(player.asked('C2S_ReceiveCycleTaskActiveReward')).toEqual({ task_type: 3 });
  });

  test('by sight, the grey button of an open task tells what to do', async () => {
    const player = await Player.sighted({ level: 8 });
    await come(player, [task(105, 0, 12, 30)]);
    await player.tap('Main.List_1.0.Button_List_1');
    expect(player.toasts()).toEqual(['Research and skill games use energy']);
  });

  test('a task shows its rewards without the points, the largest last, and a locked one says when it opens', async () => {
    const player = await Player.sighted({ level: 6 });
    await come(player, [task(105, 1, 30, 30), task(108)]);
    expect([0, 1].map((row) => plain(player.texts(`Main.List_1.${row}`)))).toEqual([
      ['Use energy', '30/30', '×3', '×10', 'Collect'],
      ['Send out ships', 'Reach player level 7'],
    ]);
    await player.tap('Main.List_1.0.List_2.0.Button_List_2');
    expect(player.panel).toBe('Dialog');
  });

  test('touch exploration finds the button for one more task, which costs gems', async () => {
    const chests = { activeNeedCount: [2], activeRewardDropId: [100139], hideShowType: [1], hideShowId: [116] };
    const price = { everyDayAddNum: 1, costType: [1], costId: [104], costCount: [5] };
    useTables({ CycleTaskEveryDayCfg: [{ id: 1, ...chests, ...price }] });
    const player = await Player.blind({ level: 8, gems: 4 });
    await come(player, [task(101)]);
    player.heard();
    await player.explore('Main.List_1.1.Add.AddBtn');
    expect(player.heard()).toMatch(/\nAdd a task,for 5 Gems$/);
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual(['Not enough: Gems,', []]);
    player.servers.game.act('pat', ({ give }) => void give([{ kind: 1, id: 104, count: 1 }]));
    await player.wait(10);
    // The server still goes by the real rows.
    expectConsole('"error_code":210');
    await player.doubleTap();
    expect(player.sent()).toEqual(['C2S_AddRandomCycleTask']);
    player.heard();
    player.servers.game.say('S2C_AddRandomCycleTask', { random_task_add_num: 1, task_info: task(102) });
    await player.wait(0);
    expect([player.heard(), player.node<List>('Main.List_1').array.length]).toEqual(['A new task has come', 2]);
  });
});
