import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Sound, Sounds } from '../../content/sounds/sound.ts';
import { filesIn, write } from './files.ts';

/** Plays each sound of content/sounds into a file of its own. */
export async function build(): Promise<void> {
  for (const file of filesIn('content/sounds')) {
    const { default: sounds = {} } = (await import(pathToFileURL(resolve(file)).href)) as { default?: Sounds };
    for (const [name, compose] of Object.entries(sounds)) write(`resources/music/${name}`, wav(compose()));
  }
}

/** One channel of 16-bit samples, which every browser reads. */
export function wav({ rate, wave }: Sound): Buffer {
  const file = Buffer.alloc(44 + wave.length * 2);
  file.write('RIFF', 0, 'latin1');
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8, 'latin1');
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20); // plain samples
  file.writeUInt16LE(1, 22); // one channel
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36, 'latin1');
  file.writeUInt32LE(wave.length * 2, 40);
  wave.forEach((one, i) => {
    file.writeInt16LE(Math.round(one * 32767), 44 + i * 2);
  });
  return file;
}
