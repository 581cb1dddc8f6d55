import { game } from '../../core/game.ts';

/** A short animation over a panel. Meanwhile input is locked. */
export class Interlude {
  #hide?: () => void;

  constructor(private readonly task: string) {}

  get isPlaying(): boolean {
    return this.#hide !== undefined;
  }

  /** Called when the animation has begun. After its time it is hidden, and the player goes on. */
  play(time: number, hide: () => void, done: () => void): void {
    this.end();
    this.#hide = hide;
    game.Utilities.lockOperation(true);
    game.TimerManager.addTimeout(this.task, time, () => {
      this.end();
      done();
    });
  }

  /** Unlocks the input, also when the panel closes early. */
  end(): void {
    if (!this.#hide) return;
    game.TimerManager.removeTask(this.task);
    this.#hide();
    this.#hide = undefined;
    game.Utilities.lockOperation(false);
  }
}
