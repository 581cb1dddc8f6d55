import { game } from '../core/game.ts';
import { ControlConfig, type PanelKey } from '../core/PanelConfig.ts';
import * as controllers from './controllers.ts';
import './guide/start.ts';

for (const [name, controller] of Object.entries(controllers))
  ControlConfig[name.replace(/Ctrl$/, '') as PanelKey] = controller;
ControlConfig.Dialog_2 = controllers.DialogCtrl;
game.PanelManager.later = undefined;
