import { expect, test } from 'vitest';
import { stage } from '../src/engine/index.ts';
import { Player } from './harness/player.ts';

test('a swipe speaks the button, a double tap sends its request, the answer arrives', async () => {
  const player = await Player.blind();
  const answers: unknown[] = [];
  stage.on('1', (event) => answers.push(event));
  await player.swipeRight();
  expect(player.heard()).toBe('Start');
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_HeartbeatRequest']);
  expect(answers).toMatchObject([{ msgId: 1, data: { stime: expect.any(Number) } }]);
});
