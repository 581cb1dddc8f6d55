import { game } from '../../core/game.ts';

/** Loads the files for the first minutes of play, step by step. A step that failed is tried again. */
export class GameLoading {
  readonly #steps = [
    async () => {
      if (!(await game.JsonTool.loadOtherJsonFiles())) throw new Error('RES_LOAD_FAILED:excel');
      game.LoginManager.getLoadCount();
    },
    () => game.LoginManager.loadPrefabs(),
    () => game.LoginManager.loadAtlas(),
    () => game.LoginManager.loadResourceImages(),
    () => game.LoginManager.loadAudio(),
    () => game.LoginManager.loadResourceSpine(game.LoginManager.isNewPlayer),
  ];

  /** Resolves to true once everything is loaded. */
  async run(): Promise<boolean> {
    try {
      for (let step = this.#steps[0]; step; step = this.#steps[0]) {
        await step();
        this.#steps.shift();
      }
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }
}
