import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import { loader, make, type NodeSpec, stage } from '../../engine/index.ts';

export class InitCtrl extends PanelControl {
  async open(): Promise<void> {
    const prefab = 'resources/prefabs/panel/load/Init.lh';
    const texts = 'resources/excel/TextLoad.json';
    await Promise.all([loader.load([prefab], 'prefab'), loader.load([texts], 'json')]);
    this.panel = stage.root.add(make(loader.get<NodeSpec>(prefab) as NodeSpec));
    const rows = loader.get<Record<string, { english: string }>>(texts);
    this.curButtonList = [{ TTS: rows?.[1]?.english ?? '', gameObj: { name: 'StartButton' } }];
    game.AccessHandler.controllor = this;
  }

  override onClick(): void {
    game.WebSocketManager.StartConnect('127.0.0.1', 1, () => {});
  }
}
