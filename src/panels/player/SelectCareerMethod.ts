import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { type Node, pushed, tweens } from '../../engine/index.ts';

type Career = Tables['RoleCareer'];

/** The place of the strip of pictures, and its movement for the next one. */
const REST = 276;
const STEP = 230;
const SLIDE_TIME = 500;

/**
 * The places in the strip, counted from the one in the middle: where the picture stands in its box, and how large it
 * is. Those beside the middle reach a little under it; the outermost ones are out of sight.
 */
const places = [
  { from: -2, x: 150, size: 0.6 },
  { from: -1, x: 135, size: 0.6 },
  { from: 0, x: 115, size: 1 },
  { from: 1, x: 95, size: 0.6 },
  { from: 2, x: 80, size: 0.6 },
] as const;

const lookAt = ({ x, size }: (typeof places)[number]) => ({ x, scale: { x: size, y: size } });

const strip = (root: RootOf<'SelectCareer'>) => root.find('SelecCareer.CoverBox.Panel.HBox');

const careerAt = (careers: readonly Career[], index: number): Career | undefined =>
  careers[(index + 2 * careers.length) % careers.length];

export class SelectCareerMethod {
  /** New players may choose any career. Later the player's stage lists the new ones. */
  static getCareerListData(): Career[] {
    const own = game.CareerManager.getCareerList();
    const rows = game.JsonTool.getExcelData('RoleCareer');
    if (!own.length) return [...rows];
    const open = game.JsonTool.getExcelData('RoleBreakthroughLevelCfg', game.RoleManager.getBigLevel())?.CareerSelect;
    return rows.filter(({ id }) => open?.includes(id) && !own.some((career) => career.id === id));
  }

  /** The number of players with a career, and a word for the first one that has the fewest. */
  static playersOf({ id }: Career): string {
    const [fewest] = game.CareerManager.getProfessionStats().sort((a, b) => a.count - b.count);
    const isFewest = fewest?.professionId === id;
    return (
      text(Show.playersOfCraft, game.CareerManager.getProfessionCount(id)) + (isFewest ? text(Show.fewestSoFar) : '')
    );
  }

  static initTextUI(root: RootOf<'SelectCareer'>, career: Career | undefined): void {
    if (!career) return;
    fill(root, {
      'SelecCareer.Name': text(career.nameId),
      'SelecCareer.Rec': SelectCareerMethod.playersOf(career),
      'SelecCareer.Bg_4.TextPanel.Des': text(career.desId),
    });
    root.find('SelecCareer.Bg_4.TextPanel').scrollTo(0, 0);
  }

  /** Puts a career in the middle, with its neighbours at the sides. */
  static initCareerUI(root: RootOf<'SelectCareer'>, careers: readonly Career[], index: number): void {
    const box = strip(root);
    tweens.stop(box);
    box.x = REST;
    for (const [i, place] of places.entries()) {
      const craft = box.find(`Box_${i}`) as Node;
      const icon = craft.find('Icon') as Node;
      tweens.stop(craft);
      tweens.stop(icon);
      craft.zOrder = place.from ? 0 : 1;
      icon.fill({ skin: uiPicture(careerAt(careers, index + place.from)?.smallId ?? 0), ...lookAt(place) });
    }
    fill(box, { 'Box_2.Frame': { visible: true } });
  }

  /** Moves the pictures to the next career (1) or back (-1). */
  static slide(root: RootOf<'SelectCareer'>, way: 1 | -1, done: () => void): void {
    const box = strip(root);
    fill(box, { 'Box_2.Frame': { visible: false } });
    for (const i of places.keys()) {
      const next = places[i - way];
      if (next) tweens.to(box.find(`Box_${i}.Icon`) as Node, lookAt(next), SLIDE_TIME, pushed);
    }
    // Half way, the one that comes passes before the one that goes.
    tweens.to(box.find('Box_2'), { zOrder: 0 }, SLIDE_TIME, pushed);
    tweens.to(box.find(`Box_${2 + way}`) as Node, { zOrder: 1 }, SLIDE_TIME, pushed);
    tweens.to(box, { x: REST - way * STEP }, SLIDE_TIME, { ...pushed, done });
  }

  static initCareerListByA11y(careers: readonly Career[]): FocusItem[] {
    return careers.map((career, index) => ({
      ...entry('ChooseButton', text(career.nameId), SelectCareerMethod.playersOf(career), text(career.desId)),
      gameObj: { name: 'ChooseButton', index },
    }));
  }

  static greeting(career: Career | undefined): string {
    const shown = career ? [text(career.nameId), text(career.desId)].join(',') : '';
    return [
      spoken(Say.chooseYourCraft),
      spoken(Say.swipeToHearEach),
      spoken(Say.tapToChooseCraft),
      spoken(Say.craftNow, shown),
    ].join(',');
  }
}
