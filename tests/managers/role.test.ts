import { beforeEach, describe, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import { ControlConfig, PanelConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { stage } from '../../src/engine/index.ts';
import type { Services } from '../core/services.ts';
import { standIn } from '../core/services.ts';
import { notices, startManagers, tell } from './startManagers.ts';

const level = (id: number, FunctionOpenId: number[] = [], limitlotteryId: number[] = []) => ({
  id,
  needExp: id * 100,
  FunctionOpenId,
  limitlotteryId,
});

let services: Services;
const now = () => game.ServerTimeManager.serverTime / 1000;
const role = () => game.RoleManager;
const requests = vi.fn();

beforeEach(async () => {
  services = await startManagers({
    RoleLevelCfg: [level(0), level(4), level(5, [3]), level(6, [2], [9]), level(7, [], [9, 8]), level(8)],
    FunctionOpen: [{ id: 56, functionType: [1], functionParam: [7] }],
    RoleDecoration: [
      { id: 101, gender: 1, headImageId: 201 },
      { id: 102, gender: 2, headImageId: 202 },
    ],
    RoleHead: [{ id: 201 }, { id: 202 }],
    RoleHeadFrame: [{ id: 301 }, { id: 302 }],
    RoleChatBubble: [{ id: 401 }],
    MainTaskCfg: [{ id: 1000002 }, { id: 1000003 }],
  });
  requests.mockReset();
  standIn('SenderService', { C2S_GetContinuousTopUp: requests });
});

describe('a new level', () => {
  let sounds: unknown[];
  const front = () => [game.PanelManager.curCtrl?.name, game.PanelManager.curCtrl?.openArgs];

  async function open(...opening: Parameters<typeof game.PanelManager.openPanel>): Promise<void> {
    game.PanelManager.openPanel(...opening);
    await services.time.advance(0);
  }

  beforeEach(async () => {
    for (const key of ['MainUI', 'Shop', 'RewardDialog', 'FunctionOpen'] satisfies PanelKey[]) {
      ControlConfig[key] = PanelControl;
      services.files[PanelConfig[key]] = new TextEncoder().encode('{"type":"Node"}');
    }
    await open('Shop', ['sweets']);
    tell('S2C_RoleInfoResponse', { level: 4, guideId: 1 });
    sounds = vi.spyOn(game.SoundManager, 'playEffectById').mock.calls;
  });

  test('is announced only for the last of several, and leads back to the panel as it was', async () => {
    tell('S2C_UpdateRoleExp', { level: 6, experience: 510 });
    expect([role().getLevel(), role().getExp(), role().getMaxExp()]).toEqual([6, 510, 600]);
    await services.time.advance(199);
    expect([sounds, front()]).toEqual([[[10079]], ['Shop', ['sweets']]]);
    await services.time.advance(1);
    expect(front()).toEqual(['FunctionOpen', [1, 6]]);
    game.PanelManager.closePanelAndOpenParent('FunctionOpen');
    expect(front()).toEqual(['Shop', ['sweets']]);
    await services.time.advance(1000);
    expect(front()[0]).toBe('Shop');
  });

  test('is announced over the reward that came with it', async () => {
    tell('S2C_UpdateRoleExp', { level: 5 });
    await open('RewardDialog', ['coins'], 'Shop', undefined, true);
    await services.time.advance(200);
    expect(front()).toEqual(['FunctionOpen', [1, 5]]);
    game.PanelManager.closePanelAndOpenParent('FunctionOpen');
    expect(front()).toEqual(['RewardDialog', ['coins']]);
  });

  test('is announced between two panels, and leads back to the last one', async () => {
    tell('S2C_UpdateRoleExp', { level: 5 });
    game.PanelManager.closePanel('Shop');
    await services.time.advance(200);
    game.PanelManager.closePanelAndOpenParent('FunctionOpen');
    expect(front()).toEqual(['Shop', ['sweets']]);
  });

  test('without a new feature announces its lottery at once, and requests the packs that it opens', async () => {
    tell('S2C_UpdateRoleExp', { level: 7 });
    await services.time.advance(0);
    expect([front(), requests.mock.calls.length]).toEqual([['FunctionOpen', [2, 7, 9]], 1]);
    tell('S2C_GetContinuousTopUp', {});
    tell('S2C_UpdateRoleExp', { level: 8 });
    expect(requests).toHaveBeenCalledTimes(1);
  });

  test('is not announced while only the experience grows', () => {
    tell('S2C_UpdateRoleExp', { level: 4, experience: 390 });
    expect(sounds).toEqual([]);
  });
});

describe('what the player wears', () => {
  const head = (head_image_id: number, expired_time: number) => ({ head_image_id, expired_time });
  const heads = () => role().getHeadIdList();

  test('a package change adds, renews or removes some looks, and keeps the others', () => {
    tell('S2C_RoleDecorationInfo', {
      image_id_list: [101],
      head_image_list: [head(201, -1), head(202, now() + 10)],
      head_frame_list: [{ head_frame_id: 301, expired_time: -1 }],
      chat_bubble_list: [{ chat_bubble_id: 401, expired_time: -1 }],
    });
    tell('S2C_ChangePackageInfo', { image_id_list: [101, 102] });
    expect(role().getImageIdList()).toEqual([101, 102]);
    expect([heads().length, role().getFrameIdList().length, role().getBubbleIdList().length]).toEqual([2, 1, 1]);
    tell('S2C_ChangePackageInfo', { head_image_list: [head(202, now() + 99), head(201, 0)] });
    expect(heads()).toEqual([{ headImageId: 202, expireTime: (now() + 99) * 1000, table: { id: 202 } }]);
    expect([role().hasHead(201), role().hasHead(202), role().getHeadImageInfo(201)]).toEqual([false, true, null]);
    tell('S2C_ChangePackageInfo', { head_image_list: [head(201, 0)] });
    expect(heads()).toHaveLength(1);
  });

  test('a head image is owned until its end, or for good if it has none', () => {
    tell('S2C_RoleDecorationInfo', { head_image_list: [head(201, -1), head(202, now())] });
    expect([role().hasHead(201), role().hasHead(202)]).toEqual([true, false]);
  });

  test('a frame that a privilege lends is listed with its end, and is gone with the privilege', () => {
    const expired_time = now() + 60;
    const privilege_function_list = [{ function_type: 6, function_value: 302, expired_time }];
    tell('S2C_PrivilegeFunctionInfo', { privilege_function_list });
    expect(role().hasFrame(302)).toBe(true);
    expect(role().getFrameIdList()).toEqual([{ frameId: 302, expireTime: expired_time * 1000, table: { id: 302 } }]);
    tell('S2C_PrivilegeFunctionInfo', {});
    expect([role().hasFrame(302), role().getFrameIdList()]).toEqual([false, []]);
  });

  test('a figure brings its head image, its gender and its name', () => {
    expect([role().getCurrentGender(), role().getCurrentImageName()]).toEqual([1, text(90001)]);
    Object.assign(game.LoginManager, { getCreateRoleInfo: () => ({ imageId: 102 }) });
    expect(role().getCurrentGender()).toBe(2);
    tell('S2C_InitRoleImage', { image_id: 102 });
    expect([role().getHeadId(), role().getCurrentImageName()]).toEqual([202, text(90002)]);
  });

  const text = (id: number) => game.StringUtil.getString('TextItem', id);

  test('each new look gets a red dot', () => {
    tell('S2C_AddImage', { image_id: 102 });
    tell('S2C_AddeHeadImage', { head_image_id: 202 });
    tell('S2C_AddHeadFrame', { frame_image_id: 301 });
    tell('S2C_AddChatBubble', { chat_bubble_id: 401 });
    expect(notices).toEqual([
      ['skin', 102],
      ['head', 202],
      ['frame', 301],
      ['bubble', 401],
    ]);
  });
});

test('times are milliseconds, and each message changes its own part of the role', () => {
  tell('S2C_RoleInfoResponse', { level: 4, guideId: 10070, lastLoginTime: 5, worldChatStat: 1, city_id: 310000 });
  tell('S2C_RoleExtraInfo', { change_name_time: 7, level_reward_record: [2, 3] });
  tell('S2C_Role_SetShieldStat', { stype: 101, status: 0 });
  tell('S2C_Role_SetShieldStat', { stype: 102, status: 1 });
  tell('S2C_PushEnergyInfo', { energy: 12, check_energy_time: 9 });
  tell('S2C_PlotTaskList', { task_id_list: [30, 4, 200] });
  const { lastLoginTime, lastChangeNameTime, cityId, regionId, worldChatState, systemChatState } = role().getRoleInfo();
  expect([lastLoginTime, lastChangeNameTime, role().getEnergyRecoverTime()]).toEqual([5000, 7000, 9000]);
  expect([cityId, regionId, worldChatState, systemChatState]).toEqual(['310000', '0', false, true]);
  expect([role().hasLevelReward(3), role().hasLevelReward(4)]).toEqual([true, false]);
  expect([role().getEnergy(), role().getPlotTaskInfo(), game.RookieManager.isRookie()]).toEqual([
    12,
    [4, 30, 200],
    true,
  ]);
  role().clearAll();
  expect([role().getLevel(), role().getEnergy(), role().getPlotTaskInfo()]).toEqual([0, 0, []]);
});

test('entering as another role raises an event, entering as the same one does not', () => {
  const other = vi.fn();
  stage.on('RoleManager_OtherRole', other);
  const enter = (server_id: number, role_id: number) => {
    tell('S2C_RoleInfoResponse', { server_id, role_id });
    role().clearAll();
    return other.mock.calls.length;
  };
  expect([enter(1, 7), enter(1, 7), enter(2, 7), enter(2, 8)]).toEqual([0, 0, 1, 2]);
});
