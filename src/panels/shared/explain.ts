import type { Picture, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';

/** Shows what a sign means, in the box "Dialog" of a panel. */
export const explain = (root: Node, [picture, name, meaning]: readonly [Picture, Show, Show]): void =>
  fill(root, {
    Dialog: { visible: true },
    'Dialog.Icon': uiPicture(picture),
    'Dialog.Name': text(name),
    'Dialog.Desc': text(meaning),
  });
