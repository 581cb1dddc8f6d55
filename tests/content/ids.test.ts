import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { filesIn } from '../../tools/build/files.ts';

/** The calls that name a row by its number, and the table of each. */
const calls: Readonly<Record<string, string>> = {
  text: 'Text',
  showTip: 'Text',
  spoken: 'TextTTS',
  publicTTS: 'TextTTS',
  lockTTS: 'TextTTS',
  early: 'TextLoad',
  earlySpoken: 'TextTTSLoad',
  uiPicture: 'ResourceUI',
  playEffectById: 'ResourceMusic',
  'clickAudio =': 'ResourceMusic',
};

test('every text, sound and picture that the code names is there', () => {
  const rows = (table: string): object => JSON.parse(readFileSync(`resources/excel/${table}.json`, 'utf8'));
  const missing = filesIn('src').flatMap((file) => {
    const code = readFileSync(file, 'utf8');
    return Object.entries(calls).flatMap(([call, table]) =>
      [...code.matchAll(new RegExp(`\\b${call}[( ]+(\\d{5,})[,);\\n]`, 'g'))]
        .filter(([, id = '']) => !(id in rows(table)))
        .map(([, id]) => `${file}: ${table} has no row ${id}`),
    );
  });
  expect(missing).toEqual([]);
});
