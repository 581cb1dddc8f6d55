import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { fill } from '../shared/fill.ts';

/** A sign in "ResourceUI", and its name and meaning in "Text". */
export type Explanation = readonly [picture: number, name: number, meaning: number];

/** Opens the box of the panel that says what a sign means. */
export const explain = (root: Node, [picture, name, meaning]: Explanation): void =>
  fill(root, {
    Dialog: { visible: true },
    'Dialog.Icon': uiPicture(picture),
    'Dialog.Name': text(name),
    'Dialog.Desc': text(meaning),
  });
