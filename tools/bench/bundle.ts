import { gzipSync } from 'node:zlib';
import { clock } from '../../src/engine/index.ts';
import { Player } from '../../tests/harness/player.ts';
import type { Row } from '../bench.ts';
import { bundle, loadOf, sizeOf } from '../build/client.ts';
import { disk } from '../headless.ts';

/** The size of the client's code, which must load quickly on a phone. */
export async function bundleSize(): Promise<Row[]> {
  const stage = await bundle(['src/engine/index.ts', 'src/engine/browser/start.ts'], { write: false });
  const client = await bundle('index.html', { write: false });
  return [
    { name: 'KB of JavaScript that the stage alone loads', value: loadOf(stage) / 1000, limit: 200 },
    { name: 'KB of JavaScript before the first screen', value: loadOf(client) / 1000, limit: 300 },
    { name: 'KB of JavaScript in all', value: sizeOf(client) / 1000, limit: 462 },
  ];
}

/** The bytes until a new player can choose a server. The font comes later. */
export async function firstLoad(): Promise<Row[]> {
  const { read } = disk;
  let files = 0;
  let bytes = 0;
  disk.read = async (url) => {
    const file = await read(url);
    files++;
    bytes += file ? Math.min(file.length, gzipSync(file).length) : 0;
    return file;
  };
  const player = new Player();
  await player.open('sdkId=1&ai=pannock_oversea&channel=google&ticket=new&vemo_language=en&istouch=0');
  await player.wait(4000);
  // The server page also loads the pictures of the town, which don't count here.
  disk.read = read;
  await player.tap('Agreement.Bottom.ConfirmButton');
  await player.wait(1000);
  clock.use();
  if (!player.texts('Main').includes('Start')) throw new Error('The server page does not show');
  return [
    { name: 'KB of resources before the server page', value: bytes / 1000, limit: 1200 },
    { name: 'files of them', value: files, limit: 60 },
  ];
}
