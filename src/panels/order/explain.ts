import { fill } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';

/** A sign in "ResourceUI", and its name and meaning in "Text". */
export type Explanation = readonly [picture: number, name: number, meaning: number];

/** Shows the meaning of a sign in the panel's box. */
export const explain = (root: Node, [picture, name, meaning]: Explanation): void =>
  fill(root, {
    Dialog: { visible: true },
    'Dialog.Icon': uiPicture(picture),
    'Dialog.Name': text(name),
    'Dialog.Desc': text(meaning),
  });
