import { readFileSync } from 'node:fs';
import { createMp3Encoder, type WasmMediaEncoder } from 'wasm-media-encoders';
import type { Sound, Sounds } from '../../content/sounds/sound.ts';
import { inFile, leaveOnly, write } from './files.ts';
import { broughtTo, sourcesOf } from './sources.ts';

const from = 'content/sounds';
const to = 'resources/music';

/** The first bytes of a sound file, by its ending. */
const beginnings: Readonly<Record<string, RegExp>> = { wav: /^RIFF....WAVE/s, mp3: /^(ID3|\xff[\xe0-\xff])/ };

/** Writes each sound of content/sounds to a file, except for those that were replaced by recordings. */
export async function build(): Promise<void> {
  const encoder = await createMp3Encoder();
  const recorded = new Map(
    broughtTo(from, /\.(wav|mp3)$/, 'sounds are .wav or .mp3').map((file) => [file.replace(from, to), recording(file)]),
  );
  for (const [file, content] of recorded) write(file, content);
  const written = [...recorded.keys()];
  for (const [source, sounds] of await sourcesOf<Sounds>(from))
    for (const [name, compose] of Object.entries(sounds)) {
      const file = `${to}/${name}`;
      if (recorded.has(file)) continue;
      const sound = inFile(source, compose);
      write(file, name.endsWith('.mp3') ? mp3(sound, encoder) : wav(sound));
      written.push(file);
    }
  leaveOnly(written, to);
}

/** Plain samples, as whole numbers or fractions. The last number only says that the file has more details about them. */
const readable = [1, 3, 0xfffe];

/** A recording that browsers can play. */
export function recording(file: string): Buffer {
  const content = readFileSync(file);
  const ending = file.slice(-3);
  if (!beginnings[ending]?.test(content.toString('latin1', 0, 12)))
    throw new Error(`${file}: this isn't a .${ending} file, although its name says so`);
  if (ending === 'mp3') return content;
  const [format, data] = ['fmt ', 'data'].map((part) => content.indexOf(part, 12, 'latin1')) as [number, number];
  if (format < 0 || data < 0 || data + 8 >= content.length)
    throw new Error(`${file}: there is no sound in it; the file is damaged or empty`);
  if (!readable.includes(content.readUInt16LE(format + 8)))
    throw new Error(`${file}: browsers can't play compressed .wav files; save it as plain samples (PCM)`);
  return content;
}

const ears = ({ wave, right }: Sound) => (right ? [wave, right] : [wave]);

/** Plain samples of 16 bits, which every browser reads. */
export function wav(sound: Sound): Buffer {
  const channels = ears(sound);
  const frame = 2 * channels.length;
  const file = Buffer.alloc(44 + sound.wave.length * frame);
  file.write('RIFF', 0, 'latin1');
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8, 'latin1');
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20); // plain samples
  file.writeUInt16LE(channels.length, 22);
  file.writeUInt32LE(sound.rate, 24);
  file.writeUInt32LE(sound.rate * frame, 28);
  file.writeUInt16LE(frame, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36, 'latin1');
  file.writeUInt32LE(sound.wave.length * frame, 40);
  const samples = new Int16Array(file.buffer, 44);
  channels.forEach((wave, channel) => {
    wave.forEach((one, i) => {
      samples[i * channels.length + channel] = Math.round(one * 32767);
    });
  });
  return file;
}

/** A constant bit rate, because some browsers cut off the end of others. */
function mp3(sound: Sound, encoder: WasmMediaEncoder<'audio/mpeg'>): Buffer {
  const channels = ears(sound);
  encoder.configure({ sampleRate: sound.rate, channels: channels.length === 2 ? 2 : 1, bitrate: 32 });
  // The encoder reuses its memory, so each answer is copied.
  const body = Buffer.from(encoder.encode(channels));
  return Buffer.concat([body, Buffer.from(encoder.finalize())]);
}
