import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

type Words = Readonly<Record<'china' | 'tc', string | undefined>>;

const texts = readdirSync('resources/excel')
  .filter((name) => name.includes('Text'))
  .flatMap((name) => Object.values<Words>(JSON.parse(readFileSync(`resources/excel/${name}`, 'utf8'))));

/** The characters of Taiwan. They are those of Big5, whose first bytes are these; others were added elsewhere. */
function traditional(): Set<string> {
  const big5 = new TextDecoder('big5');
  const found = new Set<string>();
  for (let first = 0xa4; first <= 0xf9; first++)
    for (let second = 0x40; second <= 0xfe; second++) found.add(big5.decode(Uint8Array.of(first, second)));
  return found;
}

test('texts in traditional Chinese have no simplified characters', () => {
  const known = traditional();
  const written = texts.flatMap(({ tc = '' }) => tc.match(/\p{Script=Han}/gu) ?? []);
  expect(written.length).toBeGreaterThan(10_000);
  expect([...new Set(written)].filter((letter) => !known.has(letter))).toEqual([]);
});

test('Chinese sentences have Chinese punctuation', () => {
  const wrong = /\p{Script=Han}[,.;:!?()]/u;
  expect(texts.flatMap(({ china = '', tc = '' }) => [china, tc].filter((words) => wrong.test(words)))).toEqual([]);
});
