import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import type { ConsumeEntry } from '../../managers/items/itemLists.ts';
import { CURRENCY, ENERGY } from '../../rules/things.ts';
import { allowsPayment, firstMissing } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { type SpeedUpArgs, speedUp } from '../shared/speedUp.ts';
import type { Lesson } from './Lesson.ts';

const isEnergy = ({ type, id }: ConsumeEntry): boolean => type === CURRENCY && id === ENERGY;

/** The ids of a lesson in requests. */
const named = ({ career, skill }: Lesson) => ({ profession_id: career.id, sub_attribute_id: skill.id });

/** Begins a lesson, shortens it, or collects its gain. */
export function study(ctrl: PanelControl, lesson: Lesson): void {
  const { state } = lesson;
  if (state === 'finished') finish(ctrl, lesson);
  else if (state === 'running') hurry(ctrl, lesson);
  else begin(ctrl, lesson);
}

/** Points beyond the limit are lost, so the player is asked first. */
function finish(ctrl: PanelControl, lesson: Lesson): void {
  const send = () => game.SenderService.C2S_FinishLearnSubAttributes(named(lesson));
  const isTooMuch = lesson.gain > lesson.limit - lesson.skill.value;
  if (isTooMuch) ctrl.openOver('Dialog', [1, [text(10775), text(10773), '', text(10040), 11069], send]);
  else send();
}

function hurry(ctrl: PanelControl, lesson: Lesson): void {
  const { career, skill, timer } = lesson;
  const confirm = (count: number) =>
    game.SenderService.C2S_LearnSpeedUp({ ...named(lesson), count, use_currency: false });
  const args: SpeedUpArgs = [timer.total, timer.start, timer.skipped, confirm];
  const spend = () => ctrl.openOver('SpeedUp', args);
  const name = nameOf(skill.table);
  speedUp(ctrl, { timer, name, spend, cost: [Cost.Study, [career.id, skill.id]] }, [career.id]);
}

function begin(ctrl: PanelControl, lesson: Lesson): void {
  const { price, skill, limit, timer } = lesson;
  if (skill.value >= limit) return ctrl.refuse(text(10782), spoken(11085));
  const missing = game.ItemManager.checkConsumeItem(price);
  if (missing.length && missing.every(isEnergy))
    return ctrl.openOver('CostDialog', [game.ItemManager.getListByArray(price), Cost.Energy]);
  if (!allowsPayment(ctrl, price, undefined, (things) => firstMissing(things.filter((one) => !isEnergy(one))))) return;
  game.SenderService.C2S_LearnSubAttributes(named(lesson));
  if (timer.total <= 0) return;
  game.TipsManager.showTip(10793);
  game.SoundManager.playEffectById(10143);
  if (!game.RookieManager.isRookie()) game.TTSManager.publicTTS(11105, () => ctrl.speakCurTTS());
}
