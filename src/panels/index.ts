import { game } from '../core/game.ts';
import { ControlConfig, type PanelKey } from '../core/PanelConfig.ts';
import * as controllers from './controllers.ts';
import './guide/start.ts';

/** Panels whose controllers aren't in `controllers.ts`. */
type Other = 'MapPanel' | 'Dialog_2' | 'Init' | 'Load' | 'MainUI' | 'ErrorDialog';

/** Every other panel needs its controller there. */
type Listed = { readonly [K in Exclude<PanelKey, Other> as `${K}Ctrl`]: unknown };

for (const [name, controller] of Object.entries(controllers satisfies Listed))
  ControlConfig[name.replace(/Ctrl$/, '') as PanelKey] = controller;
ControlConfig.Dialog_2 = controllers.DialogCtrl;
game.PanelManager.later = undefined;
