import { device } from '../engine/index.ts';
import { game } from './game.ts';

/** The messages that the phone shell takes. */
export const JSToNativeType = {
  Init: 'gameinit',
  OpenInputView: 'OpenCommonInputView',
  ExitGame: 'exitGame',
  TTSSpeak_Android: 'StartSpeaking',
  StopTTSSpeak_Android: 'TttStop',
  SetTTSSpeed_Android: 'android_TTSSetSpeed',
  SetTTSVolume_Android: 'android_TTSSetVolume',
  SetTTSTextScale_Android: 'android_TTSSetScale',
  SetTTSPitch_Android: 'android_TTSSetPitch',
  JavaCopy: 'JavaCopy',
  SetOrientation: 'setOrientation',
  RestartApp: 'reStartApk',
  WriteLog: 'android_writeLog',
  UploadLogFile: 'uploadLogFile',
  OpenBrowser: 'openBrowser',
  EnableBarrier: 'OpenBarrier',
  DisableBarrier: 'CloseBarrier',
  RustorePay: 'rustorePay',
  GooglePay: 'googlePay',
  TTSSpeak_IOS: 'ios_StartSpeaking',
  StopTTSSpeak_IOS: 'ios_StopSpeaking',
  SetTTSSpeed_IOS: 'ios_TTSSetSpeed',
  SetTTSVolume_IOS: 'ios_TTSSetVolume',
  iOSPay: 'ios_pay',
  iOSCopy: 'iOSCopy',
} as const;

export type ShellMessage = (typeof JSToNativeType)[keyof typeof JSToNativeType];

/** Texts may be login tickets, payment tokens, receipts or a player's own words, so the log hides all of them. */
const masked = (_: string, value: unknown): unknown => (typeof value === 'string' ? '***' : value);

const note = (what: string, content: unknown): void => console.log(what, JSON.stringify(content, masked));

/** Sends a message to the phone shell and gives its answer; null where there is no shell. */
export function JsToNativeBySync(message: ShellMessage, params: object | null = {}): string | null {
  note(`JS-ToNativeBySync: ${message}`, params);
  if (!device.shell) return null;
  const answer = device.shell.call(message, JSON.stringify(params));
  note('JS-ToNativeBySync-ret:', answer);
  return answer;
}

/** A call of the shell that needs no answer. */
const noted = (name: string) => (content: unknown) => note(name, content);

/** Phones add a space after each word that they suggest. In a name it would be refused unheard. */
const typed = (text: string): void => game.TTSManager.inputCallback(text.trim());
const spoken = (id: number | string): void => game.TTSManager.completed(id);

/** The phone shell calls these global functions; it also fixes their odd names. */
export const shellCalls = {
  JsToNativeBySync,
  android_setLanCode: (code: string) => game.TTSManager.android_setLanCode(code),
  Android_completed: spoken,
  ios_onSpeakCompleted: spoken,
  Android_stopSpeaking: noted('Android_stopSpeaking'),
  Android_isSpeaking: noted('Android_isSpeaking'),
  chatcommon: typed,
  ios_OpenCommonInputViewContent: typed,
  CccToJS_IOSSucces: noted('CccToJS_IOSSucces'),
  CccToJS_IOSShop: noted('CccToJS_IOSShop'),
  Android_BackPress: noted('Android_BackPress'),
  GoooleBuySuccess: noted('GoooleBuySuccess'),
  GoogleBuyFailed: noted('GoogleBuyFailed'),
  GoogleBuyCancled: () => game.RechargeManager.cancelPay(),
};
Object.assign(globalThis, shellCalls);
