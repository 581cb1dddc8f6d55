import { Picture, type Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { OrderState } from '../../rules/orders.ts';

/** Signs for orders for which friends were asked. */
export const helpSigns: { readonly [state in OrderState]?: number } = {
  [OrderState.Asked]: Picture.helpRequested,
  [OrderState.Helped]: Picture.helpGiven,
};

/** Shows what a sign means. */
export const explain = (root: Node, [picture, name, meaning]: readonly [Picture, Show, Show]): void =>
  fill(root, {
    Dialog: { visible: true },
    'Dialog.Icon': uiPicture(picture),
    'Dialog.Name': text(name),
    'Dialog.Desc': text(meaning),
  });
