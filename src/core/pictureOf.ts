import { itemPicture } from './uiPicture.ts';

/** Markup for the picture of an item or a currency within a text. */
export function pictureOf(thing: { readonly icon: number } | undefined, size = 30): string {
  const url = itemPicture(thing?.icon);
  return url ? `<img src='${url}' width='${size}' height='${size}'/>` : '';
}
