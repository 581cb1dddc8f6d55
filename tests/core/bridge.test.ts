import { expect, test, vi } from 'vitest';
import { JSToNativeType, JsToNativeBySync } from '../../src/core/bridge.ts';
import { game } from '../../src/core/game.ts';
import { Services, shellCalls, standIn } from './services.ts';

test('a message reaches the phone shell with its content, and the reply comes back', async () => {
  const services = await Services.start();
  expect(JsToNativeBySync(JSToNativeType.Init)).toBeNull();
  const sent: string[] = [];
  services.enterShell('android', (...message) => {
    sent.push(...message);
    return 'sdkId=1';
  });
  expect(JsToNativeBySync(JSToNativeType.Init)).toBe('sdkId=1');
  JsToNativeBySync(JSToNativeType.ExitGame, null);
  JsToNativeBySync(JSToNativeType.RustorePay, { orderId: 'A7', done() {} });
  expect(sent).toEqual(['gameinit', '{}', 'exitGame', 'null', 'rustorePay', '{"orderId":"A7"}']);
});

test('the log names the messages to the phone shell, but holds no ticket, token, receipt or word of the player', async () => {
  const services = await Services.start();
  const log = vi.spyOn(console, 'log').mockReturnValue();
  services.enterShell('ios', () => 'ticket=SECRET');
  JsToNativeBySync(JSToNativeType.Init);
  JsToNativeBySync(JSToNativeType.OpenBrowser, { _url: 'https://pay/?token=SECRET', para: 'SECRET' });
  game.TTSManager.TTSSpeak('Ann writes: SECRET');
  await game.Utilities.copyToClipboard('SECRET');
  for (const name of ['chatcommon', 'CccToJS_IOSSucces', 'CccToJS_IOSShop', 'GoooleBuySuccess', 'GoogleBuyFailed'])
    shellCalls(name, 'SECRET');
  const lines = log.mock.calls.map((parts) => parts.join(' ')).join('\n');
  for (const name of [
    'gameinit',
    'openBrowser',
    'ios_StartSpeaking',
    'iOSCopy',
    'CccToJS_IOSSucces',
    'GoooleBuySuccess',
  ])
    expect(lines).toContain(name);
  expect(lines).not.toContain('SECRET');
});

test('cancelling a payment in the phone shell ends the wait for it', async () => {
  await Services.start();
  const cancelPay = vi.fn();
  standIn('RechargeManager', { cancelPay });
  shellCalls('GoogleBuyCancled', '');
  expect(cancelPay).toHaveBeenCalledOnce();
});
