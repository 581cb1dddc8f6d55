import { appendFileSync } from 'node:fs';
import { env } from 'node:process';
import { expect, test } from 'vitest';
import { useRandom } from '../../src/engine/index.ts';
import { Player } from '../harness/player.ts';
import { byEar, openTo, playerAt } from '../start/phone.ts';
import { ByEar } from './byEar.ts';
import { Ear } from './ear.ts';
import { sit } from './sitting.ts';

const DAYS = Number(env.PLAY_DAYS);
/** Minutes of a sitting, and the hours until the next one: there is one at noon and one in the evening. */
const SITTING = 20;
const PAUSES = [16, 8];
const HOUR = 3_600_000;

/** The levels that are promised after so many days. */
const promised: Readonly<Record<number, readonly [least: number, most: number]>> = {
  1: [5, 6],
  4: [8, 12],
  10: [12, 15],
  20: [16, 19],
  30: [18, 23],
};

/** Chance, the same each time. */
function dice(): () => number {
  let last = 1;
  return () => {
    last = (last * 1_664_525 + 1_013_904_223) % 2 ** 32;
    return last / 2 ** 32;
  };
}

/** What the client logs, in all these hours, is more than anybody reads. */
console.log = console.info = () => {};

/** Writes what happens into a diary, if one is wanted: PLAY_DIARY=file. */
const note = (line: string) => env.PLAY_DIARY && appendFileSync(env.PLAY_DIARY, `${line}\n`);

const roleOf = ({ servers }: Player) => servers.game.world.role('pat', 1);

/** The server and the app are started anew after some hours, and nothing is lost. */
async function comeBack(before: Player, hours: number): Promise<Player> {
  const left = structuredClone(roleOf(before));
  before.servers.restart();
  expect(roleOf(before)).toEqual(left);
  const player = new Player(before, hours * HOUR);
  await openTo(player, byEar);
  await player.doubleTap();
  await player.wait(300);
  await player.doubleTap();
  await player.wait(3000);
  return player;
}

/** How far the player is. */
function progress(player: Player, day: number): string {
  const role = roleOf(player);
  if (!role) throw new Error('The player is gone');
  const { info, mainTask, currencies, cards, careers, terrains } = role;
  const parts = [
    `day ${day}: level ${info.level} with ${info.experience} experience`,
    `main task ${mainTask.currTaskId - 1_000_000}`,
    `${currencies[102]} coins`,
    `${currencies[104]} gems`,
    `${cards.length} staff`,
    `${terrains.length} plots`,
    `craft level ${careers[0]?.profession_level}`,
    `${mainTask.privateOrderNum} orders`,
  ];
  return parts.join(', ');
}

test(
  'by ear a new player lives through a month, with two sittings a day',
  async () => {
    useRandom(() => 0);
    let player = await openTo(playerAt({ avatar: 102, name: 'Pat', tutorial: 4 }), byEar);
    await player.doubleTap();
    await player.doubleTap();
    await player.wait(100);
    await new Ear(player).open(/^Choose your craft/);
    useRandom(dice());
    const diary: string[] = [];
    const broken: string[] = [];
    for (let sitting = 0; sitting < 2 * DAYS; sitting++) {
      if (sitting) player = await comeBack(player, (PAUSES[sitting % 2] ?? 0) - SITTING / 60);
      const day = Math.floor(sitting / 2) + 1;
      const begin = player.time.now();
      const tell = (event: string) => note(`${Math.round((player.time.now() - begin) / 1000)} ${event}`);
      await sit(new ByEar(player, tell), SITTING, sitting % 2 === 1);
      if (sitting % 2 === 0) continue;
      diary.push(progress(player, day));
      note(`# ${diary.at(-1)}`);
      const [least, most] = promised[day] ?? [0, 100];
      const { level = 0 } = roleOf(player)?.info ?? {};
      if (level < least || level > most) broken.push(`level ${level} on day ${day}, not ${least} to ${most}`);
    }
    process.stdout.write(`${diary.join('\n')}\n`);
    expect(broken).toEqual([]);
  },
  DAYS * 60_000,
);
