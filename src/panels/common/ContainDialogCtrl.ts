import { Panel } from '../Panel.ts';
import { ContainDialogMethod } from './ContainDialogMethod.ts';

/** Shows the possible contents of a chest. In play by ear they are told without this panel. */
export class ContainDialogCtrl extends Panel<'ContainDialog'> {
  #dropId = 0;

  override onOpen(openArgs?: readonly [dropId: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) [this.#dropId] = openArgs;
    ContainDialogMethod.initUI(this.panel, this.#dropId);
  }
}
