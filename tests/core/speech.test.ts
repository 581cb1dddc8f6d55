import { beforeEach, describe, expect, test, vi } from 'vitest';
import { TABLES_FAILED } from '../../src/core/builtInTexts.ts';
import { game } from '../../src/core/game.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { device, Node, stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { useTables } from '../harness/files.ts';
import { Services, shellCalls } from './services.ts';

let services: Services;
let events: unknown[];
const note = (name: string) => (end?: unknown) => void events.push(end === undefined ? name : [name, end]);

const enterShell = (name: 'android' | 'ios') =>
  services.enterShell(name, (message, json) => {
    events.push(message, JSON.parse(json));
    return null;
  });

beforeEach(async () => {
  services = await Services.start({
    TextTTS: [
      { id: 1, english: 'Wait' },
      { id: 2, english: '' },
      { id: 10876, english: 'OK' },
      { id: 10877, english: 'Cancel' },
    ],
  });
  events = [];
});

test('new speech ends the old one before it is sent, and a late end of the old one is ignored', () => {
  enterShell('android');
  game.TTSManager.TTSSpeak('A', 0, note('A'));
  game.TTSManager.TTSSpeak('B', 0, note('B'));
  const request = { type: 'system', vcns3: 'system' };
  expect(events.splice(0)).toEqual([
    'StartSpeaking',
    { ...request, msg: 'A', ttsid: 11 },
    'A',
    'StartSpeaking',
    { ...request, msg: 'B', ttsid: 12 },
  ]);
  shellCalls('Android_completed', 11);
  expect(events).toEqual([]);
  shellCalls('Android_completed', '12');
  shellCalls('Android_completed', '12');
  expect(events).toEqual([['B', '12']]);
});

test('a callback that waits for stopped speech runs when the next speech begins', () => {
  enterShell('ios');
  services.platform.language = 'ru';
  game.TTSManager.TTSSpeak('A', 0, note('A'));
  game.TTSManager.stopTTS();
  game.TTSManager.TTSSpeak('B', 0, note('B'));
  // The player is back and hears B.
  game.TTSManager.endStopped();
  shellCalls('ios_onSpeakCompleted', 12);
  expect(events).toEqual([
    'ios_StartSpeaking',
    { lan: 'ru', text: 'A', ttsid: 11 },
    'ios_StopSpeaking',
    {},
    'A',
    'ios_StartSpeaking',
    { lan: 'ru', text: 'B', ttsid: 12 },
    ['B', 12],
  ]);
});

test.each([
  ['Day 1,500 Coins,new', 'Day 1, 500 Coins,new'],
  ['Unsaved words are lost.Double tap to confirm', 'Unsaved words are lost. Double tap to confirm'],
  ['Welcome to the town!。Version 1.2', 'Welcome to the town!。Version 1.2'],
])('the voice of a phone gets %j with numbers and sentences apart', (text, msg) => {
  enterShell('android');
  game.TTSManager.TTSSpeak(text);
  expect(events).toContainEqual(expect.objectContaining({ msg }));
});

test('speech that began at the end of an older text is cut off by newer speech, and ends with it', async () => {
  game.TTSManager.TTSSpeak('line 1', 0, () => game.TTSManager.TTSSpeak('line 2', 0, note('line 2')));
  game.TTSManager.TTSSpeak('button', 0, note('button'));
  expect([services.heard(), events]).toEqual([['line 1', 'line 2', 'button'], []]);
  await services.time.advance(5000);
  expect(events).toEqual([
    ['line 2', expect.anything()],
    ['button', expect.anything()],
  ]);
});

test('new speech is heard even if a callback of the old one throws', () => {
  expectConsole('gone');
  game.TTSManager.TTSSpeak('old', 0, () => {
    throw new Error('gone');
  });
  game.TTSManager.TTSSpeak('new');
  expect(services.heard()).toEqual(['old', 'new']);
});

test('in play by sight nothing is spoken, and callbacks run at once', () => {
  enterShell('android');
  game.TouchHandler.operationMode = TouchType.Common;
  const { TTSManager } = game;
  TTSManager.TTSSpeak('A', 0, note('speak'));
  TTSManager.publicTTS(1 as number, note('public'));
  TTSManager.lockTTS(1 as number, note('lock'));
  TTSManager.stopTTS();
  expect(events).toEqual([
    ['speak', null],
    ['public', null],
    ['lock', null],
  ]);
  expect(game.AccessHandler.getTouchType()).toBe(TouchType.None);
});

test.each([
  ['<font color="#fff">Red</font><br/>rice', 'Redrice'],
  ['one\\ntwo', 'one。two'],
  ['one\ntwo', 'one。two'],
  ['a&nbsp;b', 'a。;b'],
  ['3 < 4', '3 < 4'],
  [',', ' '],
])('%j is spoken as %j', (text, spoken) => {
  game.TTSManager.TTSSpeak(text);
  expect(services.heard()).toEqual([spoken]);
});

test.each([
  ['zh', 'zh-CN', '3月5日'],
  ['ru', 'en', '5 March'],
  ['in', 'id', '5 Maret'],
])('the language %s has a matching voice, %s, and matching dates: %s', async (code, language, day) => {
  useTables({ TextTTSLoad: [{ id: 10141, english: 'Yes', russian: 'Yes', indonesia: 'Ya', china: '是' }] });
  await game.JsonTool.loadConfigJsonFiles();
  game.LanguageManager.switchLanguage(code);
  game.TTSManager.TTSSpeak('A');
  expect(services.devices.spoken).toMatchObject([{ text: 'A', language }]);
  expect(game.Utilities.timestampToDate(new Date(2026, 2, 5).getTime(), 'd MMMM')).toBe(day);
});

test('missing tables can be announced before the player has chosen ear or sight', () => {
  game.TouchHandler.operationMode = 0;
  game.TTSManager.speakInAnyMode(TABLES_FAILED);
  expect(services.heard().join()).toContain('could not be loaded');
});

test('speech that can wait is said in turn, once it is quiet and the player is here', async () => {
  void game.AppFocusHandler;
  const { TTSManager } = game;
  const tell = (text: string) => () => TTSManager.TTSSpeak(text);
  TTSManager.TTSSpeak('Entry');
  TTSManager.whenQuiet('news', tell('Old news'));
  TTSManager.whenQuiet('task', tell('Done'));
  TTSManager.whenQuiet('news', tell('News'));
  expect(services.heard()).toEqual(['Entry']);
  await services.time.advance(5000);
  expect(services.heard()).toEqual(['News', 'Done']);
  stage.raise('blur');
  TTSManager.whenQuiet('news', tell('Later'));
  await services.time.advance(60_000);
  expect(services.heard()).toEqual([]);
  stage.raise('focus');
  TTSManager.TTSSpeak('Entry');
  await services.time.advance(5000);
  expect(services.heard()).toEqual(['Entry', 'Later']);
});

test('nothing is said over another app, and what waits for the end of the words goes on at the return', async () => {
  void game.AppFocusHandler;
  stage.raise('blur');
  game.TTSManager.TTSSpeak('Your account is being used on another device', 0, note('end'));
  await services.time.advance(60_000);
  expect([services.heard(), events]).toEqual([[], []]);
  stage.raise('focus');
  expect(events).toEqual(['end']);
});

test('in play by sight, too, news waits until the player is back', async () => {
  game.TouchHandler.operationMode = TouchType.Common;
  void game.AppFocusHandler;
  stage.raise('blur');
  game.TTSManager.speakInAnyMode(TABLES_FAILED);
  game.TTSManager.whenQuiet('news', note('news'));
  expect(events).toEqual([]);
  stage.raise('focus');
  await services.time.advance(1000);
  expect(events).toEqual(['news']);
});

describe('a phone', () => {
  /** The player leaves the app. When they come back, the panel says its entry. */
  function leave(): void {
    vi.spyOn(game.PanelManager, 'curCtrl', 'get').mockReturnValue({
      speakCurTTS: () => game.TTSManager.TTSSpeak('Entry'),
      repeatTTS() {},
    } as never);
    void game.AppFocusHandler;
    stage.raise('blur');
  }

  test('that never reports the end of locked speech does not block gestures for good', async () => {
    enterShell('android');
    game.TTSManager.lockTTS('Welcome to your own snack town!', note('end'));
    await services.time.advance(6000);
    expect(game.AccessHandler.getTouchType()).toBe(TouchType.Lock);
    await services.time.advance(6000);
    expect([game.AccessHandler.getTouchType(), events.at(-1)]).toEqual([TouchType.Accessibility, 'end']);
  });

  test('that reports the end of stopped speech does not continue the story before the player is back', () => {
    enterShell('android');
    game.TTSManager.TTSSpeak('line 1', 0, () => game.TTSManager.TTSSpeak('line 2'));
    leave();
    shellCalls('Android_completed', 11);
    const spoken = () => events.flatMap((event) => (event as { msg?: string }).msg ?? []);
    expect(spoken()).toEqual(['line 1']);
    // The story that goes on then says by itself where the player is.
    stage.raise('focus');
    expect(spoken()).toEqual(['line 1', 'line 2']);
  });

  test('says the focused entry again when its text field closes', () => {
    enterShell('ios');
    game.TTSManager.openInput(1);
    leave();
    stage.raise('focus');
    expect(events.at(-1)).toMatchObject({ text: 'Entry' });
  });
});

test('gestures are refused during locked speech', async () => {
  const type = () => game.AccessHandler.getTouchType();
  game.TTSManager.lockTTS(1 as number, note('spoken'));
  expect([type(), services.heard()]).toEqual([TouchType.Lock, ['Wait']]);
  await services.time.advance(5000);
  expect([type(), events]).toEqual([TouchType.Accessibility, ['spoken']]);
  // The end of the first lock comes with the second text and frees the gestures for good.
  game.TTSManager.lockTTS(1 as number);
  game.TTSManager.lockTTS('Wait again');
  expect(type()).toBe(TouchType.Accessibility);
});

test.each([
  ['has no words in this language', () => game.TTSManager.lockTTS(2 as number, note('end'))],
  [
    'can’t be sent',
    () => {
      Object.assign(device, { system: { name: 'ios', userAgent: '' }, shell: undefined });
      game.TTSManager.lockTTS(1 as number, note('end'));
    },
  ],
  [
    'is cut off as the player leaves the app and comes back',
    () => {
      vi.spyOn(game.PanelManager, 'curCtrl', 'get').mockReturnValue({ speakCurTTS() {}, repeatTTS() {} } as never);
      void game.AppFocusHandler;
      game.TTSManager.lockTTS(1 as number, note('end'));
      stage.raise('blur');
      expect(events).toEqual([]);
      stage.raise('focus');
    },
  ],
])('locked speech that %s unlocks the gestures again', (_, speak) => {
  speak();
  expect([game.AccessHandler.getTouchType(), events]).toEqual([TouchType.Accessibility, ['end']]);
});

test('locked speech whose panel has been destroyed unlocks the gestures, but does not run its callback', () => {
  const panel = new Node();
  vi.spyOn(game.PanelManager, 'curCtrl', 'get').mockReturnValue({ panel } as never);
  game.TTSManager.lockTTS(1 as number, note('end'));
  panel.destroy();
  game.TTSManager.TTSSpeak('The connection is lost');
  expect([game.AccessHandler.getTouchType(), events]).toEqual([TouchType.Accessibility, []]);
});

test.each([
  ['en|US', 'catherine', 'xf'],
  ['zh|TW', 'xiaoyan', 'xf'],
  ['zh|SG', 'system', 'system'],
  ['pt|BR', 'system', 'system'],
  ['xx|', 'system', 'system'],
])('the Android shell speaks %s with the voice %s', (code, vcns3, type) => {
  enterShell('android');
  game.TTSManager.android_setLanCode(code);
  game.TTSManager.TTSSpeak('A');
  expect(events[1]).toMatchObject({ type, vcns3 });
});

test('the phone shell gets volume and speed on its own scale, and the device stores them', () => {
  const { TTSManager } = game;
  enterShell('android');
  TTSManager.initFromStorage();
  expect(events.splice(0)).toEqual([
    'android_TTSSetVolume',
    { volume: 30 },
    'android_TTSSetSpeed',
    { speed: 30 },
    'android_TTSSetScale',
    { scale: 2 },
  ]);
  TTSManager.setTTSSpeed(8);
  expect(events.splice(0)).toEqual(['android_TTSSetSpeed', { speed: 80 }, 'android_TTSSetScale', { scale: 3 }]);
  expect([TTSManager.getTTSVolume(), TTSManager.getTTSSpeed()]).toEqual([30, 8]);
  enterShell('ios');
  services.devices.stored.set('audioTTS_settings', '{"volume":55}');
  TTSManager.initFromStorage();
  expect(events).toEqual(['ios_TTSSetVolume', { volume: 55 }]);
  expect(TTSManager.getTTSSpeed()).toBe(3);
});

test('a browser speaks as loud and as fast as the player wants', () => {
  const speak = vi.spyOn(device.speech, 'speak');
  const manner = () => {
    game.TTSManager.TTSSpeak('A');
    return speak.mock.lastCall?.[3];
  };
  expect(manner()).toEqual({ volume: 1, rate: 1 });
  game.TTSManager.setTTSVolume(15);
  game.TTSManager.setTTSSpeed(10);
  expect(manner()).toEqual({ volume: 0.5, rate: expect.closeTo(3.58) });
  game.TTSManager.setTTSVolume(100);
  expect(manner()?.volume).toBe(1);
});

test.each(['{"volume":', 'null', '[5]', '"loud"', '{"volume":"x","speed":"fast"}'])(
  'damaged settings count as missing: %s',
  (text) => {
    services.devices.stored.set('audioTTS_settings', text);
    expect([game.TTSManager.getTTSVolume(), game.TTSManager.getTTSSpeed()]).toEqual([30, 3]);
  },
);

test('typed text arrives from the shell and from the browser', () => {
  stage.on('EventListener_InputCallback', note('typed'));
  game.TTSManager.openInput('Your name');
  expect(services.devices.field?.prompt).toBe('Your name');
  services.devices.type('Ann');
  enterShell('android');
  game.TTSManager.openInput(1);
  shellCalls('chatcommon', 'Bob ');
  shellCalls('ios_OpenCommonInputViewContent', 'Cid');
  expect(globalThis).toHaveProperty('TTSManager', game.TTSManager);
  expect(events).toEqual([
    ['typed', 'Ann'],
    'OpenCommonInputView',
    { text: 'Wait', surebtn: 'OK', canclebtn: 'Cancel' },
    ['typed', 'Bob'],
    ['typed', 'Cid'],
  ]);
});

test('in a phone shell speech that can wait is held back until the player has typed, or touches the game again', () => {
  enterShell('android');
  for (const leave of [() => shellCalls('chatcommon', 'Ann'), () => stage.touch('down', 1, 0, 0)]) {
    game.TTSManager.openInput(1);
    expect(game.TTSManager.isBusy).toBe(true);
    leave();
    expect(game.TTSManager.isBusy).toBe(false);
  }
});

test('in play by sight news does not wait for the text field of a phone shell, whose end is not reported', () => {
  game.TouchHandler.operationMode = TouchType.Common;
  enterShell('ios');
  game.TTSManager.openInput(1);
  game.TTSManager.whenQuiet('news', note('news'));
  stage.touch('down', 1, 0, 0);
  expect(events.at(-1)).toBe('news');
});
