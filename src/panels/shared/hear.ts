import type { PanelControl } from '../../core/PanelControl.ts';
import { stage } from '../../engine/index.ts';
import { type Answers, S2CMsgDefine } from '../../net/proto.gen.ts';

/** What a panel does when an answer of the server arrives. The managers know of it already. */
export type Hearing = { readonly [K in keyof Answers]?: (event: { readonly data: Answers[K] }) => void };

/** Lets a panel hear answers until it closes. The record stays the same, so that nothing is heard twice. */
export function hear(ctrl: PanelControl, answers: Hearing): void {
  for (const [name, answer] of Object.entries(answers))
    stage.on(String(S2CMsgDefine[name as keyof Answers]), answer, ctrl);
}
