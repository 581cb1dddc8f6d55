import { ControlConfig, type PanelKey } from '../core/PanelConfig.ts';
import { PanelControl } from '../core/PanelControl.ts';
import { TouchType } from '../core/TouchType.ts';
import { frames, type Node } from '../engine/index.ts';

/** A trial of walking with a joystick. Nothing in the game leads here, so its parts are loaded only when it opens. */
export class MapPanelCtrl extends PanelControl {
  readonly type = TouchType.Joystick;

  override initialize(key: PanelKey, view: Node, parent?: PanelControl, parentArgs?: unknown): void {
    super.initialize(key, view, parent, parentArgs);
    import('./walking/scene.ts').then(({ buildScene }) => buildScene(view)).catch(console.error);
  }

  override onOpen(): void {
    this.panel.visible = true;
  }

  /** Gestures are the joystick's. */
  override onClick(): void {}
  override doubleClickEvent(): void {}
  override oneSwipeEvent(): void {}
  override doubleSwipeEvent(): void {}

  override onClose(): void {
    this.panel.visible = false;
    frames.clearAll(this);
  }
}

ControlConfig.MapPanel = MapPanelCtrl;
