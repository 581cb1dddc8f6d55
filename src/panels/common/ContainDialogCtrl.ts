import { Panel } from '../Panel.ts';
import { ContainDialogMethod } from './ContainDialogMethod.ts';

/** Shows players by sight what a chest can hold; the others hear it where they are. */
export class ContainDialogCtrl extends Panel {
  #dropId = 0;

  override onOpen(openArgs?: readonly [dropId: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) [this.#dropId] = openArgs;
    ContainDialogMethod.initUI(this.panel, this.#dropId);
  }
}
