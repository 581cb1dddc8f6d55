import { game } from './game.ts';
import type { Picture } from './named.gen.ts';

/** The address of an interface picture, by its row of "ResourceUI"; empty when there is none. */
export const uiPicture = (id: Picture | 0): string => (id && game.JsonTool.getExcelData('ResourceUI', id)?.url) || '';

/** The same of an item, a row of "ResourceItem". */
export const itemPicture = (id = 0): string => (id && game.JsonTool.getExcelData('ResourceItem', id)?.url) || '';

export const currencyPicture = (id: number): string => itemPicture(game.JsonTool.getExcelData('CurrencyCfg', id)?.icon);

/** Markup for the picture of an item or a currency within a text. */
export function pictureOf(thing: { readonly icon: number } | undefined, size = 30): string {
  const url = itemPicture(thing?.icon);
  return url ? `<img src='${url}' width='${size}' height='${size}'/>` : '';
}

/** The picture of a person, by its row of "ResourceCharacter"; empty when there is none. */
export const portrait = (id: number | undefined): string =>
  (id && game.JsonTool.getExcelData('ResourceCharacter', id)?.url) || '';
