import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { unheard } from '../harness/devices.ts';

test('spoken texts have nothing that voices leave out or read wrongly, in any language', () => {
  const tables = ['TextTTS', 'TextTTSLoad'].map((name) => readFileSync(`resources/excel/${name}.json`, 'utf8'));
  const rows = tables.flatMap((table) => Object.values<object>(JSON.parse(table)));
  expect(rows.length).toBeGreaterThan(1000);
  expect(rows.filter((row) => Object.values(row).some((words) => unheard.test(words)))).toEqual([]);
});
