import { device } from '../device.ts';

/** Makes a font file known to the page under a name. A missing one leaves the system's own font in its place. */
export async function useFont(name: string, url: string): Promise<void> {
  const file = await device.read(url);
  if (file) document.fonts.add(await new FontFace(name, file as Uint8Array<ArrayBuffer>).load());
}
