import { at, color, inked, line, outline, path, picture } from '../art/draw.ts';
import { cuff, girth, hand, limb, sleeve, trunk } from '../art/people/clothes.ts';
import { eyes, headSize } from '../art/people/face.ts';
import { behind } from '../art/people/hair.ts';
import { cloth, type Person } from '../art/people/person.ts';
import { head, sight } from '../art/people/portrait.ts';
import { things } from '../art/people/things.ts';
import type { Move, Part, Skeleton } from './skeleton.ts';

const rim = 5;

/** The trunk of a portrait stands in the street at this size. */
const scale = 0.48;

/** How long the legs are. */
const height = ({ age, build }: Person) => (age === 'child' ? 68 : age === 'old' ? 82 : build === 'slim' ? 104 : 92);

function parts(who: Person): Record<string, Part> {
  const legs = height(who);
  const skull = (shapes: string): Part => ({
    joint: [156, 246],
    picture: picture(312, 346, at(156, 246, inked(rim, shapes), headSize(who))),
  });
  return {
    arm: {
      joint: [28, 20],
      picture: picture(
        56,
        106,
        inked(rim, hand(28, 84, who, 12)),
        limb('M28 20V66', 24, sleeve(who), rim),
        limb('M28 67V68', 22, cuff(who), rim),
      ),
    },
    leg: {
      joint: [28, 14],
      picture: picture(
        64,
        legs + 20,
        inked(
          rim,
          path(`M10 8H46L43 ${legs - 4}H13Z`, cloth[who.legs]),
          path(`M9 ${legs + 14}Q7 ${legs - 8} 24 ${legs - 8}H40Q59 ${legs - 4} 59 ${legs + 14}Z`, color.brownDark),
        ),
        path(`M16 ${legs + 13}H52`, 'none', outline(4, color.brownLight)),
      ),
    },
    body: {
      joint: [80, 112],
      picture: picture(160, 210, at(80, 8, inked(rim / scale, skirt(who, legs), trunk(who)), scale)),
    },
    ...(behind(who) ? { behind: skull(behind(who)) } : {}),
    ...(who.cane ? { cane: { joint: [20, 20], picture: picture(90, legs + 36, at(20, 20, cane(legs + 6))) } } : {}),
    head: skull(head(who)),
    hand: { joint: [16, 16], picture: picture(32, 32, inked(rim, hand(16, 16, who, 12))) },
    eyes: { joint: [84, 34], picture: picture(168, 68, at(84, 34, eyes(who))) },
    thing: { joint: [66, 126], picture: picture(140, 210, at(66, 126, things[who.thing], 0.74)) },
  };
}

/** Reaches from the hand to the ground one step ahead. */
const cane = (length: number) =>
  line(`M-4 -14L48 ${length}`, 12, color.brown) +
  line(`M-4 -14L48 ${length}`, 6, color.white) +
  line(`M38 ${length - 22}L48 ${length}`, 6, color.red);

/** The lower half of a robe, down to the shoes. */
function skirt(who: Person, legs: number): string {
  if (!who.long) return '';
  const [, hem] = girth(who);
  const low = 212 + (legs - 24) / scale;
  return (
    path(
      `M${-hem} 200Q${-hem - 4} ${low - 60} ${-hem - 16} ${low}Q0 ${low + 26} ${hem + 16} ${low}Q${hem + 4} ${low - 60} ${hem} 200Z`,
      cloth[who.wears],
    ) + path(`M-30 240L-38 ${low}M34 240L44 ${low}`, 'none', { 'stroke-width': 7, 'stroke-opacity': 0.35 })
  );
}

const wave =
  (size: number, turns = 1, late = 0) =>
  (t: number) =>
    size * Math.sin(2 * Math.PI * (turns * t - late));

/** A bob upwards, `turns` times in one round. */
const bob =
  (size: number, turns = 1) =>
  (t: number): [number, number] => [0, size * Math.abs(Math.sin(Math.PI * turns * t))];

/** Open eyes that close for a moment before the round ends. */
const blink = (t: number): [number, number] => [1, t > 0.88 && t < 0.96 ? 0.1 : 1];

const open = ({ eyes: kind }: Person) => kind === 'open' || kind === 'lashes' || kind === 'keen';

/** Stands, runs and cheers, with the thing of the trade in hand. */
export function figure(who: Person): Skeleton {
  const [chest] = girth(who);
  const shoulder = chest * scale + 6;
  const legs = height(who);
  /** The hand with the cane stays down; only its tip sweeps the ground. */
  const free = (turn: (t: number) => number): Record<string, Move> =>
    who.cane ? { arm_back: { turn: wave(3, 1, 0.1) }, cane: { turn: wave(7) } } : { arm_back: { turn } };
  return {
    width: 230,
    height: legs + 318,
    bones: [
      { name: 'root', x: 0, y: 0 },
      { name: 'hips', parent: 'root', x: 0, y: legs },
      { name: 'body', parent: 'hips', x: 0, y: -8 },
      { name: 'head', parent: 'body', x: 0, y: 104 },
      { name: 'eyes', parent: 'head', x: sight.x, y: -sight.y },
      { name: 'arm_back', parent: 'body', x: shoulder, y: 82 },
      { name: 'arm_front', parent: 'body', x: -shoulder, y: 82 },
      { name: 'thing', parent: 'arm_front', x: 0, y: -62 },
      ...(who.cane ? [{ name: 'cane', parent: 'arm_back', x: 0, y: -62 }] : []),
      { name: 'leg_back', parent: 'hips', x: 22, y: 0 },
      { name: 'leg_front', parent: 'hips', x: -22, y: 0 },
    ],
    slots: [
      ...(behind(who) ? [{ bone: 'head', part: 'behind' }] : []),
      ...(who.cane ? [{ bone: 'cane', part: 'cane' }] : []),
      { bone: 'arm_back', part: 'arm' },
      { bone: 'leg_back', part: 'leg' },
      { bone: 'leg_front', part: 'leg' },
      { bone: 'body', part: 'body' },
      { bone: 'head', part: 'head' },
      { bone: 'eyes', part: 'eyes' },
      { bone: 'arm_front', part: 'arm' },
      { bone: 'thing', part: 'thing' },
      { bone: 'thing', part: 'hand' },
    ],
    parts: parts(who),
    animations: {
      Idle: {
        seconds: 3,
        moves: {
          body: { stretch: (t) => [1, 1 + wave(0.012)(t)] },
          head: { turn: wave(1.5, 1, 0.2) },
          ...(open(who) ? { eyes: { stretch: blink } } : {}),
          ...free((t) => 12 + wave(3, 1, 0.1)(t)),
          arm_front: { turn: (t) => -34 + wave(-3, 1, 0.1)(t) },
          thing: { turn: (t) => 26 + wave(3, 1, 0.1)(t) },
        },
      },
      Run: {
        seconds: 0.6,
        moves: {
          hips: { shift: bob(12, 2) },
          body: { turn: () => -6 },
          head: { turn: wave(2, 2) },
          ...free(wave(42)),
          arm_front: { turn: (t) => -14 + wave(-30)(t) },
          thing: { turn: (t) => 20 + wave(24)(t) },
          leg_back: { turn: wave(-38) },
          leg_front: { turn: wave(38) },
        },
      },
      Cheer: {
        seconds: 0.8,
        moves: {
          root: { shift: bob(34) },
          head: { turn: wave(5) },
          ...free((t) => 128 + wave(14, 2)(t)),
          arm_front: { turn: (t) => -128 + wave(-14, 2)(t) },
          thing: { turn: (t) => 128 + wave(8, 2)(t) },
          leg_back: { turn: (t) => 10 * Math.sin(Math.PI * t) },
          leg_front: { turn: (t) => -10 * Math.sin(Math.PI * t) },
        },
      },
    },
  };
}
