import type { Rectangle } from 'pixi.js';
import { expect, test } from 'vitest';
import { random } from '../../src/engine/index.ts';
import { GAP, Sheet } from '../../src/engine/sheet.ts';

test('pictures on a sheet never overlap, however many come and go', () => {
  const sheet = new Sheet({ width: 1024, height: 1024 });
  const places: Rectangle[] = [];
  const side = () => 20 + Math.floor(380 * random());
  let refused = 0;
  for (let i = 0; i < 2000; i++) {
    if (places.length && random() < 0.4)
      sheet.free(places.splice(Math.floor(random() * places.length), 1)[0] as Rectangle);
    const [width, height] = [side(), side()];
    const place = sheet.take(width, height);
    if (!place) {
      refused++;
      continue;
    }
    expect(place.width).toBeGreaterThanOrEqual(width + GAP);
    expect(place.height).toBeGreaterThanOrEqual(height + GAP);
    expect(place.right).toBeLessThanOrEqual(1024);
    expect(place.bottom).toBeLessThanOrEqual(1024);
    expect(places.filter((other) => other.intersects(place))).toEqual([]);
    places.push(place);
  }
  expect(refused).toBeGreaterThan(0);
});

test('a sheet without room for a new row takes small pictures into the rows of large ones', () => {
  const sheet = new Sheet({ width: 1024, height: 512 });
  expect([sheet.take(400, 400), sheet.take(400, 60), sheet.take(400, 60)]).not.toContain(undefined);
  expect(sheet.take(100, 200)).toMatchObject({ x: 402, y: 0 });
  expect(sheet.take(100, 480)).toBeUndefined();
});
