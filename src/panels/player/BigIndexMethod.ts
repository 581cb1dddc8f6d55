import { game } from '../../core/game.ts';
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
  { ground: 11062, picture: 10906, color: '#f08b15', curve: '#f1bf76', title: 10896, name: 12069 },
  { ground: 11063, picture: 10905, color: '#c85d79', curve: '#d3b5e4', title: 10897, name: 12070 },
  { ground: 11064, picture: 10904, color: '#6d990f', curve: '#b3d563', title: 10898, name: 12071 },
] as const;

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
  return peak && most ? [spoken(76391, most, Math.floor(peak.index / 6))] : [];
}

export class BigIndexMethod extends PanelMethod {
  static initUI(root: RootOf<'BigIndex'>, canSeeRanks: boolean): void {
    fill(root, {
      'Box.CityBg.NextBg.AddValue': `<img src='${uiPicture(10903)}' width='34' height='38'/> ${text(10954)}`,
      'Box.LineChart.List_Line': looks.map(({ name, curve }, i) => ({
        Label: text(name),
        Mark: { drawings: [marksAt([{ x: 0, y: 0 }], i, curve)] },
      })),
      'Box.OpenRankBtn': { visible: canSeeRanks },
    });
  }

  static initValues(root: RootOf<'BigIndex'>, list: readonly GlobalCurrencyInfo[]): void {
    fill(root, {
      'Box.List': list.map((value, i) => {
        const { ground = 0, picture = 0, color = '' } = looks[i] ?? {};
        const need = needed(value);
        const level = `<font color='#a0573f' size='24'>${text(12027, value.level)}</font>`;
        return {
          Bg: uiPicture(ground),
          Image: uiPicture(picture),
          Name: `${nameOf(value)} ${level}`,
          Bar: { value: need ? value.result / need : 1 },
          Score: { text: need ? text(12029, value.result, need) : String(value.result), color },
          Base: text(12066, value.count),
          Hot: text(12067, value.hotspot.toFixed(2)),
        };
      }),
    });
  }

  static initTown(root: RootOf<'BigIndex'>, level: number): void {
    const title = text(titleRow(level)?.titleTextId ?? 0);
    fill(root.find('Box'), {
      ...Object.fromEntries(houses.map((id, i) => [`CityBg.House_${i + 1}`, houseAt(level, id)])),
      'CityBg.Image': uiPicture(titleRow(level)?.icon ?? 0),
      'City.Level': text(10953, level),
      'City.CityLabel': { visible: !!titleRow(level + 1), text: text(10961, level + 1) },
      Title0: title,
      Title1: title,
      Title2: title,
    });
  }

  static initListByA11y(list: readonly GlobalCurrencyInfo[], level: number, canSeeRanks: boolean): FocusItem[] {
    const town = entry(
      'BasicButton',
      text(10895),
      spoken(11395, level),
      spoken(11420, text(titleRow(level)?.titleTextId ?? 0)),
      ...(titleRow(level + 1) ? [spoken(11421, level + 1)] : []),
      spoken(11396),
    );
    const values = list.map((value, index) => {
      const need = needed(value);
      const parts = [
        nameOf(value),
        spoken(11498, value.level),
        spoken(11568, value.hotspot),
        spoken(11569, value.count),
        spoken(11570, value.result),
        ...(need ? [spoken(11499, need)] : []),
        ...peakOf(value),
      ];
      return rowEntry('List_A11y', index, undefined, ...parts);
    });
    return [town, ...values, ...(canSeeRanks ? [entry('OpenRankBtn_A11y', spoken(11332))] : [])];
  }
}
