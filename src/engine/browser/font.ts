import { device } from '../device.ts';
import { Label } from '../label.ts';
import { stage } from '../stage.ts';

/**
 * Makes a font file known to the page under a name. A missing one leaves the system's own font in its place.
 * Taking in a large one halts the picture, so it can wait for a good moment.
 */
export async function useFont(name: string, url: string, moment?: Promise<void>): Promise<void> {
  const file = await device.read(url);
  await moment;
  if (!file) return;
  document.fonts.add(await new FontFace(name, file as Uint8Array<ArrayBuffer>).load());
  Label.useFont(stage.root);
}
