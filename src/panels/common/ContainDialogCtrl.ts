import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import { ContainDialogMethod } from './ContainDialogMethod.ts';

/** Shows players by sight what a chest can hold; the others hear it where they are. */
export class ContainDialogCtrl extends PanelControl {
  #dropId = 0;

  override onOpen(openArgs?: readonly [dropId: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) [this.#dropId] = openArgs;
    ContainDialogMethod.initUI(this.panel, this.#dropId);
  }

  override onClick({ name }: { name: string }): void {
    if (name === 'BackButton') game.PanelManager.closePanelAndOpenParent(this);
  }
}
