import { appendFileSync } from 'node:fs';
import { env } from 'node:process';
import { expect, test } from 'vitest';
import type { Role } from '../../server/turn/role.ts';
import { useRandom } from '../../src/engine/index.ts';
import { dice } from '../harness/dice.ts';
import { Player } from '../harness/player.ts';
import { HOUR } from '../harness/time.ts';
import { openTo, phone, playerAt } from '../start/phone.ts';
import { ByEar } from './byEar.ts';
import { BySight } from './bySight.ts';
import { Ear } from './ear.ts';
import * as errands from './errands.ts';
import { eveningByEar } from './eveningByEar.ts';
import { eveningBySight } from './eveningBySight.ts';
import { Eye } from './eye.ts';
import { unmet, watch } from './features.ts';
import { askTwice } from './greed.ts';
import { Pace } from './pace.ts';
import { sights } from './sights.ts';
import { sit } from './sitting.ts';

const DAYS = Number(env.PLAY_DAYS);
/** Minutes of a sitting, and the hours until the next one: there is one at noon and one in the evening. */
const SITTING = 20;
const PAUSES = [16, 8];

/** The day on which an evening's chores are counted, and what they may take by ear at most, whatever waits then. */
const COUNTED = Math.min(10, DAYS);
const MOST = { gestures: 240, seconds: 200 };

/** The client logs more in all these hours than anybody reads. */
console.log = console.info = () => {};

/** Writes what happens into a diary, if one is wanted: PLAY_DIARY=file. */
const note = (line: string) => env.PLAY_DIARY && appendFileSync(env.PLAY_DIARY, `${line}\n`);

function roleOf({ servers }: Player): Role {
  const role = servers.game.world.role('pat', 1);
  if (!role) throw new Error('The player is gone');
  return role;
}

/** Lessons are full until the craft rises. One that forgets these points can be studied three times. */
const FORGOTTEN = 100;

/** Leaves the school something to teach. */
function forget({ servers }: Player): void {
  servers.game.act('pat', ({ role }) => {
    const skill = role.careers[0]?.sub_attributes[0];
    if (skill) skill.sub_attribute_value = Math.max(0, skill.sub_attribute_value - FORGOTTEN);
  });
}

type Tell = (event: string) => void;

/** The two ways to play: by ear, and by sight. */
const senses = {
  ear: {
    // The guide takes its time, and has a test of its own.
    guide: -3,
    startUp: `${phone}&istouch=1`,
    async start(player: Player) {
      await player.doubleTap();
      await player.wait(300);
      await player.doubleTap();
      // The greeting names the craft at its end.
      await player.wait(12_000);
    },
    evening: eveningByEar,
    async chooseCraft(player: Player) {
      // The greeting names the craft at its end.
      await player.wait(8000);
      await new Ear(player).open(/^Choose your craft/);
    },
    sit: (player: Player, tell: Tell, isEvening: boolean) => sit(new ByEar(player, tell), errands, SITTING, isEvening),
  },
  sight: {
    guide: 0,
    startUp: `${phone}&istouch=0`,
    start: (player: Player) => new Eye(player).press('Agreement.Bottom.ConfirmButton', 'Main.StartBtn'),
    evening: eveningBySight,
    chooseCraft: (player: Player) => new Eye(player).press('SelecCareer.ChooseButton'),
    sit: (player: Player, tell: Tell, isEvening: boolean) => sit(new BySight(player, tell), sights, SITTING, isEvening),
  },
} as const;
type Sense = (typeof senses)[keyof typeof senses];

/** The server and the app are restarted after some hours, and nothing is lost. */
async function comeBack(before: Player, hours: number, { startUp, start }: Sense): Promise<Player> {
  const left = structuredClone(roleOf(before));
  before.servers.restart();
  expect(roleOf(before)).toEqual(left);
  const player = new Player(before, hours * HOUR);
  await openTo(player, startUp);
  await start(player);
  await player.wait(3000);
  return player;
}

/** The player's progress in words. */
function progress(role: Role, day: number): string {
  const { info, mainTask, currencies, cards, careers, terrains, buildings, recipes } = role;
  const sum = (numbers: readonly number[]) => numbers.reduce((all, one) => all + one, 0);
  const skills = careers[0]?.sub_attributes ?? [];
  const parts = [
    `day ${day}: level ${info.level} with ${info.experience} experience`,
    `main task ${mainTask.currTaskId - 1_000_000}`,
    `${currencies[102]} coins`,
    `${currencies[104]} gems`,
    `${currencies[107]} energy`,
    `${cards.length} staff with ${sum(cards.map(({ level }) => level))} levels`,
    `${buildings.length} houses with ${sum(buildings.map(({ level }) => level))}`,
    `${terrains.length} plots`,
    `craft level ${careers[0]?.profession_level} with ${sum(skills.map((skill) => skill.sub_attribute_value))} points`,
    `${recipes.filter(({ time }) => time).length} recipes`,
    `${mainTask.privateOrderNum} orders`,
  ];
  return parts.join(', ');
}

/** A new player lives through a month, with two sittings a day. */
export const month = (way: keyof typeof senses) =>
  test(
    `by ${way} a new player lives through a month, with two sittings a day`,
    async () => {
      const sense = senses[way];
      watch();
      useRandom(() => 0);
      let player = await openTo(playerAt({ avatar: 102, name: 'Pat', tutorial: 4, guide: sense.guide }), sense.startUp);
      await sense.start(player);
      await sense.chooseCraft(player);
      await player.wait(3000);
      useRandom(dice(Number(env.SEED ?? 1)));
      const diary: string[] = [];
      const pace = new Pace();
      const stolen = new Set<string>();
      for (let sitting = 0; sitting < 2 * DAYS; sitting++) {
        if (sitting) player = await comeBack(player, (PAUSES[sitting % 2] ?? 0) - SITTING / 60, sense);
        const day = Math.floor(sitting / 2) + 1;
        askTwice(player.servers.game.world, (gain) => stolen.add(gain));
        const begin = player.time.now();
        const tell = (event: string) => note(`${Math.round((player.time.now() - begin) / 1000)} ${event}`);
        if (sitting === 2 * COUNTED - 1) {
          forget(player);
          const { gestures, seconds, costs } = await sense.evening(player, tell);
          diary.push(`an evening's chores: ${gestures} gestures, ${seconds} seconds (${costs})`);
          if (way === 'ear' && (gestures > MOST.gestures || seconds > MOST.seconds))
            pace.broken.push(diary.at(-1) ?? '');
        }
        await sense.sit(player, tell, sitting % 2 === 1);
        if (sitting % 2 === 0) continue;
        const role = roleOf(player);
        diary.push(progress(role, day));
        note(`# ${diary.at(-1)}`);
        note(`not met yet: ${unmet(role, DAYS).join('; ')}`);
        note(`opened: ${pace.look(role, day, way === 'ear').join(', ')}`);
      }
      process.stdout.write(`by ${way}\n${diary.join('\n')}\n`);
      expect({
        'too slow or too fast': pace.broken,
        'never seen': unmet(roleOf(player), DAYS),
        'given twice': [...stolen],
      }).toEqual({ 'too slow or too fast': [], 'never seen': [], 'given twice': [] });
    },
    // On a busy machine a day takes minutes.
    DAYS * 180_000,
  );
