/** The whole client: the services of all rooms, and the controllers of the panels. */
import './core/services.ts';
import './dev/EditorTool.ts';
import './dev/MapPanelCtrl.ts';
import './managers/services.ts';
import './map/services.ts';
import './net/services.ts';
import './panels/first.ts';
