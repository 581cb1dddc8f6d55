import { expect, test } from 'vitest';
import { Pace } from '../../src/engine/browser/pace.ts';

test('a graphics card that falls behind gets no new frame until it has caught up', () => {
  const done = new Set<number>();
  let count = 0;
  const card = {
    UNSIGNALED: 'busy',
    fenceSync: () => ++count,
    getSyncParameter: (picture: number) => (done.has(picture) ? 'done' : 'busy'),
    deleteSync: (picture: number) => done.delete(picture),
    flush() {},
  };
  const pace = new Pace(card as never);
  for (let asked = 1; asked < 3; asked++) {
    pace.note();
    expect(pace.isBehind).toBe(false);
    pace.note();
    expect(pace.isBehind).toBe(true);
    done.add(asked);
    expect(pace.isBehind).toBe(false);
  }
});
