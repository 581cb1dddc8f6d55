import { ControlConfig, PanelConfig, type PanelKey } from '../core/PanelConfig.ts';
import { ErrorDialogCtrl } from './common/ErrorDialogCtrl.ts';
import { InitCtrl } from './load/InitCtrl.ts';
import { LoadCtrl } from './load/LoadCtrl.ts';
import { PlainCtrl } from './PlainCtrl.ts';

/** The controller of each screen; the others only lead back. */
const controllers: typeof ControlConfig = {
  Init: InitCtrl,
  Load: LoadCtrl,
  ErrorDialog: ErrorDialogCtrl,
};

for (const key of Object.keys(PanelConfig) as PanelKey[]) ControlConfig[key] = controllers[key] ?? PlainCtrl;
