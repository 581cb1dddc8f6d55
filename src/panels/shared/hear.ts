import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { stage } from '../../engine/index.ts';
import { type Answers, S2CMsgDefine } from '../../net/proto.gen.ts';

/** What a panel does when an answer of the server arrives. The managers know of it already. */
export type Hearing = { readonly [K in keyof Answers]?: (event: { readonly data: Answers[K] }) => void };

/** Lets a panel hear answers until it closes. The record stays the same, so that nothing is heard twice. */
export function hear(ctrl: PanelControl, answers: Hearing): void {
  for (const [name, answer] of Object.entries(answers)) {
    const id = String(S2CMsgDefine[name as keyof Answers]);
    stage.on(id, answer, ctrl);
    stage.on(id, showAnew, ctrl);
  }
}

/** Other prices may show now. */
const showAnew = () => game.Perception.showAnew();
