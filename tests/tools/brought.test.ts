import fs, { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createCanvas } from '@napi-rs/canvas';
import { afterAll, expect, onTestFinished, test, vi } from 'vitest';
import { box, picture } from '../../content/art/draw.ts';
import type { Move, Skeleton } from '../../content/skeletons/skeleton.ts';
import { writeAtlas } from '../../tools/build/atlas.ts';
import { checkFigures } from '../../tools/build/figures.ts';
import { remembered, write } from '../../tools/build/files.ts';
import { painted } from '../../tools/build/pictures.ts';
import { skel } from '../../tools/build/skel.ts';
import { recording, wav } from '../../tools/build/sounds.ts';
import { broughtTo } from '../../tools/build/sources.ts';
import { isLeftOut } from '../../tools/build/unused.ts';

const folder = mkdtempSync(join(tmpdir(), 'brought-'));
afterAll(() => rmSync(folder, { recursive: true }));

const figure = `${folder}/girl.skel`;
const hair = { picture: picture(20, 20, box(0, 0, 20, 20, 0, '#000')), joint: [10, 10] } as const;

/** A figure of one part that moves in one way. */
const moving = (move: Move): Skeleton => ({
  width: 20,
  height: 20,
  bones: [{ name: 'head', x: 0, y: 0 }],
  slots: [{ bone: 'head', part: 'hair' }],
  parts: { hair },
  animations: { Idle: { seconds: 1, moves: { head: move } } },
});

test('an added figure is refused if the client could not play it', async () => {
  const girl = moving({ shift: (t) => [t, 0] });
  const bytes = skel(girl);
  writeFileSync(figure, bytes);
  const [atlas = '', page = ''] = await writeAtlas(`${folder}/girl.atlas`, new Map([['hair', hair.picture]]));
  const { Idle } = girl.animations;
  const check = (files = [figure, atlas, page], animations = { Idle }) =>
    checkFigures(files, { girl: { ...girl, animations } as Skeleton });

  check();
  expect(() => check([figure, page])).toThrow(`${figure}: there is no ${atlas}`);
  expect(() => check([figure, atlas])).toThrow(`${figure}: there is no ${page}`);
  expect(() => check([atlas, page])).toThrow(`${atlas}: no .skel uses it`);
  const pages = readFileSync(atlas, 'utf8');
  writeFileSync(atlas, pages.replace('filter:', 'pma:true\nfilter:'));
  expect(() => check()).toThrow(`${figure}: its edges would be dark; pack its pages without "Premultiply alpha"`);
  writeFileSync(atlas, pages);
  writeFileSync(figure, bytes.subarray(0, 60));
  expect(() => check()).toThrow(`${figure}: the file is damaged`);
  writeFileSync(figure, bytes);
  expect(() => check(undefined, { Idle, Run: Idle } as never)).toThrow(`${figure}: there is no animation Run`);
  // Only the number of its kind tells a slant from a shift.
  const kind = bytes.findIndex((byte, i) => byte !== skel(moving({ stretch: (t) => [t, 0] }))[i]);
  writeFileSync(figure, bytes.with(kind, 7));
  expect(() => check()).toThrow(`${figure}: the client doesn't support Shear timelines (Idle)`);
  writeFileSync(figure, bytes.with(11, 49));
  expect(() => check()).toThrow(`${figure}: this isn't a figure from Spine 4.2`);
});

test('the client supports pictures on bones, and nothing else', () => {
  const kinds = ['Region', 'Mesh', 'Clipping', 'Path', 'Point', 'BoundingBox'];
  expect(kinds.filter((kind) => !isLeftOut(`${kind}Attachment`))).toEqual(['Region']);
  expect(['Ik', 'Transform', 'Path', 'Physics'].filter((kind) => !isLeftOut(`${kind}Constraint`))).toEqual([]);
});

test('an added picture is refused if players would not see all of it', async () => {
  const file = join(folder, 'hat.png');
  const bring = (bytes: Uint8Array) => {
    writeFileSync(file, bytes);
    return painted(file);
  };
  const hat = createCanvas(300, 200);
  for (const whole of [hat.toBuffer('image/png'), hat.toBuffer('image/webp'), hat.toBuffer('image/jpeg')])
    await expect(bring(whole)).resolves.toMatchObject({ width: 300, height: 200 });
  for (const cut of [hat.toBuffer('image/png'), hat.toBuffer('image/webp')])
    await expect(bring(cut.subarray(0, -20))).rejects.toThrow(
      `${file}: this isn't a picture, or a part of it is missing`,
    );
  await expect(bring(createCanvas(5000, 10).toBuffer('image/png'))).rejects.toThrow('5000 × 10 pixels are too many');
  rmSync(file);
});

test('an added recording is refused if browsers could not play it', () => {
  const file = join(folder, 'ring.wav');
  const bring = (bytes: Uint8Array) => {
    writeFileSync(file, bytes);
    return () => recording(file);
  };
  const ring = wav({ wave: new Float32Array(9), rate: 8000 });
  expect(bring(ring)()).toEqual(ring);
  for (const end of [30, 44]) expect(bring(ring.subarray(0, end))).toThrow(`${file}: there is no sound in it`);
  // The number of a common kind of compression.
  expect(bring(Uint8Array.from(ring).with(20, 2))).toThrow("browsers can't play compressed .wav files");
  expect(bring(Uint8Array.from(ring).with(0, 1))).toThrow("this isn't a .wav file");
  rmSync(file);
});

test('a damaged record of the last build counts as empty', () => {
  const memory = join(folder, 'build.json');
  for (const text of ['', '{"font":{"se']) {
    writeFileSync(memory, text);
    expect(remembered(memory)).toEqual({});
  }
  rmSync(memory);
});

test('a file that can’t be written is reported in plain words', () => {
  expect(() => write(folder, '')).toThrow(`${folder} can't be written: a folder has this name.`);
});

test('a file that a virus scanner still holds is written once it lets go', () => {
  const renames = vi.spyOn(fs, 'renameSync').mockImplementationOnce(() => {
    throw Object.assign(new Error('held'), { code: 'EPERM' });
  });
  syncBuiltinESMExports();
  onTestFinished(() => {
    renames.mockRestore();
    syncBuiltinESMExports();
  });
  const file = join(folder, 'held.json');
  write(file, '{}');
  expect(readFileSync(file, 'utf8')).toBe('{}');
  rmSync(file);
});

test('a file that the build does not read is reported', () => {
  for (const name of ['README.md', '.DS_Store', 'tap.ts', 'tap.wav']) writeFileSync(join(folder, name), '');
  const sounds = () => broughtTo(folder, /\.(wav|skel|atlas|webp)$/, 'sounds are .wav');
  expect(sounds()).toContain(`${folder}/tap.wav`);
  for (const name of ['tap.ogg', 'ring.WAV']) writeFileSync(join(folder, name), '');
  expect(sounds).toThrow(`${folder}/ring.WAV: sounds are .wav, in lower case\n${folder}/tap.ogg: sounds are .wav`);
});
