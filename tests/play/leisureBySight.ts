import type { BySight } from './bySight.ts';
import { isEnough, numberIn } from './words.ts';

// The player's leisure by sight: he collects presents, and goes among people.

type Sight = (town: BySight) => Promise<void>;

/** Goes where something waits, and follows the red dots there. */
const collect =
  (...ways: RegExp[]): Sight =>
  async ({ eye }) => {
    if (await eye.go(...ways)) await eye.followDots();
  };

export const album = collect(/^More$/, /^Album$/);
export const meal = collect(/^Activities$/);
export const stories = collect(/^Stories$/);

/** Says something to the town. */
export const chat: Sight = async ({ eye, player }) => {
  await eye.go();
  await eye.press('TopUI.Chat.OpenChatBtn');
  if (player.panel !== 'Chat' || !(await eye.use('Main.InputBox.InputBg.TextInput'))) return;
  player.devices.type('Good day to everybody');
  await eye.press('Main.InputBox.SendBtn');
};

/** The tasks of today and this week, and their chests. */
export const chores: Sight = async ({ eye, player }) => {
  if (!(await eye.go(/^Specials$/, /^Daily and weekly/))) return;
  for (const _ of ['day', 'week']) {
    // Finished tasks stand first.
    while (isEnough(eye.words('Main.List_1.0.Detail')) && (await eye.use('Main.List_1.0.Button_List_1')));
    const points = numberIn(eye.words('Main.Reward.Label').split(': ')[1] ?? '');
    for (const chest of [0, 1, 2, 3].map((place) => `Main.Reward.List_3.${place}`))
      if (numberIn(eye.words(`${chest}.Number`)) <= points && !player.node(`${chest}.Icon`).gray)
        await eye.press(`${chest}.Button_List_3`);
    await eye.press('Main.ReturnBtn');
  }
};

/** Draws with a token at each raffle, if there are any. */
export const draw: Sight = async ({ eye, player, tell }) => {
  for (const [raffle, tokens, button] of [
    [/^Lucky baskets$/, 'Currency.Image_1', 'Main.Draw.RightBtn'],
    [/^Festival draw$/, 'Main.Detail.Number_1', 'Main.Detail.OneBtn'],
  ] as const) {
    if (!(await eye.go(/^Specials$/, raffle)) || !numberIn(eye.words(tokens))) continue;
    await eye.press(button);
    await player.wait(13_000);
    tell(`draws: ${eye.words('Reward')}`);
  }
};

export const friends: Sight = async ({ eye }) => {
  await eye.go(/^Friends$/, /^Send all$/);
  await eye.follow(/^Collect all$/);
  await eye.follow(/^New friends$/, /^Add friend$/);
};

/** There is a pack for everybody each day. */
export const gifts: Sight = async ({ eye }) => {
  await eye.go(/^Specials$/, /^Gems and packs$/, /^Free$/);
};

export const mail: Sight = async ({ eye }) => {
  if (await eye.go(/^More$/, /^Mail$/)) await eye.use('MailMain.GetAll');
};

export const praise: Sight = async ({ eye }) => {
  await eye.go(/^More$/, /^Honours$/, /^Praise$/);
};

/** The day's present, and the extra ones, are framed when they can be taken. */
export const present: Sight = async ({ eye, player }) => {
  if (!(await eye.go(/^Specials$/, /^Seven-day/))) return;
  for (const part of ['Main', 'Extra'])
    for (const { name } of player.node(part).nodes)
      if (/^Item/.test(name) && player.node(`${part}.${name}.Select`).visible) await eye.press(`${part}.${name}`);
};

/** The player's own presents, and the next stage. */
export const profile: Sight = async ({ eye }) => {
  await eye.go();
  await eye.press('LeftUI.RoleBox.Bottom.OpenRoleBtn');
  await eye.followDots();
  await eye.go();
  await eye.press('LeftUI.RoleBox.Bottom.OpenRoleBtn');
  if (await eye.use('RoleInfo.OpenUpgradeBtn')) await eye.use('UpgradeDialog.UpgradeBtn');
};

/** Looks who leads the ranks. */
export const ranks: Sight = async ({ eye }) => {
  await eye.go(/^More$/, /^Ranks$/, /^Player Levels$/);
};
