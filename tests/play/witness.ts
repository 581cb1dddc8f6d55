import { onTestFinished } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { clock, device, stage } from '../../src/engine/index.ts';
import { GEMS } from '../../src/rules/things.ts';
import { CHARACTER } from '../harness/devices.ts';
import type { Player } from '../harness/player.ts';

/** A price that shows for a second was there at a look so long ago: looks are taken between gestures. */
const LOOK = 600;
/** After so long an answer belongs to no gesture any more, in milliseconds. */
const SLOW = 20_000;

interface Moment {
  readonly time: number;
  readonly text: string;
}

const has = (text: string, count: number): boolean => new RegExp(`(^|\\D)${count}(\\D|$)`).test(text);

/**
 * Looks over a player's shoulder. What a gesture closes must have been there when the gesture began; the gems that it
 * pays must have been heard by then, or seen for a while.
 */
export class Witness {
  readonly #spoken: Moment[] = [];
  readonly #shown: Moment[] = [];
  /** When the gestures began that have asked the server for something. */
  #asked: number[] = [];
  /** When the player's finger came down, and what was in front then. */
  #began = 0;
  #front?: PanelControl;
  #closed?: PanelControl;
  #gems: number;
  #isTouching = false;

  constructor(private readonly player: Player) {
    this.#gems = this.#countGems();
    const { speak } = device.speech;
    device.speech.speak = (text, ...more) => {
      this.#spoken.push({ time: clock.now, text });
      speak(text, ...more);
    };
    const touch = stage.touch.bind(stage);
    stage.touch = (...finger) => {
      if (!this.#began) [this.#began, this.#front] = [clock.now, game.PanelManager.curCtrl];
      this.#isTouching = true;
      touch(...finger);
      this.#isTouching = false;
    };
    onTestFinished(() => void delete (stage as Partial<typeof stage>).touch);
    const { PanelManager } = game;
    const close = PanelManager.closePanelAndOpenParent.bind(PanelManager);
    PanelManager.closePanelAndOpenParent = (panel, args) => {
      if (this.#isTouching) this.#closed ??= typeof panel === 'string' ? PanelManager.getPanelCtrl(panel) : panel;
      close(panel, args);
    };
  }

  /** Lets the player make a gesture; returns what it did that they couldn't mean. */
  async watch(gesture: () => unknown): Promise<string[]> {
    this.#look();
    this.#began = 0;
    this.#closed = undefined;
    this.player.sent();
    await gesture();
    if (this.player.sent().length) this.#asked.push(this.#began);
    this.#look();
    const gems = this.#countGems();
    const paid = this.#gems - gems;
    this.#gems = gems;
    const faults: string[] = [];
    const closed = this.#closed as PanelControl | undefined;
    if (closed && closed !== this.#front) faults.push(`${closed.name} was closed before it was there`);
    if (paid > 0 && !this.#asked.some((time) => this.#knew(paid, time))) faults.push(`${paid} gems were paid unknown`);
    // What happens to the player before the next gesture takes its own time.
    this.#asked = this.#asked.filter((time) => time > clock.now - SLOW);
    return faults;
  }

  #countGems(): number {
    return this.player.servers.game.world.role('pat', 1)?.currencies[GEMS] ?? 0;
  }

  #look(): void {
    this.#shown.push({ time: clock.now, text: this.player.texts().join('\n') });
    this.#shown.splice(0, this.#shown.length - 20);
    this.#spoken.splice(0, this.#spoken.length - 50);
  }

  /** Whether the number was heard, or in sight for a while, at that time. */
  #knew(count: number, time: number): boolean {
    if (game.AccessHandler.isAccessibility)
      return this.#spoken.some((speech) => has(speech.text.slice(0, (time - speech.time) / CHARACTER + 1), count));
    const looks = this.#shown.filter((look) => look.time <= time);
    const first = looks.findLastIndex((look) => look.time <= time - LOOK);
    return looks.slice(Math.max(first, 0)).every(({ text }) => has(text, count));
  }
}
