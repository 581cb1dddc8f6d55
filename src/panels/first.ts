import { ControlConfig } from '../core/PanelConfig.ts';
import { ErrorDialogCtrl } from './common/ErrorDialogCtrl.ts';
import { InitCtrl } from './load/InitCtrl.ts';
import { LoadCtrl } from './load/LoadCtrl.ts';
import { MainUICtrl } from './main/MainUICtrl.ts';

/** Controllers that every player needs on the way to the town. The others load later, so these come sooner. */
const controllers: typeof ControlConfig = {
  Init: InitCtrl,
  Load: LoadCtrl,
  MainUI: MainUICtrl,
  ErrorDialog: ErrorDialogCtrl,
};

Object.assign(ControlConfig, controllers);
