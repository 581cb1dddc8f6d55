import type { FocusItem } from './FocusItem.ts';
import { game } from './game.ts';

/** Words on the screen, a row of "Text". */
export const text = (id: number, ...values: unknown[]): string => game.StringUtil.getString('Text', id, ...values);

/** Words that are heard, a row of "TextTTS". */
export const spoken = (id: number, ...values: unknown[]): string => game.StringUtil.getString('TextTTS', id, ...values);

/** Words of the start, a row of "TextLoad": they are there before most tables are. */
export const early = (id: number, ...values: unknown[]): string => game.StringUtil.getString('TextLoad', id, ...values);

/** Words of the start that are heard, a row of "TextTTSLoad". */
export const earlySpoken = (id: number, ...values: unknown[]): string =>
  game.StringUtil.getString('TextTTSLoad', id, ...values);

/** Why the server refuses, a row of "TextErrorCode". */
export const errorText = (code: number): string => game.StringUtil.getString('TextErrorCode', code);

/** What a thing is called. */
export const nameOf = (row?: { readonly nameId: number }): string =>
  row ? game.StringUtil.getString('TextItem', row.nameId) : '';

/** An entry of the spoken list, for the node of this name. Its parts are spoken one after the other. */
export const entry = (name: string, ...parts: (string | number)[]): FocusItem => ({
  TTS: parts.join(','),
  gameObj: { name },
});
