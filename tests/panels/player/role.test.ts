import { describe, expect, test } from 'vitest';
import type { Turn } from '../../../server/turn/turn.ts';
import { game } from '../../../src/core/game.ts';
import { COINS } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { leaveHelp, visit } from '../../harness/visit.ts';

const GOLDEN_LADLE = 402;
const LENT_FRAME = 404;
const NIGHT_COOK = 103;

const lines = (player: Player) => player.heard().split('\n');
const plain = (texts: string[]) => texts.map((text) => text.replace(/<.*?>/g, ''));

// ---- the profile ----

test('by sight, the player sees their progress in the level, the parts of the score and the crafts', async () => {
  const player = await Player.sighted({ level: 5 });
  await player.change(({ role }) => {
    role.info.experience = 800;
    role.info.contribute = 30;
  });
  await visit(player, 'Role');
  expect(player.texts('RoleInfo.Bottom.Level')).toEqual([
    '5',
    'Newcomer',
    'Experience',
    '90/420',
    'Contribution',
    '30/80',
  ]);
  await player.tap('RoleInfo.OpenScoreBtn');
  expect(player.texts('ScoreDialog')).toEqual([
    ...['520', 'Staff', '360', 'Stories', '0', 'Crafts', '0', 'Buildings', '160'],
    'Total score: 520',
  ]);
  await player.tap('ScoreDialog.CloseButton');
  expect([player.panel, player.node('ScoreDialog').visible]).toEqual(['Role', false]);
  await player.tap('List_1.1.Button_List_1');
  expect(plain(player.texts('Career.List_2'))).toEqual([
    ...['Sugar', 'Sugar Stirrer, level 1'],
    ...['Dough', 'Not learnt yet'],
  ]);
  await player.tap('Career.List_2.0.Button_List_2');
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['School', [101]]);
});

test('by ear, the player goes through the profile and the crafts, and going back returns to the same entry', async () => {
  const player = await Player.blind({ level: 5 });
  await visit(player, 'Role');
  expect(lines(player).at(-1)).toBe('Player，new');
  await player.doubleTap();
  for (let i = 0; i < 6; i++) await player.swipe('right');
  expect(lines(player)).toEqual([
    `Ann,Total score 520,Your number: ${game.RoleManager.getRoleId()},Stage: Newcomer`,
    expect.stringMatching(
      /^Breakthrough,level 5,420 experience to the next level,top level of this stage: 10,.*,contribution 0, 80 still missing$/,
    ),
    'Outfits',
    'Level gifts，new',
    'Total score 520,double tap for the parts',
    'Change Name',
    'How to play',
  ]);
  await player.swipe('left');
  await player.doubleTap();
  expect(player.panel).toBe('Input');
  await player.swipe('up');
  expect(lines(player).at(-1)).toBe('Change Name');
  await player.explore('List_1.1.Button_List_1');
  await player.doubleTap();
  expect(lines(player).at(-1)).toMatch(/^Sugar,level 1,Sugar Stirrer,double tap to go to school,Swipe left or right/);
  await player.swipe('right');
  await player.doubleTap();
  expect(lines(player)).toEqual(['Dough,not learnt yet', 'Dough,not learnt yet']);
});

// ---- the next stage ----

describe('a breakthrough', () => {
  const ready = ({ role }: Turn) => {
    Object.assign(role.info, { contribute: 950, experience: 200_000 });
  };

  test.each([
    ['with one craft, the second can be chosen', false],
    ['with two crafts nothing follows', true],
  ])('to the fourth stage: %s', async (_, hasBoth) => {
    const player = await Player.blind({ level: 30 });
    await player.change((turn) => {
      ready(turn);
      const [first] = turn.role.careers;
      if (hasBoth && first) turn.role.careers.push({ ...first, profession: 102, sort: 2 });
    });
    await visit(player, 'Role');
    player.heard();
    await player.doubleTap();
    await player.swipe('right');
    await player.doubleTap();
    expect(lines(player).at(-1)).toMatch(/^Ready for stage 4: Host of the Street, double tap/);
    await player.doubleTap();
    expect([player.panel, game.RoleManager.getLevel()]).toEqual(['LevelBreak', 40]);
    player.sent();
    await player.wait(2500);
    expect(player.sent()).toEqual([]);
    await player.wait(600);
    expect([player.sent(), player.panel]).toEqual(
      hasBoth ? [[], 'Role'] : [['C2S_GetProfessionStats'], 'SelectCareer'],
    );
  });

  test('offers the second craft even on a slow phone with a fast connection', async () => {
    const player = await Player.sighted({ level: 30 });
    await player.change(ready);
    await visit(player, 'Role');
    await player.tap('RoleInfo.OpenUpgradeBtn');
    player.servers.line.delay = 2;
    player.time.pace = 6;
    await player.tap('UpgradeDialog.UpgradeBtn');
    player.time.pace = 1;
    await player.wait(5000);
    expect(player.panel).toBe('SelectCareer');
  });

  test('does not bring back a player who has left the panel meanwhile', async () => {
    const player = await Player.sighted({ level: 30 });
    await player.change(ready);
    await visit(player, 'Role');
    await player.tap('RoleInfo.OpenUpgradeBtn');
    expect(player.texts('UpgradeDialog')).toEqual(
      expect.arrayContaining(['Shopkeeper', '30', 'Host of the Street', '40']),
    );
    await player.tap('UpgradeDialog.UpgradeBtn');
    game.PanelManager.closeAllPanel();
    player.sent();
    await player.wait(5000);
    expect([player.sent(), player.panel]).toEqual([[], 'MainUI']);
  });

  test('has a button and conditions that touch exploration finds', async () => {
    const player = await Player.blind({ level: 5 });
    await visit(player, 'Role');
    await player.explore('RoleInfo.OpenUpgradeButton');
    await player.doubleTap();
    await player.explore('UpgradeDialog.Access1Button', 'UpgradeDialog.UpgradeBtn');
    expect(lines(player).slice(-2)).toEqual(['Breakthrough Requirements', 'Breakthrough']);
  });

  test('is refused before its time, and the conditions say why', async () => {
    const player = await Player.blind({ level: 5 });
    await visit(player, 'Role');
    await player.doubleTap();
    await player.swipe('right');
    await player.doubleTap();
    expect(lines(player).at(-1)).toMatch(/^Next stage: Street Seller,top level there: 20,conditions still missing: 2,/);
    await player.doubleTap();
    const refusal = "You can't break through yet. Orders bring experience and contribution";
    expect([player.heard(), player.toasts(), player.sent()]).toEqual([refusal, [refusal], []]);
    await player.swipe('right');
    await player.doubleTap();
    await player.swipe('right');
    expect(lines(player).slice(1)).toEqual([
      'Player level 5, 10 needed,not yet reached',
      'Contribution 0, 80 needed,not yet reached',
    ]);
  });

  test('is not possible after the last stage', async () => {
    const player = await Player.sighted({ level: 95 });
    await visit(player, 'Role');
    expect(player.texts('RoleInfo.Bottom.Level').at(-1)).toBe('-/-');
    // It isn't grey, but doesn't call for a tap either.
    await player.wait(1200);
    const { gray, scale } = player.node('RoleInfo.OpenUpgradeBtn');
    expect([gray, scale.x]).toEqual([false, 1]);
    await player.tap('RoleInfo.OpenUpgradeBtn');
    expect([player.toasts(), player.node('UpgradeDialog').visible]).toEqual([
      ['You have reached the highest stage'],
      false,
    ]);
  });

  test('by ear is not offered after the last stage, nor is another level after the last one', async () => {
    const player = await Player.blind({ level: 100 });
    await visit(player, 'Role');
    await player.doubleTap();
    await player.swipe('right');
    expect(lines(player).at(-1)).toBe(
      'Breakthrough,level 100,top level of this stage: 100,You have reached the highest stage,contribution 0',
    );
  });
});

// ---- the gifts of the levels ----

test('by ear, collected level gifts come last in the list, and collecting one moves the focus to the next', async () => {
  const player = await Player.blind({ level: 17 });
  await player.change(({ role }) => void role.extra.level_reward_record.push(5));
  player.servers.game.say('S2C_RoleExtraInfo', { level_reward_record: [5] });
  await visit(player, 'Role');
  await player.doubleTap();
  for (let i = 0; i < 3; i++) await player.swipe('right');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^Level 10,ready,20 Gems,2 Invitations,20 Training Medals,double tap to collect,Swipe/,
  );
  for (let i = 0; i < 12; i++) await player.swipe('right');
  const levels = lines(player).map((line) => Number(/^Level (\d+)/.exec(line)?.[1]));
  expect(levels).toEqual([15, 20, 25, 30, 35, 40, 45, 50, 55, 60, 5, 5]);
  for (let i = 0; i < 11; i++) await player.swipe('left');
  await player.doubleTap();
  expect([player.asked('C2S_ReceiveLevelReward'), player.panel]).toEqual([{ level: 10 }, 'RewardDialog']);
  await player.doubleTap();
  expect(lines(player).at(-1)).toMatch(/^Level 15,ready/);
  await player.swipe('right');
  player.sent();
  player.heard();
  await player.doubleTap();
  expect([player.sent(), player.played().at(-1)]).toEqual([[], 'refuse']);
  expect(player.heard()).toMatch(/^Level 20,/);
});

test('by sight, the level gifts open at the first one that can be collected', async () => {
  const player = await Player.sighted({ level: 17 });
  player.servers.game.say('S2C_RoleExtraInfo', { level_reward_record: [5] });
  await visit(player, 'Role');
  await player.tap('RoleInfo.LevelRewardBtn');
  expect(player.texts('LevelReward.Bg_2.List_4.1')).toEqual(expect.arrayContaining(['Level 10', '20']));
  expect(player.node('LevelReward.Bg_2.List_4.1.Reward').scale.x).toBe(1.2);
  await player.tap('LevelReward.Bg_2.List_4.3.Button_List_4');
  expect([player.toasts(), player.sent()]).toEqual([['Reach player level 20'], []]);
});

// ---- looks ----

/** Opens the looks of one kind, such as frames. */
async function openLooks(player: Player, kind: number): Promise<void> {
  await visit(player, 'Role');
  await player.tap('RoleInfo.DecorationBtn');
  await leaveHelp(player);
  await player.tap(`Decoration.List_5.${kind}.Button_List_5`);
}

// By ear.

async function toProfile(player: Player): Promise<void> {
  await visit(player, 'Role');
  await player.doubleTap();
  await player.swipe('right');
}

async function toLooks(player: Player, kind: number): Promise<void> {
  await visit(player, 'Role');
  await player.explore('RoleInfo.DecorationBtn');
  await player.doubleTap();
  await leaveHelp(player);
  await player.explore(`Decoration.List_5.${kind}.Button_List_5`);
  await player.doubleTap();
}

describe('looks', () => {
  test('open only when the player asks for them', async () => {
    const player = await Player.sighted();
    await visit(player, 'Role');
    // As after a reconnection.
    player.servers.game.say('S2C_RoleDecorationInfo', {});
    await player.wait(10);
    expect(player.node('Decoration').visible).toBe(false);
  });

  test('an expensive frame is not bought before the player has had time to read its price', async () => {
    const player = await Player.sighted({ coins: 900_000 });
    await openLooks(player, 2);
    await player.tap('Decoration.Frame.Bg_2.List_10.1.Button_List_10');
    await player.tap('Decoration.Frame.WearBtn_Frame');
    expect([player.toasts(), player.asked('C2S_BuyRoleHeadFrame')]).toEqual([
      ['Check the price first, then tap again'],
      undefined,
    ]);
    await player.learnPrice();
    await player.tap('Decoration.Frame.WearBtn_Frame');
    expect(player.asked('C2S_BuyRoleHeadFrame')).toEqual({ head_frame_id: GOLDEN_LADLE });
  });

  test('the first tap on a frame shows its price, the button buys it and then puts it on', async () => {
    const player = await Player.sighted({ coins: 799_999 });
    await openLooks(player, 2);
    player.sent();
    const frame = 'Decoration.Frame.Bg_2.List_10.1.Button_List_10';
    await player.tap(frame);
    expect([player.sent(), player.toasts(), player.texts('Decoration.Frame')]).toEqual([
      [],
      [],
      expect.arrayContaining(['Golden Ladle', 'Buy']),
    ]);
    await player.tap('Decoration.Frame.WearBtn_Frame');
    expect([player.sent(), player.toasts()]).toEqual([[], ['Not enough: Coins']]);
    await player.change(({ give }) => void give([{ kind: 1, id: COINS, count: 1 }]));
    await player.learnPrice();
    await player.tap('Decoration.Frame.WearBtn_Frame');
    expect(player.asked('C2S_BuyRoleHeadFrame')).toEqual({ head_frame_id: GOLDEN_LADLE });
    expect(player.texts('Decoration.Frame')).toEqual(
      expect.arrayContaining(['Golden Ladle', 'Yours: for good', 'Wear']),
    );
    await player.tap('Decoration.Frame.WearBtn_Frame');
    expect([game.RoleManager.getFrameId(), player.texts('Decoration.Frame')]).toEqual([
      GOLDEN_LADLE,
      expect.arrayContaining(['In use']),
    ]);
  });

  test('by ear, a new frame is called new until the focus moves on', async () => {
    const player = await Player.blind();
    await visit(player, 'Role');
    const frames = 'Decoration.List_5.2.Button_List_5';
    game.RedPointManager.addRedPointInfo('frame', GOLDEN_LADLE);
    await player.explore('RoleInfo.DecorationBtn');
    expect(lines(player).at(-1)).toBe('Outfits，new');
    await player.doubleTap();
    await leaveHelp(player);
    await player.explore(frames);
    expect(lines(player).at(-1)).toMatch(/，new$/);
    await player.doubleTap();
    await player.swipe('right');
    expect(lines(player).at(-1)).toMatch(/^Style,Golden Ladle.*，new$/);
    await player.swipe('up');
    expect(lines(player).at(-1)).not.toMatch(/，new$/);
  });

  test('by ear, the focus stays on what was bought', async () => {
    const player = await Player.blind({ coins: 800_000 });
    await visit(player, 'Role');
    await player.doubleTap();
    await player.swipe('right');
    await player.swipe('right');
    await player.doubleTap();
    await leaveHelp(player);
    expect(lines(player).at(-1)).toBe('Outfits');
    await player.swipe('right');
    await player.swipe('right');
    await player.doubleTap();
    await player.swipe('right');
    expect(lines(player).slice(-2)).toEqual([
      expect.stringMatching(/^Style,Plain Frame,in use,Yours: for good,Swipe/),
      'Style,Golden Ladle,locked,double tap to buy for 800000 Coins',
    ]);
    await player.learnPrice();
    await player.doubleTap();
    await player.doubleTap();
    await player.doubleTap();
    expect(lines(player)).toEqual(['Bought, double tap to wear', 'Done', 'Already in use']);
    expect(game.RoleManager.getFrameId()).toBe(GOLDEN_LADLE);
  });

  test('by ear, the focus stays on a look that is being bought as the connection is lost', async () => {
    const player = await Player.blind({ coins: 800_000 });
    await toLooks(player, 2);
    await player.swipe('right');
    player.servers.game.hold('S2C_BuyRoleHeadFrame');
    await player.learnPrice();
    await player.doubleTap();
    player.servers.game.close();
    await player.wait(9000);
    expect(lines(player).at(-1)).toMatch(/^Style,Golden Ladle,yours, double tap to wear/);
  });

  test('by ear, the help leads back to its own entry, even after the player has chosen a look', async () => {
    const player = await Player.blind();
    await visit(player, 'Role');
    await player.explore('RoleInfo.DecorationBtn');
    await player.doubleTap();
    await leaveHelp(player);
    for (const _ of ['Outfits', 'Miss']) await player.doubleTap();
    await player.swipe('up');
    await player.swipe('left');
    await player.doubleTap();
    expect(player.panel).toBe('GamePlay');
    await player.swipe('up');
    expect(lines(player).at(-1)).toBe('How to play');
  });

  test('by ear, the focus stays on the same outfit at midnight', async () => {
    const player = await Player.blind();
    await visit(player, 'Role');
    await player.explore('RoleInfo.DecorationBtn');
    await player.doubleTap();
    await leaveHelp(player);
    await player.doubleTap();
    await player.swipe('right');
    const outfit = lines(player).at(-1);
    game.PanelManager.curCtrl?.renew();
    // The server has not replied yet.
    expect(player.node('Decoration').visible).toBe(true);
    await player.wait(500);
    expect(player.heard()).toBe('');
    await player.swipe('right');
    await player.swipe('left');
    expect(lines(player).at(-1)).toBe(outfit);
    // A late reply doesn't bring the player back to them.
    player.servers.line.delay = 1500;
    game.PanelManager.curCtrl?.renew();
    for (let i = 0; i < 2; i++) await player.swipe('up');
    await player.wait(3000);
    expect([lines(player).at(-1), player.node('Decoration').visible]).toEqual(['Outfits', false]);
  });

  test('a frame lent by a privilege can be worn until the privilege ends', async () => {
    const player = await Player.sighted();
    await player.change(({ role, now }) => {
      role.privileges = [{ function_type: 6, function_value: LENT_FRAME, expired_time: now + 60 }];
    });
    await openLooks(player, 2);
    const frame = 'Decoration.Frame.Bg_2.List_10.1.Button_List_10';
    await player.tap(frame);
    expect([game.RoleManager.getFrameId(), player.texts('Decoration.Frame')]).toEqual([
      LENT_FRAME,
      expect.arrayContaining([expect.stringMatching(/^Yours: \d{4}-\d\d-\d\d \d\d:\d\d$/)]),
    ]);
    await player.tap('Decoration.Frame.Bg_2.List_10.0.Button_List_10');
    await player.wait(61_000);
    await player.tap('Decoration.List_5.2.Button_List_5');
    await player.tap('Decoration.Frame.Bg_2.List_10.3.Button_List_10');
    expect(player.toasts()).toEqual(['This is still locked']);
    expect(player.texts('Decoration.Frame')).toEqual(
      expect.arrayContaining(['Lent by a privilege card', 'Still locked']),
    );
  });

  test('a new skin changes the picture and the figure in town', async () => {
    const player = await Player.sighted({ gems: 680 });
    await openLooks(player, 0);
    const skin = () => game.CharacterManager.getCharacter('Player_Main')?.spine?.source;
    const before = skin();
    await player.tap('Decoration.Skin.Bg_3.List_6.2.Button_List_6');
    await player.learnPrice();
    await player.tap('Decoration.Skin.WearBtn_Skin');
    expect(player.asked('C2S_BuyRoleSkinImage')).toEqual({ skin_image_id: NIGHT_COOK });
    await player.tap('Decoration.Skin.WearBtn_Skin');
    expect(game.RoleManager.getImageId()).toBe(NIGHT_COOK);
    expect(skin()).not.toBe(before);
    expect(game.RoleManager.hasHead(240)).toBe(true);
  });

  test.each([
    ['looks at something else', 'Decoration.List_5.1.Button_List_5', ['Miss', 'In use']],
    ['has gone', 'BackButton', undefined],
  ])('a skin that the server confirms after the player %s still shows in town', async (_, place, texts) => {
    const player = await Player.sighted();
    await player.change(({ role }) => void role.looks.image_id_list.push(101));
    await openLooks(player, 0);
    const skin = () => game.CharacterManager.getCharacter('Player_Main')?.spine?.source;
    const before = skin();
    const answer = player.servers.game.hold('S2C_ChangeImage');
    await player.tap('Decoration.Skin.Bg_3.List_6.0.Button_List_6');
    if (!texts) await player.tap('Decoration.CloseButton');
    await player.tap(place);
    answer();
    await player.wait(100);
    expect(skin()).not.toBe(before);
    if (texts) expect(player.texts('Decoration.Head')).toEqual(expect.arrayContaining(texts));
  });

  test('by ear, a late reply to buying a look is announced without moving the focus', async () => {
    const player = await Player.blind({ coins: 50_000 });
    await toLooks(player, 0);
    await player.swipe('right');
    await player.learnPrice();
    player.servers.line.delay = 1000;
    await player.doubleTap();
    await player.swipe('right');
    await player.wait(9000);
    expect(lines(player).slice(-2)).toEqual([expect.stringMatching(/^Outfit,Night Cook/), 'You bought it.']);
    await player.swipe('right');
    expect(lines(player).at(-1)).toMatch(/^Outfit,Lantern Girl/);
  });

  test.each([
    ['the profile', 'Outfits', toProfile],
    ['the frames', 'Golden Ladle', (player: Player) => toLooks(player, 2)],
  ])('by ear, nothing is said when a lent frame ends while the player is at %s', async (_, next, go) => {
    const player = await Player.blind();
    await go(player);
    player.heard();
    player.servers.game.say('S2C_ChangeHeadFrame', { head_frame_id: 401 });
    await player.wait(1000);
    expect(player.heard()).toBe('');
    await player.swipe('right');
    expect(player.heard()).toContain(next);
  });
});
