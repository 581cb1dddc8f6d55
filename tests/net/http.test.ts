import { beforeEach, expect, test, vi } from 'vitest';
import { game, newGame } from '../../src/core/game.ts';
import { stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { TestDevices } from '../harness/devices.ts';
import '../../src/net/services.ts';

let devices: TestDevices;
const reported = vi.fn();

beforeEach(() => {
  newGame();
  stage.reset();
  devices = new TestDevices();
  devices.answer = async () => ({ status: 200, text: '{"code":16,"msg":"old"}', headers: {} });
  reported.mockReset();
  stage.on('EventListener_HttpError', reported);
});

test('an object is posted as JSON and a text as it is, and the reply is returned whatever its code', async () => {
  game.HttpManager.setCommonHeader('version', 1004);
  expect(await game.HttpManager.post('https://login.test', { sdkId: 1 })).toEqual({ code: 16, msg: 'old' });
  await game.HttpManager.post('https://login.test', 'a=1');
  await game.HttpManager.get('https://login.test', { name: 'Ann & Bo' });
  const common = { headers: { version: '1004' }, timeout: 15_000 };
  expect(devices.requests).toEqual([
    { ...common, method: 'post', url: 'https://login.test', body: '{"sdkId":1}' },
    { ...common, method: 'post', url: 'https://login.test', body: 'a=1' },
    { ...common, method: 'get', url: 'https://login.test?name=Ann+%26+Bo', body: undefined },
  ]);
  expect(reported).not.toHaveBeenCalled();
});

test.each([
  ['no answer', () => Promise.reject({ message: 'timeout' }), 'timeout'],
  ['a server in trouble', async () => ({ status: 502, text: '{}', headers: {} }), 'HTTP 502'],
  ['an answer that is no JSON', async () => ({ status: 200, text: '<html>', headers: {} }), 'JSON'],
])('%s fails the request and is reported once', async (_, answer, reason) => {
  expectConsole('[HTTP Error]');
  devices.answer = answer;
  await expect(game.HttpManager.post('https://login.test', {})).rejects.toThrow(reason);
  expect(reported).toHaveBeenCalledTimes(1);
  expect(reported.mock.calls[0]?.[0]).toBeInstanceOf(Error);
});

test.each([
  [1, 'Request intercepted', 0],
  [2, 'Response intercepted', 1],
])('an interceptor of kind %i refuses without a report', async (refused, reason, requests) => {
  vi.spyOn(game.HttpManager, 'applyInterceptors').mockImplementation((kind) => kind !== refused);
  await expect(game.HttpManager.post('https://login.test', {})).rejects.toThrow(reason);
  expect(devices.requests).toHaveLength(requests);
  expect(reported).not.toHaveBeenCalled();
});
