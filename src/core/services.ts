import { stage } from '../engine/index.ts';
import { AccessHandler } from './AccessHandler.ts';
import { AnimationManager } from './AnimationManager.ts';
import { AppFocusHandler } from './AppFocusHandler.ts';
import { type Made, register } from './game.ts';
import { JsonTool } from './JsonTool.ts';
import { LanguageManager } from './LanguageManager.ts';
import { Main } from './Main.ts';
import { PanelManager } from './PanelManager.ts';
import { Perception } from './Perception.ts';
import { ResourceManager } from './ResourceManager.ts';
import { ServerTimeManager } from './ServerTimeManager.ts';
import { SoundManager } from './SoundManager.ts';
import { StringUtil } from './StringUtil.ts';
import { TimerManager } from './TimerManager.ts';
import { TipsManager } from './TipsManager.ts';
import { TouchHandler } from './TouchHandler.ts';
import { TTSManager } from './TTSManager.ts';
import { Utilities } from './Utilities.ts';

/** The services of the frame. Each is made when it is first asked for. */
const services = {
  AccessHandler: () => new AccessHandler(stage.find('root.Scene2D.TouchBlocker')),
  AnimationManager: () => new AnimationManager(),
  AppFocusHandler: () => new AppFocusHandler(),
  JsonTool: () => new JsonTool(),
  LanguageManager: () => new LanguageManager(),
  Main: () => new Main(),
  PanelManager: () => new PanelManager(),
  Perception: () => new Perception(),
  ResourceManager: () => new ResourceManager(),
  ServerTimeManager: () => new ServerTimeManager(),
  SoundManager: () => new SoundManager(),
  StringUtil: () => new StringUtil(),
  TTSManager: () => new TTSManager(),
  TimerManager: () => new TimerManager(),
  TipsManager: () => new TipsManager(),
  TouchHandler: () => new TouchHandler(),
  Utilities: () => Utilities,
};
register(services);

declare module './game.ts' {
  interface Game extends Made<typeof services> {}
}
