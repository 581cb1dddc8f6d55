import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { type Actions, Panel } from '../Panel.ts';
import { type ErrorCode, ErrorDialogMethod } from './ErrorDialogMethod.ts';

interface ErrorArgs {
  readonly errorCode?: ErrorCode;
  /** The answer of the account service. */
  readonly errorMsg?: unknown;
}

/** The client can't go on. The player is told why, and starts again from "Load". */
export class ErrorDialogCtrl extends Panel<'ErrorDialog'> {
  /** Only the button leads out. */
  protected override readonly deadEnds = [Direction.Up, Direction.Down];
  override isUnasked = true;
  protected override readonly foundIn = { TextBox: 'ConfirmButton' };

  errorCode: ErrorCode = 0;
  errorArgs: ErrorArgs | null = null;

  override onOpen(openArgs?: ErrorCode | ErrorArgs): void {
    super.onOpen(openArgs);
    if (typeof openArgs === 'object') this.errorArgs = openArgs;
    this.errorCode = (typeof openArgs === 'object' ? openArgs.errorCode : openArgs) || this.errorCode;
    game.Utilities.showLoading(false);
    const spoken = ErrorDialogMethod.initTextUI(this.panel, this.errorCode, this.errorArgs?.errorMsg);
    this.curButtonList = [{ TTS: spoken, gameObj: { name: 'ConfirmButton' } }];
    this.firstTTS();
  }

  protected override closed(): void {
    this.errorCode = 0;
    this.errorArgs = null;
  }

  protected override readonly actions: Actions = {
    ConfirmButton: () => {
      game.PanelManager.destroyPanel('ErrorDialog');
      game.PanelManager.openPanel('Load');
    },
  };
}
