import { game } from './game.ts';

/** The picture of an item or a currency, to stand within a text. */
export function pictureOf(thing: { readonly icon: number } | undefined, size = 30): string {
  const url = thing && game.JsonTool.getExcelData('ResourceItem', thing.icon)?.url;
  return url ? `<img src='${url}' width='${size}' height='${size}'/>` : '';
}
