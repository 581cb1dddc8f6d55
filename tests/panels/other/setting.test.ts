import { expect, test, vi } from 'vitest';
import { complete } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import { clock, device, type Slider, stage } from '../../../src/engine/index.ts';
import { soundSettings } from '../../../src/panels/other/soundSettings.ts';
import { expectConsole } from '../../harness/console.ts';
import { goOnTo } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { CHENGDU } from '../../harness/things.ts';
import { byEar, openTo, phone, playerAt, toServers } from '../../start/phone.ts';
import '../../harness/exact.ts';

const bySight = `${phone}&istouch=0`;
const TEN_TO_MIDNIGHT = [23, 50, 0, 0] as const;

/** Opens the settings in the app for the home market, for a player who lives in this city. */
async function atHome(startUp: string, city: number, gems: number): Promise<Player> {
  const player = playerAt({ ...complete, gems });
  player.servers.game.act('pat', ({ role }) => {
    role.info.city_id = city;
  });
  return openSettings(player, startUp.replace(/^.*google/, 'sdkId=5&ai=pannock&channel=vemochina'));
}

async function openSettings(player: Player, startUp: string): Promise<Player> {
  if (startUp.endsWith('0')) {
    await openTo(player, startUp);
    await player.tap('Agreement.Bottom.ConfirmButton');
    await player.wait(300);
    await player.tap('Main.StartBtn');
  } else await (await toServers(player, startUp)).doubleTap();
  await player.wait(500);
  player.heard();
  player.sent();
  await player.openOver('Setting');
  return player;
}

test('by ear, a swipe changes a volume by 1, and with two fingers by 10, as far as its minimum', async () => {
  const player = await Player.blind();
  await player.openOver('Setting');
  expect(player.heard()).toBe('Sound settings,Double tap to enter');
  await player.doubleTap();
  expect(player.heard()).toBe('Music volume 30,Double tap to adjust,Swipe left or right to choose');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Music volume 30,Swipe left or right with one finger to adjust by 1\./);
  const swipe = async (way: 'left' | 'right', fingers = 1) => {
    await player.wait(1000);
    player.played();
    await player.swipe(way, fingers);
    return [player.heard(), player.played()];
  };
  expect(await swipe('right')).toEqual(['Music volume 31', ['focus_right']]);
  expect(await swipe('left', 2)).toEqual(['Music volume 21', ['focus_left']]);
  await swipe('left', 2);
  await swipe('left', 2);
  expect(await swipe('left', 2)).toEqual(['Minimum value reached,Music volume 0', ['refuse']]);
  expect([game.SoundManager.getBGMVolume(), player.texts('Setting.VoidSetting.Music')]).toEqual([0, ['Music', '0%']]);
  await player.doubleTap();
  expect(player.heard()).toBe('Music volume 0,Double tap to adjust');
  await player.swipe('right');
  expect(player.heard()).toBe('Effects volume 35,Double tap to adjust');
});

test('changing the volume of muted music turns it on again', async () => {
  const player = await Player.blind();
  game.SoundManager.setBGMMuted(true);
  await player.openOver('Setting');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  expect(game.SoundManager.getBGMMuted()).toBe(true);
  await player.swipe('right');
  expect(game.SoundManager.getBGMMuted()).toBe(false);
});

test('by ear, a player who is changing a volume can go on after a reconnection', async () => {
  const player = await Player.blind();
  await player.openOver('Setting');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  expectConsole('Send attempt while disconnected');
  game.WebSocketManager.tempClose();
  game.SenderService.C2S_Friend_List();
  await player.wait(9000);
  expect(player.heard()).toContain('Connected again');
  await player.swipe('right');
  expect(player.heard()).toBe('Music volume 31');
});

test('by sight, every slider follows the finger', async () => {
  const player = await Player.sighted();
  await player.openOver('Setting');
  for (const { slider } of soundSettings) await player.tap(slider);
  expect(soundSettings.map(({ read }) => read())).toEqual([50, 50, 55, 6]);
  expect(player.texts('Setting.VoidSetting').filter((text) => text === '50%')).toHaveLength(2);
});

test('music volume, mute and curtain survive a restart', async () => {
  const first = await openSettings(playerAt(complete), bySight);
  first.node<Slider>('Setting.VoidSetting.Music.MusicSlider').value = 57;
  await first.tap('Setting.VoidSetting.Music.HBox.MusicBtn');
  const restart = async ({ devices }: Player, startUp: string) => {
    const player = playerAt(complete);
    for (const [key, text] of devices.stored) player.devices.stored.set(key, text);
    return openSettings(player, startUp);
  };

  const second = await restart(first, byEar);
  const music = second.node('Setting.VoidSetting.Music');
  const slider = music.find<Slider>('MusicSlider');
  expect([slider?.value, slider?.mouseEnabled, music.find('HBox.MusicBtn.Gou')?.visible]).toEqual([57, false, false]);
  await second.swipe('left');
  await second.doubleTap();
  expect(second.heard()).toContain('Screen curtain off, double tap to turn it on');
  await second.doubleTap();
  expect(second.heard()).toBe('Screen curtain on, double tap to turn it off');

  const third = await restart(second, byEar);
  expect([game.AccessHandler.a11yMask, stage.find('root.Scene2D.BlackMask')?.visible]).toEqual([true, true]);
  await third.swipe('left');
  await third.doubleTap();
  expect(third.heard()).toContain('Screen curtain on');
});

test('by ear, the player can move to another country once per login', async () => {
  const player = await Player.blind({ gems: 100 });
  await player.openOver('Setting');
  await player.swipe('right');
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Afghanistan,.*\nAlbania$/s);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^New home: Albania\. Move there for 30 Gems\?/);
  await player.learnPrice();
  player.sent();
  await player.doubleTap();
  expect([player.asked('C2S_UpdateLocation')?.city_id, game.ItemManager.getCurrencyCount(104)]).toEqual([8, 70]);
  expect(player.heard()).toMatch(/Your new home is set,Your home: Albania,Double tap to change it$/);
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  expect([player.heard(), player.panel]).toEqual([
    'You have just moved. You can move again after your next login.',
    'Setting',
  ]);
});

test('by ear, two fingers skip ten countries, and nobody can move in the last ten minutes of the day', async () => {
  const player = await Player.blind({ gems: 100 });
  await player.openOver('Setting');
  await player.swipe('right');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  player.heard();
  await player.swipe('right', 2);
  expect(player.heard()).toBe('Bahamas');
  await player.explore('Choose.ConfirmBtn');
  const [confirmed, touched] = player.heard().split('\n').reverse();
  expect(confirmed).toBe(touched);
  await player.explore('Choose.CancelBtn');
  expect(player.heard()).toMatch(/\nBack$/);
  await player.doubleTap();
  const isOpen = () => player.node('Choose').visible;
  expect([isOpen(), player.heard()]).toEqual([false, 'No place chosen yet, double tap to choose one']);

  const late = clock.date().setHours(...TEN_TO_MIDNIGHT);
  await goOnTo(player, late - 60_000);
  await player.wait(late - game.ServerTimeManager.serverTime);
  for (let i = 0; i < 2; i++) {
    await player.doubleTap();
    expect(isOpen()).toBe(true);
    player.heard();
    await player.doubleTap();
    expect([isOpen(), player.heard()]).toEqual([false, expect.stringContaining('last ten minutes of the day')]);
  }
});

test.each([
  ['23:49:59', -1000, 'Dialog'],
  ['23:50:00', 0, 'Setting'],
])('nobody can move to another country from 23:50 on: at %s', async (_, before, panel) => {
  const player = await Player.sighted();
  await player.openOver('Setting');
  await player.tap('Setting.Area.City.CityBtn');
  const late = clock.date().setHours(...TEN_TO_MIDNIGHT) + before;
  await goOnTo(player, late - 60_000);
  await player.wait(late - game.ServerTimeManager.serverTime);
  await player.tap('Choose.ConfirmBtn');
  expect(player.panel).toBe(panel);
  if (panel === 'Setting')
    expect(player.toasts()).toEqual(['Nobody moves in the last ten minutes of the day. Try again after midnight.']);
});

test('only players in the home city choose a district, which is free but counts as a move', async () => {
  const player = await atHome(bySight, CHENGDU, 30);
  expect(player.texts('Setting.Area').slice(0, 4)).toEqual(['Chengdu', 'Change', 'No place chosen yet', 'Change']);
  await player.tap('Setting.Area.District.RegionBtn');
  await player.tap(
    player
      .node('Choose.List_1')
      .nodes.find(({ visible, y }) => visible && y > 0)
      ?.child('Button_List_1'),
  );
  await player.tap('Choose.ConfirmBtn');
  expect(player.asked('C2S_UpdateLocation')).toEqual({ region_id: 510105, city_id: 0 });
  expect(player.texts('Setting.Area').slice(0, 4)).toEqual(['Chengdu', 'Change', 'Qingyang', 'Change']);
  expect(game.ItemManager.getCurrencyCount(104)).toBe(30);
  await player.tap('Setting.Area.City.CityBtn');
  await player.tap('Choose.ConfirmBtn');
  expect([player.panel, player.toasts()]).toEqual([
    'Setting',
    ['You have just moved. You can move again after your next login.'],
  ]);
});

test('the app for all other countries has no districts', async () => {
  const player = playerAt(complete);
  player.servers.game.act('pat', ({ role }) => {
    role.info.city_id = CHENGDU;
  });
  await openSettings(player, bySight);
  expect(player.texts('Setting.Area').slice(0, 3)).toEqual(['No place chosen yet', 'Change', 'Game']);
});

test('a player without enough gems cannot move', async () => {
  const player = await atHome(byEar, 0, 29);
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toContain('No place chosen yet, double tap to choose one');
  await player.doubleTap();
  await player.doubleTap();
  player.sent();
  await player.learnPrice();
  await player.doubleTap();
  expect([player.heard().split('\n').at(-1), player.sent()]).toEqual(['Not enough. You need 30 Gems.', []]);
  await player.swipe('up');
  expect(player.heard()).toBe('Where you live');
});

test('touch exploration finds every setting and the title of the panel', async () => {
  const player = await Player.blind();
  await player.openOver('Setting');
  player.heard();
  for (const [node, heard] of [
    ['VoidSetting.Effect.EffectSlider', 'Effects volume 35,Double tap to adjust'],
    ['VoidSetting.ttsSpeedButton', 'Speech speed 3,Double tap to adjust'],
    ['Area.City.CityBtn', 'No place chosen yet, double tap to choose one'],
    ['Area.Ways.NextBtn', 'Leave the game'],
    ['Area.Ways.LogoutBtn', 'Log out'],
    ['Title', 'Settings'],
  ] as const) {
    await player.explore(`Setting.${node}`);
    expect(player.heard().split('\n').at(-1)).toBe(heard);
  }
});

test('by ear, the player hears a goodbye before the app closes', async () => {
  const player = await Player.blind();
  await player.openOver('Setting');
  const call = vi.fn(() => null);
  device.shell = { call };
  await player.swipe('left');
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  expect([player.heard().split('\n').at(-1), call.mock.calls]).toEqual(['Goodbye, see you soon', []]);
  await player.wait(2000);
  expect(call).toHaveBeenCalledWith('exitGame', 'null');
});
