import { game } from '../core/game.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { text } from '../core/words.ts';
import { type Label, make, type Node, type NodeSpec, tweens } from '../engine/index.ts';

/** On the main street, where nobody can build, clear of the order board's desk. */
const PLACE = { x: 23.85, y: 34.15 } as const;

/** Milliseconds that the old title takes to go, and the new one to come. */
const TURN = 250;

/** Shows the town's title over its main street. A new title replaces the old one with an animation. */
export function showTownTitle(): void {
  const town = game.JsonTool.findRow('CityValueTitle', game.ServerManager.globalCityLevel);
  const cloth = town && (banner()?.child('Cloth') as Node | undefined);
  const label = cloth?.find<Label>('Label');
  if (!cloth || !label) return;
  const title = text(town.titleTextId);
  const change = () => void Object.assign(label, { text: title });
  if (!label.text) return change();
  if (label.text === title) return;
  tweens.finish(cloth.scale);
  tweens.to(cloth.scale, { y: 0 }, TURN, {
    done() {
      change();
      tweens.to(cloth.scale, { y: 1 }, TURN);
    },
  });
}

function banner(): Node | undefined {
  const town = game.BuildingManager.getUtil('Home');
  const layer = town?.getGridRoot().parentNode;
  const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.Town_Title);
  if (!layer || !prefab) return;
  const { x, y } = PLACE;
  return (
    layer.child('TownTitle') ??
    layer.add(
      Object.assign(make(prefab), town.gridToScreen(x, y), {
        name: 'TownTitle',
        anchorX: 0.5,
        anchorY: 1,
        zOrder: x + y,
        mouseEnabled: false,
      }),
    )
  );
}
