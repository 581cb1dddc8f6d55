import scene from '../../content/prefabs/Scene.ts';
import { game } from '../../src/core/game.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { clock, device, make, Node, stage } from '../../src/engine/index.ts';
import { TestDevices } from '../../tests/harness/devices.ts';
import { Fingers } from '../../tests/harness/fingers.ts';
import { TestTime } from '../../tests/harness/time.ts';
import type { Row } from '../bench.ts';
import { costOf } from '../cost.ts';
import '../../src/services.ts';

/** The time from the last touch of a swipe until the words go to the voice, in a list of 200 entries. */
export async function gesture(): Promise<Row[]> {
  const time = new TestTime();
  clock.use(time);
  new TestDevices();
  stage.root.add(make(scene));
  let lifted = 0;
  // This listener runs before the client's own.
  stage.on('release', () => {
    lifted = performance.now();
  });
  await game.JsonTool.loadConfigJsonFiles();
  game.TouchHandler.operationMode = TouchType.Accessibility;
  const ctrl = new PanelControl();
  ctrl.initialize('MainUI', new Node());
  ctrl.curButtonList = Array.from({ length: 200 }, (_, i) => ({ TTS: `Entry ${i}`, gameObj: { name: `Entry_${i}` } }));
  game.AccessHandler.setControllor(ctrl);

  const waits: number[] = [];
  device.speech.speak = () => waits.push(performance.now() - lifted);
  const fingers = new Fingers(time);
  for (let i = 0; i < 100; i++) await fingers.swipe('right');
  clock.use();
  return [{ name: 'a swipe until it speaks, in a list of 200, ms', value: costOf(waits), limit: 5 }];
}
