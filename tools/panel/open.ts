import '../headless.ts';
import { readFileSync } from 'node:fs';
import { game } from '../../src/core/game.ts';
import { columns } from '../../src/core/languages.ts';
import { ControlConfig, PanelConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import { type NodeSpec, stage } from '../../src/engine/index.ts';
import '../../src/services.ts';
import '../../src/panels/index.ts';
import { filesIn } from '../build/files.ts';
import type { Values } from '../panel.ts';
import { draw } from './draw.ts';
import { faultsOf } from './faults.ts';
import { pictureOf } from './picture.ts';
import { play, type Step } from './play.ts';

/** Every start warns which build it is. */
const BUILD = '更新时间';

interface Wish {
  /** A panel's key, or the end of a prefab's address. */
  wanted: string;
  /** The export of a source file. */
  prefab?: NodeSpec;
  values: Values;
  steps: readonly Step[];
  tell(line: string): void;
}

/** A typed name that doesn't exist. It is reported without a stack, like a misspelt option. */
class Unknown extends Error {
  readonly code = 'ERR_PARSE_ARGS_UNKNOWN';
}

/** Plays or draws the wanted screen. Returns the picture. */
export async function open({ wanted, prefab, values, steps, tell }: Wish): Promise<Buffer> {
  const { lang, screen, show = [] } = values;
  const language = columns[lang];
  if (!language) throw new Unknown(`There is no language "${lang}". Choose one of ${Object.keys(columns).join(', ')}.`);
  const [width = 0, height = 0] = screen.split('x').map(Number);
  stage.fit(width, height);
  // The client logs a lot.
  console.log = () => {};
  const { warn } = console;
  console.warn = (...words) => String(words[0]).startsWith(BUILD) || warn(...words);

  const drawn = prefab ?? prefabOf(wanted);
  const key = wanted as PanelKey;
  const isScreen = !prefab && key in PanelConfig && !values.draw && !show.length;
  const isPlayed = isScreen && key in ControlConfig;
  if (isScreen && !isPlayed) tell(`${key} isn't in src/panels/controllers.ts yet, so this is only its prefab`);
  if (isPlayed) await play({ panel: key, values, steps, tell });
  else await draw(drawn, language, show);
  const seen = (isPlayed && game.PanelManager.curCtrl?.panel) || stage.root;
  for (const fault of await faultsOf(seen)) tell(`  fault   ${fault}`);
  return pictureOf(stage.root, stage);
}

/** The prefab of a panel's key, or of the end of an address. */
function prefabOf(name: string): NodeSpec {
  const files = filesIn('resources/prefabs');
  const address = PanelConfig[name as PanelKey] ?? files.find((one) => one.endsWith(`/${name}.lh`));
  if (address) return JSON.parse(readFileSync(address, 'utf8'));
  const start = name.slice(0, 3).toLowerCase();
  const near = Object.keys(PanelConfig).filter((key) => key.toLowerCase().startsWith(start));
  throw new Unknown(
    `There is no panel ${name}.${near.length ? ` Did you mean ${near.join(' or ')}?` : ' src/core/PanelConfig.ts lists them all.'}`,
  );
}
