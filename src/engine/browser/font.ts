import { device } from '../device.ts';
import { Label } from '../label.ts';
import { stage } from '../stage.ts';
import { addressOf } from './machine.ts';

/** Gives the page a font file under a name; several may share one. A large file halts the picture for a moment. */
export async function useFont(name: string, url: string): Promise<void> {
  const file = await device.read(url);
  if (!file) return;
  document.fonts.add(await new FontFace(name, file as Uint8Array<ArrayBuffer>).load());
  Label.useFont(stage.root);
}

/** Adds letters to a font. Their file is loaded at once, or when the first of them is drawn. */
export function extendFont(name: string, url: string, letters: string, isAtOnce: boolean): void {
  const face = new FontFace(name, `url("${addressOf(url)}")`, { unicodeRange: letters });
  document.fonts.add(face);
  face.loaded.then(() => Label.useFont(stage.root), console.error);
  if (isAtOnce) void face.load();
}

/** Whether the machine has Chinese letters of its own. Without them all look alike. */
export function writesChinese(): boolean {
  const [one, other] = ['中', '文'].map((letter) => {
    const canvas = document.createElement('canvas');
    const pen = canvas.getContext('2d');
    if (pen) pen.font = '32px sans-serif';
    pen?.fillText(letter, 0, 32);
    return canvas.toDataURL();
  });
  return one !== other;
}
