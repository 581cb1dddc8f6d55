import { area, make, Node, Script, type Touch } from '../../engine/index.ts';

const HOLE = { x: 100, y: 100, radius: 100 };
/** The radius of the hole. */
const SEEN = 50;

/** A veil with a hole. Taps in the hole go past the node. */
export class MaskTest extends Script {
  override awake(): void {
    this.node.on('tap', (touch: unknown) => console.log((touch as Touch).target?.name));
    const main = this.node.child('Main');
    if (!main) return;
    const { width, height } = main;
    const hitArea = area.without(area.rectangle(0, 0, width, height), area.circle(HOLE.x, HOLE.y, HOLE.radius));
    Object.assign(main, { mouseThrough: false, cached: true, hitArea });
    const veil = main.child('Mask') ?? main.add(Object.assign(new Node(), { name: 'Mask' }));
    veil.add(make({ type: 'Shape', alpha: 0.5, drawings: [{ rect: [0, 0, width, height], fill: '#000000' }] }));
    const hole = main.child('Circle') ?? main.add(Object.assign(new Node(), { name: 'Circle' }));
    Object.assign(hole, { x: HOLE.x, y: HOLE.y, erase: true });
    hole.add(make({ type: 'Shape', drawings: [{ circle: [0, 0, SEEN], fill: '#ffffff' }] }));
  }
}
