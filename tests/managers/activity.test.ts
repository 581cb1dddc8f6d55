import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { serverVipWindow } from '../../src/rules/serverVip.ts';
import { startManagers, tell } from './startManagers.ts';

const recharge = (id: number, rechargeAmount: number) => ({ id, stage: id, rechargeAmount });
const activity = () => game.ActivityManager;

beforeEach(() =>
  startManagers({
    ActivityCfg: [
      { id: 1, activityType: 101, invokeId: [1, 2, 3, 4] },
      { id: 2, activityType: 101, invokeId: [3, 1] },
      { id: 3, activityType: 201, invokeId: [1] },
      { id: 4, activityType: 102, invokeId: [1, 2] },
    ],
    RechargeReward: [recharge(1, 6999), recharge(2, 9900), recharge(3, 600), recharge(4, 100)],
    ConsumptionReward: [
      { id: 1, stage: 1, consumeType: 1, consumeId: 104, consumeCount: 500 },
      { id: 2, stage: 2, consumeType: 1, consumeId: 104, consumeCount: 501 },
    ],
  }),
);

test('rewards for recharging list those to collect first, and collected ones last', () => {
  const TotalCharge = [
    { aid: 'spring', id: 1, value: 6900, flag: [3] },
    { aid: 'summer', id: 2, value: 500 },
    { aid: 'elsewhere', id: 3, value: 6900 },
  ];
  tell('S2C_Activity_Info', { TotalCharge });
  const tiers = () =>
    activity()
      .getChargeInfo4UI()
      .map(({ info }) => info.map(({ tId, type }) => [tId, type]));
  expect(tiers()).toEqual([
    [
      [1, 2],
      [4, 2],
      [2, 1],
      [3, 0],
    ],
    [
      [1, 1],
      [3, 0],
    ],
  ]);
  expect(activity().getChargeInfo4UI()[0]).toMatchObject({
    total: 69,
    info: [{ amountTpl: 69, amount: 69 }, {}, {}, {}],
  });
  expect(activity().checkReceiveReward4Charge()).toBe(true);
  tell('S2C_Activity_Detail', { TotalCharge: { id: 1, flag: [1, 3, 4] } });
  expect(activity().checkReceiveReward4Charge()).toBe(false);
});

test('rewards for spending count the currency without conversion', () => {
  tell('S2C_Activity_Info', { TotalCost: [{ id: 4, value: 500 }] });
  expect(activity().getCostInfo4UI()).toMatchObject([
    {
      total: 500,
      info: [
        { tId: 1, type: 2 },
        { tId: 2, type: 1 },
      ],
    },
  ]);
  expect(activity().checkReceiveReward4Cost()).toBe(true);
  activity().clearAll();
  expect(activity().checkReceiveReward4Cost()).toBe(false);
});

test('the seven-day sign-in keeps its count, and each extra reward once', () => {
  expect(activity().getSevenDaySignInInfo()).toBeNull();
  tell('S2C_RoleSignInSevenInfo', { signCount: 2, stime: 5, extraLog: [3] });
  tell('S2C_SignInSeven_Sign', { signCount: 3, stime: 9 });
  tell('S2C_SignInSeven_Extra', { id: 5 });
  tell('S2C_SignInSeven_Extra', { id: 3 });
  expect(activity().getSevenDaySignInInfo()).toEqual({ count: 3, lastTime: 9000, extraReward: [3, 5] });
});

test('a privilege card is listed to its last second, and only while its daily reward is uncollected', () => {
  const now = game.ServerTimeManager.serverTime / 1000;
  const privilege_list = [
    { privilege_id: 1, expired_time: now },
    { privilege_id: 2, expired_time: now - 1 },
    { privilege_id: 3, expired_time: now + 90, receive_reward: true },
  ];
  tell('S2C_RechargeRecord', { privilege_list });
  expect(activity().getPrivilegeReceiveList()).toEqual([{ id: 1, time: 0, reward: false }]);
  expect(activity().getPrivilegeReceiveList(false)).toHaveLength(2);
});

test('the first of several privileges of a kind counts, and that of the stall is a fraction', () => {
  const privilege_function_list = [
    { function_type: 4, function_value: 12 },
    { function_type: 9, function_value: 1 },
    { function_type: 9, function_value: 5 },
  ];
  tell('S2C_PrivilegeFunctionInfo', { privilege_function_list });
  expect([4, 9, 5].map((type) => activity().getPrivilegeFuncInfo(type))).toEqual([0.12, 1, 0]);
});

test.each([
  [30, 2, 0, 9],
  [30, 27, 20, 29],
  [30, 12, 8, 17],
  [30, undefined, 0, 9],
  [4, 3, 0, 3],
])(
  'of %i VIP levels of the server, with the first reward ready at %j, those from %i to %i are shown',
  (count, ready, first, last) => {
    const rows = Array.from({ length: count }, (_, i) => ({ id: i + 1, needExp: i === ready ? 5 : 6 }));
    const shown = serverVipWindow(rows as never, [], 5).map(({ id }) => id - 1);
    expect([shown[0], shown.at(-1), shown.length]).toEqual([first, last, last - first + 1]);
  },
);
