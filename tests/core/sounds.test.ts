import { beforeEach, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { device, sound, stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { Services } from './services.ts';

let services: Services;
let ended: unknown[];
const end = (name: unknown) => () => void ended.push(name);

/** Each file is named by its length in seconds; an ".mp3" takes 16,000 bytes for one. */
const rows = [
  { id: 10000, url: '7.mp3', order: 101 },
  { id: 10004, url: '4.mp3', order: 100, mutualExclusion: true },
  { id: 10011, url: '7.mp3', order: 99 },
  { id: 10032, url: '5.mp3', order: 2 },
  { id: 10034, url: '3.mp3', order: 1 },
  { id: 10064, url: '6.mp3', order: 100 },
  { id: 10070, url: '8.mp3', order: 102 },
  { id: 10140, url: '9.mp3', order: 0 },
  { id: 20001, url: '60.mp3', order: 100 },
  { id: 20002, url: '90.mp3', order: 100 },
];

const lines = [
  { id: 30001, url: '20.mp3' },
  { id: 30002, url: '30.mp3' },
];

beforeEach(async () => {
  services = await Services.start({ ResourceMusic: rows, ResourceDialogue: lines });
  for (const seconds of [3, 4, 5, 6, 7, 8, 9, 20, 30, 60, 90])
    services.files[`${seconds}.mp3`] = new Uint8Array(seconds * 16_000);
  ended = [];
});

/** Holds a file back. The returned function lets it arrive. */
function delay(url: string): () => void {
  const { read } = device;
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  device.read = async (wanted) => {
    if (wanted === url) await arrival;
    return read(wanted);
  };
  return arrive;
}

/** The files that can be heard now. */
const playing = () => services.devices.sounds.filter((sound) => sound.playing).map((sound) => sound.url);

test.each([
  ['a higher rank ends a lower one', [10034, 10064], ['6.mp3']],
  ['a lower rank is dropped', [10064, 10034, 10032], ['6.mp3']],
  ['equal ranks sound together', [10064, 10004], ['6.mp3', '4.mp3']],
  ['a higher rank ends only the first of them', [10064, 10004, 10070], ['4.mp3', '8.mp3']],
  ['a file has the rank of the first row that names it', [10011, 10064], ['7.mp3']],
  ['a file without rank stops nobody and is not stopped', [10140, 10034], ['9.mp3', '3.mp3']],
])('%s', async (_, ids, heard) => {
  for (const id of ids) {
    game.SoundManager.playEffectById(id);
    await services.time.advance(100);
  }
  expect(playing()).toEqual(heard);
});

test('effects that are requested within 100 ms both play, whatever their ranks', async () => {
  game.SoundManager.playEffectById(10064);
  game.SoundManager.playEffectById(10034);
  await services.time.advance(100);
  expect(playing()).toEqual(['6.mp3', '3.mp3']);
});

test('a repeated sound starts again from the beginning, unless its row forbids that while it plays', async () => {
  const { SoundManager } = game;
  for (const id of [10064, 10064]) {
    SoundManager.playEffectById(id, end(id));
    await services.time.advance(2000);
  }
  expect(playing()).toEqual(['6.mp3']);
  await services.time.advance(4000);
  expect([playing(), ended.length]).toEqual([['6.mp3'], 0]);
  await services.time.advance(200);
  expect([playing(), ended]).toEqual([[], [10064]]);
  for (const id of [10004, 10004]) {
    SoundManager.playEffectById(id, end(id));
    await services.time.advance(2100);
  }
  expect(playing()).toEqual([]);
});

test('a sound that is requested in quick succession starts each time, but never overlaps itself', async () => {
  for (let i = 0; i < 10; i++) {
    game.SoundManager.playEffectById(10064);
    await services.time.advance(40);
  }
  await services.time.advance(100);
  expect([playing(), services.devices.sounds.length]).toEqual([['6.mp3'], 10]);
});

test('an effect can be stopped before it starts', async () => {
  game.SoundManager.playEffectById(10064, end('end'), true);
  game.SoundManager.stopEffect(10064);
  await services.time.advance(10_000);
  expect([services.devices.sounds, ended]).toEqual([[], []]);
});

test('a voice line ends the one before', async () => {
  for (const id of [30001, 30002]) {
    game.SoundManager.playDialogueById(id, end(id));
    await services.time.advance(1000);
  }
  expect(playing()).toEqual(['30.mp3']);
  await services.time.advance(30_000);
  expect(ended).toEqual([30002]);
});

test('stopping all effects also stops those that have not started yet', async () => {
  const { SoundManager } = game;
  SoundManager.playEffectById(10064, end('effect'));
  SoundManager.playDialogueById(30001, end('line'));
  await services.time.advance(1000);
  SoundManager.playEffectById(10004, end('late effect'));
  SoundManager.stopAllEffects();
  SoundManager.playDialogueById(30002, end('late line'));
  SoundManager.stopAllEffects();
  expect(playing()).toEqual([]);
  await services.time.advance(60_000);
  expect([services.devices.sounds.length, ended]).toEqual([2, []]);
});

test('a voice line that loads while the player is away is heard once they are back, and only once', async () => {
  const { SoundManager } = game;
  let arrive = delay('20.mp3');
  SoundManager.playDialogueById(30001);
  SoundManager.pauseAllEffects();
  SoundManager.resumeAllEffects();
  arrive();
  await services.time.advance(10);
  expect(playing()).toEqual(['20.mp3']);
  arrive = delay('30.mp3');
  SoundManager.playDialogueById(30002);
  SoundManager.pauseAllEffects();
  arrive();
  await services.time.advance(10);
  expect(playing()).toEqual([]);
  SoundManager.resumeAllEffects();
  await services.time.advance(10);
  expect(playing()).toEqual(['30.mp3']);
});

test('music and voice lines that are requested while the player is away start when they return', async () => {
  void game.AppFocusHandler;
  stage.raise('blur');
  game.SoundManager.playBGM(20001);
  game.SoundManager.playDialogueById(30001);
  await services.time.advance(5000);
  expect(playing()).toEqual([]);
  stage.raise('focus');
  await services.time.advance(10);
  expect(playing()).toEqual(['60.mp3', '20.mp3']);
});

test('muted effects do not play, and their end is not reported', async () => {
  game.SoundManager.setEffectMuted(true);
  game.SoundManager.playEffectById(10064, end('effect'));
  game.SoundManager.playDialogueById(30001, end('line'));
  await services.time.advance(60_000);
  expect([services.devices.sounds, ended]).toEqual([[], []]);
});

test.each([
  ['无效的音效ID [5]', () => game.SoundManager.playEffectById(5 as number)],
  ['无效的音效ID [5]', () => game.SoundManager.playDialogueById(5)],
  ['无效的BGM ID [5]', () => game.SoundManager.playBGM(5 as number)],
])('an unknown id is reported: %s', (text, play) => {
  expectConsole(text);
  expectConsole('索引名 5');
  play();
});

test('only the music that was requested last plays, even if the others load later', async () => {
  const arrive = delay('60.mp3');
  game.SoundManager.playBGM(20001);
  game.SoundManager.playBGM(20002);
  await services.time.advance(1200);
  arrive();
  await services.time.advance(10);
  expect(playing()).toEqual(['90.mp3']);
  game.SoundManager.playBGM(20002, false);
  await services.time.advance(10);
  expect(services.devices.sounds).toHaveLength(1);
  game.SoundManager.playBGM(20002);
  await services.time.advance(10);
  expect([playing(), services.devices.sounds.length]).toEqual([['90.mp3'], 2]);
});

test('music gets quieter during a dialogue, and then comes back', async () => {
  game.SoundManager.playBGM(20001);
  await services.time.advance(2000);
  game.SoundManager.setBGMVolume(50);
  game.SoundManager.attenuateBGM(0.3);
  game.SoundManager.attenuateBGM(3);
  expect(services.devices.sounds[0]?.volume).toBeCloseTo(0.15);
  game.SoundManager.restoreBGM(400);
  await services.time.advance(200);
  expect(services.devices.sounds[0]?.volume).toBeCloseTo(0.325, 1);
  game.SoundManager.attenuateBGM(0.1);
  await services.time.advance(300);
  expect(services.devices.sounds[0]?.volume).toBeCloseTo(0.05);
  game.SoundManager.restoreBGM(400);
  await services.time.advance(500);
  expect(services.devices.sounds[0]?.volume).toBe(0.5);
});

test('a player who returns hears the interrupted voice line to its end, once, and then the focused entry', async () => {
  const repeatTTS = vi.fn();
  const speakCurTTS = () => game.TTSManager.TTSSpeak('Start');
  const panel = { isStopRepeat: false, speakCurTTS, repeatTTS } as unknown as PanelControl;
  const school = { isStopRepeat: true, speakCurTTS() {} } as PanelControl;
  const current = vi.spyOn(game.PanelManager, 'curCtrl', 'get').mockReturnValue(panel);
  void game.AppFocusHandler;
  game.SoundManager.playBGM(20001);
  game.SoundManager.playDialogueById(30001, end('line'));
  game.SoundManager.playEffectById(10070);
  await services.time.advance(5000);
  stage.raise('blur');
  expect([playing(), panel.isStopRepeat]).toEqual([['8.mp3'], true]);
  await services.time.advance(600_000);
  expect(ended).toEqual([]);
  expect(repeatTTS).not.toHaveBeenCalled();
  stage.raise('focus');
  expect([playing(), panel.isStopRepeat]).toEqual([['60.mp3', '20.mp3'], false]);
  // A repetition that came due meanwhile would be heard over a screen reader.
  expect(repeatTTS).toHaveBeenCalled();
  await services.time.advance(999);
  expect(services.heard()).toEqual([]);
  await services.time.advance(1);
  expect(services.heard()).toEqual(['Start']);
  await services.time.advance(13_900);
  expect(ended).toEqual([]);
  await services.time.advance(100_000);
  expect(ended).toEqual(['line']);
  // A panel that was silent before stays silent, even if another one has come to the front.
  current.mockReturnValue(school);
  stage.raise('blur');
  current.mockReturnValue(panel);
  stage.raise('focus');
  expect([school.isStopRepeat, panel.isStopRepeat]).toEqual([true, false]);
});

test('stored volumes apply from the first sound on, even if the engine sets others within a second', async () => {
  const stored = '{"bgmVolume":20,"bgmMuted":false,"effectVolume":40,"effectMuted":true}';
  services.devices.stored.set('audio_settings', stored);
  const { SoundManager } = game;
  const settings = () => [SoundManager.getBGMVolume(), SoundManager.getEffectVolume(), SoundManager.getEffectMuted()];
  expect(settings()).toEqual([20, 40, true]);
  sound.music.volume = 1;
  await services.time.advance(1000);
  expect(settings()).toEqual([20, 40, true]);
  SoundManager.setEffectVolume(29);
  expect(SoundManager.getEffectVolume()).toBe(29);
  SoundManager.setEffectVolume(40);
  SoundManager.setBGMVolume(130);
  expect(services.devices.stored.get('audio_settings')).toBe(stored.replace('20', '100'));
});

test('a new player has quiet music and effects', async () => {
  services.devices.stored.set('audio_settings', '{"bgmVolume":');
  void game.SoundManager;
  await services.time.advance(1000);
  expect([game.SoundManager.getBGMVolume(), game.SoundManager.getEffectVolume()]).toEqual([30, 35]);
});
