import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import { Picture, Show, Sound } from '../core/named.gen.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { text } from '../core/words.ts';
import { type Button, type Image, type Label, type ProgressBar, Skeleton, tweens } from '../engine/index.ts';
import { workOn } from '../managers/town/buildingInfo.ts';
import { DECORATION } from '../rules/buildingKinds.ts';
import { timeLeft } from '../rules/speedUp.ts';
import type { Building } from './Building.ts';
import { SCAFFOLD } from './BuildingSprite.ts';

/** Figures in "ResourceSpine". */
const SMOKE = 20003;
const FINISHED = 20009;

const SMOKE_TIME = 500;

/** The parts of a building that are hidden during the work on it. */
const standing = ['Image', 'Building', 'BuildingLevel', 'Interval_Spine', 'Product_Idle_Spine'];

const countdownOf = ({ id }: Building): string => `building_${id}_Countdown`;
const completionOf = ({ id }: Building): string => `building_${id}_Complete`;

/** Loads the figures of the work before it begins. */
export function fetchWorkFigures(): void {
  if (GlobalConfig.EnableLowPerformance) return;
  const urls = [SCAFFOLD, SMOKE, FINISHED].map((id) => game.JsonTool.getExcelData('ResourceSpine', id)?.url);
  game.ResourceManager.prepare(urls.filter((url) => url !== undefined));
}

/** Removes the timers of a building's construction. */
export function forgetWork(building: Building): void {
  game.TimerManager.removeTask(countdownOf(building));
  game.TimerManager.removeTask(completionOf(building));
}

/** Fills a bar within this many milliseconds. */
export function setProgressBar(bar: ProgressBar, value: number, ms: number): void {
  tweens.stop(bar);
  bar.value = value;
  tweens.to(bar, { value: 1 }, ms);
}

/** Shows the construction or upgrade of a building, until its ribbon can be cut. */
export function startBuildingAnim(building: Building): void {
  const info = game.SceneManager.getBuildingInfoById(building.id);
  const work = info && workOn(info);
  const { sprite, data } = building;
  if (!work || data.type === DECORATION) return;
  forgetWork(building);
  for (const part of [...standing, 'Ribbon_Cutting_Button']) hide(building, part);
  const left = timeLeft(work, game.ServerTimeManager.serverTime);
  if (left <= 0) return finish(building);

  const still = sprite.child('Building_Anim_Image') as Image | undefined;
  if (still) Object.assign(still, { visible: true, skin: uiPicture(Picture.buildingSite) });
  sprite.animate('Building_Anim', SCAFFOLD);
  const bar = sprite.child('Bar');
  const progress = bar?.find<ProgressBar>('ProgressBar');
  if (bar) bar.visible = true;
  if (progress) setProgressBar(progress, 1 - left / work.total, left);
  const [title, button, time] = ['Title', 'BuildingSpeedUpBtn', 'Time'].map((part) => bar?.find(`SpeedUp.${part}`));
  title?.fill(text(Show.speedUp));
  button?.fill({ label: text(Show.speedUp) } satisfies Partial<Button>);
  game.TimerManager.addCountdown(countdownOf(building), left, (now) =>
    (time as Label | undefined)?.fill(game.Utilities.shortCountdown(now)),
  );
  game.TimerManager.addTimeout(completionOf(building), left, () => {
    finish(building);
    playSmokeAnim(building);
    // Finished products have the same sound.
    game.SoundManager.playEffectById(Sound.workDone);
  });
}

function hide({ sprite }: Building, part: string): void {
  const node = sprite.made(part);
  if (node) node.visible = false;
}

/** The building is finished, and waits for the player under its cloth. */
function finish(building: Building): void {
  const { sprite } = building;
  hide(building, 'Bar');
  const ribbon = sprite.child('Ribbon_Cutting_Button');
  if (ribbon) ribbon.visible = true;
  const still = sprite.child('Building_Anim_Image') as Image | undefined;
  if (still) Object.assign(still, { visible: true, skin: uiPicture(Picture.finishedSite) });
  else sprite.animate('Building_Anim', FINISHED);
}

/** A cloud of dust over a building that has just been finished. */
export function playSmokeAnim({ sprite, height }: Building): void {
  if (GlobalConfig.EnableLowPerformance) return;
  const url = game.JsonTool.getExcelData('ResourceSpine', SMOKE)?.url;
  if (!url) return;
  const smoke = sprite.add(new Skeleton());
  smoke.resize(1, 1);
  Object.assign(smoke, { anchorX: 0.5, anchorY: 1, zOrder: 100, alpha: 0, mouseEnabled: false, source: url });
  smoke.scale.set(0.3 * (height - 3) + 1);
  smoke.play('Idle', false);
  tweens.to(smoke, { alpha: 1 }, SMOKE_TIME, { done: () => smoke.destroy() });
}
