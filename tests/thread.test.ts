import { expect, test } from 'vitest';
import { stage } from '../src/engine/index.ts';
import { S2CMsgDefine } from '../src/net/proto.gen.ts';
import { Player } from './harness/player.ts';

test('a swipe speaks the button, a double tap sends its request, the answer arrives', async () => {
  const player = await Player.blind();
  const answers: unknown[] = [];
  const msgId = S2CMsgDefine.S2C_HeartbeatResponse;
  stage.on(String(msgId), (event) => answers.push(event));
  await player.fingers.swipe('right');
  expect(player.heard()).toBe('Start');
  await player.fingers.doubleTap();
  expect(player.sent()).toEqual(['C2S_HeartbeatRequest']);
  expect(answers).toMatchObject([{ msgId, data: { stime: expect.any(Number) } }]);
});
