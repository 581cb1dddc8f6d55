import { expect, test } from 'vitest';
import { post } from '../../../server/features/mails.ts';
import { game } from '../../../src/core/game.ts';
import { type ScrollPanel, stage } from '../../../src/engine/index.ts';
import { item } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';

const WELCOME = 60001;
const THANKS = 61001;
const WORDS_ONLY = 60000;

/** Opens the mail of a player who has only these letters, the oldest first. */
async function openMails(player: Player, ...letters: Parameters<typeof post>[2][]): Promise<void> {
  player.servers.game.act('pat', ({ role, now }) => {
    role.mails = [];
    letters.forEach((letter, i) => {
      post(role, now - letters.length + i, letter);
    });
  });
  game.SenderService.C2S_GetMailList();
  await player.wait(0);
  await player.openOver('Mail');
  player.played();
  player.sent();
}

const listed = (player: Player) =>
  game.MailManager.getMails().map((_, i) => player.texts(`MailMain.MailList.List_1.${i}`)[0]);

test('by ear, the player reads a letter, collects its presents and deletes it', async () => {
  const player = await Player.blind();
  await openMails(player, THANKS, WELCOME);
  expect(player.heard()).toContain('Mail: 2, with presents: 2');
  await player.doubleTap();
  expect(player.heard()).toMatch(/,Unread,(29|30) days left，Presents inside$/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/,swipe right for your presents$/);
  await player.swipe('right');
  expect(player.heard()).toMatch(/Double tap to collect all$/);
  await player.doubleTap();
  expect([player.sent(), player.panel]).toEqual([['C2S_ReadMail', 'C2S_MailReceiveReward'], 'RewardDialog']);
  player.heard();
  await player.doubleTap();
  // The next letter has taken its place.
  expect(player.heard()).toMatch(/,Unread,(29|30) days left，Presents inside$/);
  await player.swipe('left');
  expect(player.heard()).toMatch(/Presents collected,[23] days left/);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_ReadMail', 'C2S_MailRemove']);
  expect(game.MailManager.getMails()).toHaveLength(1);
});

test.each(['blind', 'sighted'] as const)(
  'a letter emptied just as the connection is lost is still open, and empty, %s',
  async (sense) => {
    const player = await Player[sense]();
    await openMails(player, WELCOME);
    if (sense === 'blind') {
      await player.doubleTap();
      await player.doubleTap();
      await player.swipe('right');
    } else await player.tap('MailMain.MailList.List_1.0.Button_List_1');
    for (const name of ['S2C_MailRewardReceive', 'S2C_PushReward'] as const) player.servers.game.hold(name);
    await (sense === 'blind' ? player.doubleTap() : player.tap('MailInfo.HandleMail'));
    player.servers.game.close();
    await player.wait(9000);
    // The presents have been announced.
    game.PanelManager.closePanelAndOpenParent('RewardDialog');
    expect(player.texts('MailInfo')).toContain('Delete');
    if (sense === 'blind') expect(player.heard()).toMatch(/Delete Mail$/);
  },
);

test('by ear, a late reply to deleting a letter leaves the next one open', async () => {
  const player = await Player.blind();
  await openMails(player, WELCOME, THANKS, WORDS_ONLY);
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  await player.swipe('right');
  player.servers.line.delay = 2000;
  await player.doubleTap();
  await player.swipe('up');
  await player.swipe('right');
  await player.doubleTap();
  const open = player.texts('MailInfo');
  await player.wait(5000);
  expect([game.MailManager.getMails().length, player.texts('MailInfo')]).toEqual([2, open]);
  player.heard();
  for (const way of ['up', 'left'] as const) await player.swipe(way);
  expect(player.heard()).toMatch(/^Daily Level Board,.*\nWelcome!,/);
});

test.each([
  [80, /^You received/],
  [500, /^Your presents are coming\nYou received/],
])('by ear, "Your presents are coming" is said only if they take a while: twice %i ms', async (delay, words) => {
  const player = await Player.blind();
  await openMails(player, THANKS, WELCOME);
  await player.swipe('left');
  expect(player.heard()).toMatch(/Collect all$/);
  player.servers.line.delay = delay;
  await player.doubleTap();
  await player.wait(1500);
  expect(player.heard()).toMatch(words);
  await player.doubleTap();
  // What is said names what a double tap would do next.
  expect(player.heard()).toBe('Mail: 2, with presents: 0,Collect all');
});

test('by ear, going back from a letter returns to it, even if another one has come', async () => {
  const player = await Player.blind();
  await openMails(player, WELCOME, THANKS, WORDS_ONLY);
  await player.doubleTap();
  player.heard();
  await player.swipe('right');
  const [title] = player.heard().split(',');
  await player.change(({ role, now }) => post(role, now, WELCOME));
  await player.doubleTap();
  player.heard();
  await player.swipe('up');
  expect(player.heard().split(',')[0]).toBe(title);
});

test('touch exploration finds the button from a letter back to the list', async () => {
  const player = await Player.blind();
  await openMails(player, WELCOME);
  await player.doubleTap();
  await player.doubleTap();
  await player.explore('MailInfo.CloseInfo');
  expect(player.heard()).toMatch(/\nBack$/);
  await player.doubleTap();
  expect([player.panel, player.node('MailInfo').visible, player.heard()]).toEqual([
    'Mail',
    false,
    expect.stringMatching(/^Welcome!,Unread|^Welcome!,Presents inside/),
  ]);
});

test('by ear, a double tap on the back button works, even if the list was drawn again meanwhile', async () => {
  const player = await Player.blind();
  await openMails(player, WELCOME);
  await player.explore(stage.find('root.Scene2D.Other.A11yBox.A11y_BackButton'));
  game.PanelManager.curCtrl?.renew();
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
});

test('by sight, one tap collects all presents, and another one deletes the read letters', async () => {
  const player = await Player.sighted();
  await openMails(player, WORDS_ONLY, THANKS, WELCOME);
  const before = listed(player);
  await player.tap('MailMain.GetAll');
  await player.tap('MailMain.GetAll');
  expect(player.sent()).toEqual(['C2S_MailReceiveReward']);
  expect(listed(player)).toEqual([before[2], before[0], before[1]]);
  await player.tap('MailMain.Delete');
  await player.tap('TextBox.Confirm');
  await player.wait(100);
  expect(listed(player)).toEqual([before[2]]);
  await player.tap('MailMain.Delete');
  expect(player.toasts()).toContain('There is no read mail to delete');
});

test('the page of a letter is as high as its text, up to a limit', async () => {
  const player = await Player.sighted();
  await openMails(player, WORDS_ONLY, WELCOME);
  const heights = [];
  for (const lines of [1, 4, 40]) {
    Object.assign(game.MailManager.getMails()[0] ?? {}, { table: undefined, content: 'Eat well!\n'.repeat(lines) });
    await player.tap('MailMain.MailList.List_1.0.Button_List_1');
    const [page, presents] = [player.node('MailInfo.TextPanel'), player.node('MailInfo.ItemList')];
    expect(page.y + page.height).toBeLessThan(presents.y);
    heights.push(player.node('MailInfo').height);
    await player.tap('MailInfo.CloseInfo');
  }
  expect(heights).toEqual([expect.any(Number), expect.any(Number), 856]);
  expect(heights[0]).toBeLessThan(heights[1] ?? 0);
});

test('presents are shown in stacks, and an empty mailbox says that it is empty', async () => {
  const player = await Player.sighted();
  await openMails(player);
  expect(player.texts('MailMain.MailList')).toEqual(['No mail right now. Postmaster Yee is on the lookout.']);
  const row = game.JsonTool.getExcelData('ItemCfg', 101001);
  Object.assign(row as object, { maxCount: 10 });
  player.servers.game.act('pat', ({ role, now }) => post(role, now, WELCOME, item(101001, 25)));
  game.SenderService.C2S_GetMailList();
  await player.wait(0);
  game.PanelManager.closePanelAndOpenParent('Mail');
  await player.openOver('Mail');
  await player.tap('MailMain.MailList.List_1.0.Button_List_1');
  await player.wait(100);
  expect(player.texts('MailInfo.ItemList.List_2')).toEqual(['10', '10', '5']);
  await player.tap('MailInfo.ItemList.List_2.0.Button_List_2');
  await player.tap('GainBox.CloseGainButton');
  expect(player.node('MailInfo').visible).toBe(true);
  Reflect.deleteProperty(row as object, 'maxCount');
});

test('by sight, a new letter puts a red dot on the main screen at once', async () => {
  const player = await Player.sighted();
  player.servers.game.act('pat', ({ role }) => {
    role.mails = [];
  });
  game.SenderService.C2S_GetMailList();
  await player.wait(0);
  await player.tap('BottomUI.Bg.List_1.4.Button_List_1');
  const isNew = () => !!player.node('BottomUI.ButtonBox.List_2.0.Image').child('RedPoint')?.visible;
  expect(isNew()).toBe(false);
  await player.change(({ role, now }) => post(role, now, WELCOME));
  expect(isNew()).toBe(true);
});

test('by sight, a new letter appears in the open list at once', async () => {
  const player = await Player.sighted();
  await openMails(player, THANKS);
  await player.change(({ role, now }) => post(role, now, WELCOME));
  expect(player.texts('MailMain.Count')).toEqual(['Unread: 2 of 2']);
});

test('a letter that arrives does not scroll the open one back to its beginning', async () => {
  const player = await Player.sighted();
  await openMails(player, WORDS_ONLY);
  await player.change(({ role: { mails } }) => {
    Object.assign(mails[0] ?? {}, { mail_cfg_id: 0, content: 'Eat well!\n'.repeat(60) });
  });
  game.SenderService.C2S_GetMailList();
  await player.wait(1000);
  await player.tap('MailMain.MailList.List_1.0.Button_List_1');
  const page = player.node<ScrollPanel>('MailInfo.TextPanel');
  page.scrollTo(0, 100);
  await player.change(({ role, now }) => post(role, now, WELCOME));
  expect([player.texts('MailMain.Count'), page.scrollY]).toEqual([['Unread: 1 of 2'], 100]);
});
