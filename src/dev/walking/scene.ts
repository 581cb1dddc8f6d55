import { game } from '../../core/game.ts';
import { frames, Node, stage } from '../../engine/index.ts';
import { Character2, Floor } from './Character2.ts';
import { WATER } from './DistanceCalculator.ts';
import { JoystickHandler } from './JoystickHandler.ts';
import { LoopingBackground } from './LoopingBackground.ts';
import { TiledMap } from './TiledMap.ts';

const BACKGROUND = 'resources/bg.png';

/** A ground to walk on, with zones that sound; an empty box without a map. */
export async function buildScene(view: Node, key = 'test_02'): Promise<Character2 | undefined> {
  const map = await new TiledMap().createTiledMap(key, view);
  if (!map) return;
  map.node.y = stage.height - 1.5 * map.node.height;

  const player = view.add(Object.assign(new Node(), { name: 'player' }));
  player.resize(80, 100);
  const character = player.attach(new Character2());
  character.createCamera2D(view, map.node);
  JoystickHandler.getInstance().addEvent();
  map.setPlayer(player);
  map.initAllObjectLayer();
  for (const zone of map.zones) {
    zone.onEnter = (label) => enter(character, label, true);
    zone.onExit = (label) => enter(character, label, false);
  }
  void addBackground(view, player);
  return character;
}

function enter(character: Character2, label: string, isInside: boolean): void {
  if (label === WATER) character.walkFloor = isInside ? Floor.Water : Floor.Normal;
  else {
    console.log(label);
    character.changeState(isInside ? 'Attack' : 'Run');
  }
}

async function addBackground(view: Node, player: Node): Promise<void> {
  const picture = await game.ResourceManager.load<{ width: number; height: number }>(BACKGROUND);
  if (!picture || view.destroyed) return;
  const height = stage.height - (player.parentNode?.y ?? 0);
  const size = { width: (picture.width * height) / picture.height, height };
  const background = new LoopingBackground(view, BACKGROUND, size);
  frames.each(view, () => background.bgMoveByJoystick(player, JoystickHandler.getInstance().getDirection()[0]));
}
