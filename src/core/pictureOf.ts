import { itemPicture } from './uiPicture.ts';

/** The picture of an item or a currency, to stand within a text. */
export function pictureOf(thing: { readonly icon: number } | undefined, size = 30): string {
  const url = itemPicture(thing?.icon);
  return url ? `<img src='${url}' width='${size}' height='${size}'/>` : '';
}
