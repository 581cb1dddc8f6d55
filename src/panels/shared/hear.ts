import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { stage } from '../../engine/index.ts';
import { type Answers, S2CMsgDefine } from '../../net/proto.gen.ts';
import type { Hearing } from '../Panel.ts';

/** Lets a panel hear answers until it closes. Repeated calls with the same record count once. */
export function hear(ctrl: PanelControl, answers: Hearing): void {
  for (const [name, answer] of Object.entries(answers)) {
    const id = String(S2CMsgDefine[name as keyof Answers]);
    stage.on(id, answer, ctrl);
    stage.on(id, showAnew, ctrl);
  }
}

/** Prices on the screen may have changed. */
const showAnew = () => game.Perception.showAnew();
