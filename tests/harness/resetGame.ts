import { settings } from '../../server/turn/settings.ts';
import { forgetTables } from '../../server/turn/tables.ts';
import { shellCalls } from '../../src/core/bridge.ts';
import { newGame } from '../../src/core/game.ts';
import { clock, DESIGN, stage, useRandom } from '../../src/engine/index.ts';
import { watchFaults } from './faults.ts';
import { surroundings, usual } from './player.ts';
import { watchPromises } from './promises.ts';
import { newStage } from './stage.ts';

/** Test files that play the game share it. Each begins as if the game had just been loaded. */
newGame();
newStage();
clock.use();
stage.fit(DESIGN.width, DESIGN.height);
useRandom();
Object.assign(surroundings, usual);
settings.areAllDevelopers = false;
forgetTables();
Object.assign(globalThis, shellCalls);
watchFaults();
watchPromises();
