import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { aside, fill, nothing, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, rowEntry, spoken, text } from '../../core/words.ts';
import { DESIGN, type Node } from '../../engine/index.ts';
import { careerName } from '../../managers/role/conditionTexts.ts';
import type { BuildingType } from '../../managers/town/buildingType.ts';
import { hasCareerFor, isBuildable } from '../../managers/town/catalogue.ts';
import { DECORATION, ENTERTAINMENT, PRODUCTION } from '../../rules/buildingKinds.ts';
import { UNDER_CONSTRUCTION, workTime } from '../../rules/buildings.ts';
import { CONDITION } from '../../rules/conditions.ts';
import { total } from '../../rules/total.ts';
import { artOf, lackWords, owned } from '../shared/thing.ts';

export const tabs = [
  { type: PRODUCTION, name: Show.food, picture: Picture.pot, said: Say.food },
  { type: ENTERTAINMENT, name: Show.leisure, picture: Picture.lantern, said: Say.leisure },
  { type: DECORATION, name: Show.decor, picture: Picture.flower, said: Say.decor },
] as const;

/** The heights of the details box and of its line for the building time. */
const heights = { priced: 524, free: 372, time: 56 };

/** The place of the details in play by ear, where the finger still finds the tabs and the catalogue. */
const ASIDE = { x: 712, y: 1020 };

/** The room between the details and the house to which they belong. */
const GAP = 8;

/** How much of its colour a locked house loses. */
const FADED = 0.25;

/** The words on an empty shelf, and their height. */
const ALL_BUILT = { words: Show.allBuilt, height: 340 };

/** Cards end as near to the rim of the shelf as they begin. */
const RIM = -18;

const words = (id: number): string => game.StringUtil.getString('TextBuilding', id);

const costOf = ({ id }: BuildingType) => game.BuildingManager.getCareerCostList(id, 1, true);

/** The player's level from which a house can be built, if it is still to come. */
const levelFor = (kind: BuildingType): number | undefined =>
  hasCareerFor(kind) && game.RoleManager.checkCondition(kind, { type: CONDITION.level })
    ? kind.functionParam[kind.functionType.indexOf(CONDITION.level)]
    : undefined;

/** What a house waits for, in place of its price. */
function opening(kind: BuildingType): string | undefined {
  if (!hasCareerFor(kind)) return text(Show.requiredCraft, careerName(kind.careerId[0] ?? 0));
  const level = levelFor(kind);
  if (level) return text(Show.fromLevel, level);
  return game.RoleManager.checkCondition(kind, { type: CONDITION.mainTask }) ? text(Show.mainTaskFirst) : undefined;
}

/** Milliseconds that the construction takes. */
const timeOf = (kind: Tables['Building']): number =>
  1000 * (workTime(UNDER_CONSTRUCTION, kind, undefined, game.BuildingManager.isSeconeCareerBuilding(kind.id)) ?? 0);

export const townScore = (): number => total(game.SceneManager.getBuildingList(), ({ score }) => score);

export class CreateBuildingMethod extends PanelMethod {
  static initUI(root: RootOf<'CreateBuilding'>, tab: number): void {
    const list = root.find('RightUI.List_1');
    list.array = tabs.map(({ type, name, picture }) => ({ Tab: uiPicture(picture), Name: text(name), data: type }));
    PanelMethod.lightTab(list, tab);
    fill(root, {
      'BottomUI.Label': `<img src='${uiPicture(Picture.score)}' width='45' height='45'/> ${text(Show.buildingScore, townScore())}`,
    });
  }

  static initBuildingList(root: RootOf<'CreateBuilding'>, catalogue: readonly BuildingType[], chosen: number): void {
    const cells = catalogue.map((data) => {
      const isLocked = !isBuildable(data);
      return {
        // Below its grey picture lies one in colour, so that players see what awaits them.
        Color: isLocked ? data.imageUrl : '',
        Image: { skin: data.imageUrl, gray: isLocked, alpha: isLocked ? FADED : 1 },
        Name: { gray: isLocked },
        Lock: { visible: isLocked },
        Bg: { visible: data.id === chosen },
        Price: opening(data) ?? priceLines(costOf(data).map(priceSign)),
        data,
      };
    });
    const shelf = root.find('RightUI.Bg_2');
    fill(shelf, { List_2: cells, ...nothing('Empty', cells.length ? '' : text(ALL_BUILT.words)) });
    snug(shelf, 'List_2', cells.length ? RIM : ALL_BUILT.height);
  }

  static nameCell(cell: CellOf<'CreateBuilding', 'RightUI.Bg_2.List_2'>): void {
    fill(cell, { 'Name.Label': words(cell.dataSource.data.nameId) });
  }

  /** Shows the details of a type of building beside its cell, or hides them. */
  static initInfoUI(root: RootOf<'CreateBuilding'>, kind: BuildingType | undefined): void {
    const box = root.find('BuildingInfo');
    box.visible = !!kind;
    if (!kind) return;
    const time = timeOf(kind);
    const cost = costOf(kind);
    const count = game.SceneManager.getBuildingList().filter(({ buildingId }) => buildingId === kind.id).length;
    box.height = (cost.length ? heights.priced : heights.free) - (time ? 0 : heights.time);
    fill(box, {
      CreateButton: { gray: !isBuildable(kind) },
      'Info.Name': words(kind.nameId),
      'Info.Count': count ? text(Show.owned, count) : '',
      'Info.List_3': cost.map((thing) => ({ Icon: artOf(thing).Icon, Number: owned(thing) })),
      Time: { visible: time > 0 },
      'Time.Label': game.Utilities.shortCountdown(time),
      Des: words(kind.desId),
    });
    if (game.AccessHandler.isAccessibility) return void Object.assign(box, ASIDE);
    const list = root.find('RightUI.Bg_2.List_2');
    const cell = list.cellAt(list.array.findIndex(({ data }) => data.id === kind.id));
    if (cell) moveBeside(box, cell, root);
  }

  static initTypeListByA11y(): FocusItem[] {
    const types = tabs.map(({ type, said }, index) => rowEntry('Button_List_1', index, type, spoken(said)));
    return [...types, helpEntry()];
  }

  static initBuildingListByA11y(catalogue: readonly BuildingType[]): FocusItem[] {
    return catalogue.map((kind, index) => {
      const level = levelFor(kind);
      const locked = level ? [spoken(Say.opensAtLevel, level)] : isBuildable(kind) ? [] : [spoken(Say.locked)];
      const craft = hasCareerFor(kind) ? [] : [spoken(Say.needsCraft, careerName(kind.careerId[0] ?? 0))];
      return rowEntry('Button_List_2', index, kind, words(kind.nameId), ...locked, ...craft);
    });
  }

  static initBuildingInfoByA11y(kind: BuildingType): FocusItem[] {
    const cost = costOf(kind);
    const time = timeOf(kind);
    return [
      entry(
        'CreateButton',
        words(kind.nameId),
        ...(cost.length ? [spoken(Say.costs, game.ItemManager.getListTTSByItemList(cost))] : []),
        ...lackWords(cost),
        ...(time ? [spoken(Say.takesTime, game.Utilities.formatCountdownTwoUnits(time))] : []),
        spoken(Say.tapToBuild),
        // During the guide there is no way back.
        ...(game.RookieManager.isRookie() ? [] : [spoken(Say.swipeUpToReturn)]),
        spoken(Say.itsDescription),
        words(kind.desId),
      ),
    ];
  }

  static begunWords(building: number): string {
    const kind = game.JsonTool.getExcelData('Building', building);
    const time = kind ? timeOf(kind) : 0;
    if (!time) return spoken(Say.standsInTown);
    return [
      spoken(Say.buildersAtWork),
      spoken(Say.takesTime, game.Utilities.formatCountdownTwoUnits(time)),
      spoken(Say.thenCutRibbon),
    ].join(',');
  }
}

/** Puts the details at the end of the shelf, below a house of it or above. */
function moveBeside(box: Node, cell: Node, root: RootOf<'CreateBuilding'>): void {
  const upper = cell.toStage(0, 0);
  const { y } = root.fromStage(upper.x, upper.y);
  const below = y + cell.height + GAP;
  const x = DESIGN.width + aside() - GAP;
  Object.assign(box, { x, y: below + box.height > root.height ? y - GAP - box.height : below });
}

const priceSign = (thing: RewardEntry): string =>
  `<img src='${artOf(thing).Icon}' width='34' height='34'/>&nbsp;${game.StringUtil.formatNumber(thing.count)}`;

/** The coins stand above the materials. */
const priceLines = ([coins = '', ...materials]: readonly string[]): string =>
  materials.length ? `${coins}\n${materials.join(' ')}` : coins;
