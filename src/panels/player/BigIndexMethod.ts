import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { GlobalCurrencyInfo } from '../../managers/login/ServerManager.ts';
import { buildingPicture } from '../../managers/town/buildingType.ts';
import { DOCK, SCHOOL, STALL, THEATRE } from '../../rules/buildingKinds.ts';
import { TOWN_VALUES } from '../../rules/things.ts';
import { marksAt } from './VectorChart.ts';

const looks = [
  {
    ground: Picture.tasteBackdrop,
    picture: Picture.taste,
    color: '#f08b15',
    curve: '#f1bf76',
    title: Show.taste,
    name: Show.tasteName,
  },
  {
    ground: Picture.comfortBackdrop,
    picture: Picture.comfort,
    color: '#c85d79',
    curve: '#d3b5e4',
    title: Show.comfort,
    name: Show.comfortName,
  },
  {
    ground: Picture.joyBackdrop,
    picture: Picture.joy,
    color: '#6d990f',
    curve: '#b3d563',
    title: Show.joy,
    name: Show.joyName,
  },
] as const;

/** From the middle of a curve's mark to its name, and from there to the name before. */
const BESIDE = 16;
const APART = 39;

/** The houses in the picture of the town, the far ones first. Those that have levels grow with it. */
const houses = [DOCK, 1008, THEATRE, STALL, 1011, 1044, SCHOOL];

function houseAt(level: number, id: number): string {
  const { getBuildingLevelTable } = game.SceneManager;
  return buildingPicture((getBuildingLevelTable(id, level) ?? getBuildingLevelTable(id, 1))?.imageId ?? 0);
}

export const curveColors: readonly string[] = looks.map(({ curve }) => curve);

const nameOf = ({ id }: GlobalCurrencyInfo): string => text(looks[TOWN_VALUES.indexOf(id)]?.title ?? 0);

/** The progress that the next level of a value needs; 0 at the last one. */
function needed({ id, level }: GlobalCurrencyInfo): number {
  const row = game.JsonTool.getExcelData('CityParamCfg').find((one) => one.paramId === id && one.level === level);
  return Math.max(row?.needExp ?? 0, 0);
}

const titleRow = (level: number) => game.JsonTool.findRow('CityValueTitle', level);

/** The highest point of a value's day, with its hour. */
function peakOf({ id }: GlobalCurrencyInfo): string[] {
  const curve = game.ServerManager.getHotSpots(id);
  const most = Math.max(0, ...curve.map(({ count }) => count));
  const peak = curve.find(({ count }) => count === most);
  return peak && most ? [spoken(Say.highestOfDay, most, Math.floor(peak.index / 6))] : [];
}

export class BigIndexMethod extends PanelMethod {
  static initUI(root: RootOf<'BigIndex'>, canSeeRanks: boolean): void {
    fill(root, {
      'Box.CityBg.NextBg.AddValue': `<img src='${uiPicture(Picture.arrowUp)}' width='34' height='38'/> ${text(Show.raiseAllValues)}`,
      'Box.LineChart.List_Line': looks.map(({ name, curve }, i) => ({
        Label: text(name),
        Mark: { drawings: [marksAt([{ x: 0, y: 0 }], i, curve)] },
      })),
      'Box.OpenRankBtn': { visible: canSeeRanks },
    });
    // The names are as far from each other in every language.
    const legend = root.find('Box.LineChart.List_Line');
    looks.reduceRight((end, _, i) => {
      const cell = legend.cellAt(i);
      const x = end - (cell?.find('Label').lineWidth ?? 0);
      fill(cell, { Label: { x: x - (cell?.x ?? 0) }, Mark: { x: x - BESIDE - (cell?.x ?? 0) } });
      return x - APART;
    }, legend.width + legend.spaceX);
  }

  static initValues(root: RootOf<'BigIndex'>, list: readonly GlobalCurrencyInfo[]): void {
    fill(root, {
      'Box.List': list.map((value, i) => {
        const { ground = 0, picture = 0, color = '' } = looks[i] ?? {};
        const need = needed(value);
        const level = `<font color='#a0573f' size='24'>${text(Show.atLevel, value.level)}</font>`;
        return {
          Bg: uiPicture(ground),
          Image: uiPicture(picture),
          Name: `${nameOf(value)} ${level}`,
          Bar: { value: need ? value.result / need : 1 },
          Score: { text: need ? text(Show.toNextLevel, value.result, need) : String(value.result), color },
          Base: text(Show.base, value.count),
          Hot: text(Show.buzz, value.hotspot.toFixed(2)),
        };
      }),
    });
  }

  static initTown(root: RootOf<'BigIndex'>, level: number): void {
    const title = text(titleRow(level)?.titleTextId ?? 0);
    fill(root.find('Box'), {
      ...Object.fromEntries(houses.map((id, i) => [`CityBg.House_${i + 1}`, houseAt(level, id)])),
      'CityBg.Image': uiPicture(titleRow(level)?.icon ?? 0),
      'City.Level': text(Show.townLevel, level),
      'City.CityLabel': { visible: !!titleRow(level + 1), text: text(Show.nextTownLevel, level + 1) },
      Title0: title,
      Title1: title,
      Title2: title,
    });
  }

  static initListByA11y(list: readonly GlobalCurrencyInfo[], level: number, canSeeRanks: boolean): FocusItem[] {
    const town = entry(
      'BasicButton',
      text(Show.theTown),
      spoken(Say.townLevel, level),
      spoken(Say.townTitle, text(titleRow(level)?.titleTextId ?? 0)),
      ...(titleRow(level + 1) ? [spoken(Say.nextTownLevel, level + 1)] : []),
      spoken(Say.swipeForTownValues),
    );
    const values = list.map((value, index) => {
      const need = needed(value);
      const parts = [
        nameOf(value),
        spoken(Say.townValueLevel, value.level),
        spoken(Say.buzz, value.hotspot),
        spoken(Say.base, value.count),
        spoken(Say.grownTo, value.result),
        ...(need ? [spoken(Say.neededForNextLevel, need)] : []),
        ...peakOf(value),
      ];
      return rowEntry('List_A11y', index, undefined, ...parts);
    });
    return [town, ...values, ...(canSeeRanks ? [entry('OpenRankBtn_A11y', spoken(Say.ranks))] : [])];
  }
}
