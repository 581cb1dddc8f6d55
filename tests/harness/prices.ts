import { answers } from '../../server/host/answers.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { paying } from '../../src/net/proto.gen.ts';
import type { Thing } from '../../src/rules/things.ts';

/** Checks in every test that requests with a price say so in their message. Otherwise a second tap would pay twice. */
for (const [name, answer] of Object.entries(answers) as [string, (turn: Turn, request: never) => void][])
  if (!paying.has(name))
    Object.assign(answers, {
      [name](turn: Turn, request: never) {
        const { pay } = turn;
        const payNothing = (price: readonly Thing[]) => {
          if (price.some(({ count }) => count)) throw new Error(`${name} takes a price: mark it "pays" in proto/`);
          pay(price);
        };
        answer(Object.assign(turn, { pay: payNothing }), request);
      },
    });
