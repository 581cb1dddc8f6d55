import { vi } from 'vitest';
import scene from '../../content/prefabs/Scene.ts';
import buttonName from '../../content/prefabs/ui/common/ButtonName.ts';
import { game, newGame, service } from '../../src/core/game.ts';
import { ControlConfig, PanelConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { PrefabsConfig } from '../../src/core/resourceLists.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { device, loader, type NodeSpec } from '../../src/engine/index.ts';
import { TestDevices } from './devices.ts';
import { Fingers } from './fingers.ts';
import { newStage } from './stage.ts';
import '../../src/core/services.ts';

/** The main screen is there at once, and without a sound. */
const asMain = (Control: new () => PanelControl) =>
  class extends Control {
    override readonly comesNearer = false;
    override get openSound(): number {
      return 0;
    }
  };

/** The game's frame with panels of the test, and without a server. Texts are spoken and shown as "table id". */
export class Frame {
  readonly time = newStage();
  readonly fingers = new Fingers(this.time);
  readonly devices = new TestDevices();
  readonly #prefabs: Record<string, NodeSpec> = {
    'resources/prefabs/Scene.lh': scene,
    [PrefabsConfig.ButtonName]: buttonName,
  };
  #sounds: number[] = [];

  /** Starts it for play by ear or by sight, or before the client knows which (0). */
  static async start(mode: TouchType.Accessibility | TouchType.Common | 0 = TouchType.Accessibility): Promise<Frame> {
    const frame = new Frame();
    await game.Main.start();
    await game.ResourceManager.load(PrefabsConfig.ButtonName);
    await frame.time.advance(0);
    if (mode) game.TouchHandler.operationMode = mode;
    frame.played();
    return frame;
  }

  constructor() {
    newGame();
    loader.reset();
    const { read } = device;
    device.read = async (url) =>
      this.#prefabs[url] ? new TextEncoder().encode(JSON.stringify(this.#prefabs[url])) : read(url);
    service('LoginManager', () => ({ getLoad: () => true, getPlatformInfo: () => ({ sdkId: 1 }) }) as never);
    service('RookieManager', () => ({ isRookie: () => false, checkWeakGuide() {} }) as never);
    service('RoleManager', () => ({ getRoleId: () => 1 }) as never);
    service('ChatManager', () => ({ closeSystemNotice() {} }) as never);
    service('SoundManager', () => ({ playEffectById: (id: number) => this.#sounds.push(id) }) as never);
    vi.spyOn(game.StringUtil, 'getString').mockImplementation((table, id) => `${table} ${id}`);
    for (const key of ['Init', 'MainUI'] as const) this.add(key, PanelControl);
  }

  add(key: PanelKey, Control: new () => PanelControl, ...nodes: NodeSpec[]): void {
    ControlConfig[key] = key === 'MainUI' ? asMain(Control) : Control;
    this.#prefabs[PanelConfig[key]] = { type: 'Node', width: 720, height: 1560, nodes };
  }

  /** Opens a panel, and waits for its prefab. */
  async open<C extends PanelControl>(...opening: Parameters<typeof game.PanelManager.openPanel>): Promise<C> {
    game.PanelManager.openPanel(...opening);
    await this.time.advance(0);
    return game.PanelManager.getPanelCtrl(opening[0]) as C;
  }

  /** The speeches since the last call. */
  heard(): string[] {
    return this.devices.spoken.splice(0).map(({ text }) => text);
  }

  /** The requested sounds since the last call. */
  played(): number[] {
    return this.#sounds.splice(0);
  }
}
