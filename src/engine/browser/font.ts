import { device } from '../device.ts';
import { Label } from '../label.ts';
import { stage } from '../stage.ts';
import { addressOf } from './machine.ts';

/** Gives the page a font file under a name; several may share one. A large file freezes the picture for a moment. */
export async function useFont(name: string, url: string, weight = 'normal'): Promise<void> {
  const file = await device.read(url);
  if (!file) return;
  document.fonts.add(await new FontFace(name, file as Uint8Array<ArrayBuffer>, { weight }).load());
  Label.useFont(stage.root);
}

/** Adds characters beyond the Latin ones to a font. Their file is loaded at once, or when the first of them is drawn. */
export function extendFont(name: string, url: string, characters: string, isAtOnce: boolean): void {
  const face = new FontFace(name, `url("${addressOf(url)}")`, { unicodeRange: characters });
  document.fonts.add(face);
  // Latin texts already have their letters. Drawn anew, they would slow down the next opening of each panel.
  face.loaded.then(() => Label.useFont(stage.root, /[^\0-\u024f]/), console.error);
  if (isAtOnce) void face.load();
}

/** Whether the device has a Chinese font. Without one all characters look alike. */
export function writesChinese(): boolean {
  const [one, other] = ['中', '文'].map((character) => {
    const canvas = document.createElement('canvas');
    const pen = canvas.getContext('2d');
    if (pen) pen.font = '32px sans-serif';
    pen?.fillText(character, 0, 32);
    return canvas.toDataURL();
  });
  return one !== other;
}
