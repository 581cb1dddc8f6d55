import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import { ENERGY, SKILL } from '../../rules/things.ts';
import { artOf, countOf, lackWords } from '../shared/thing.ts';
import { type GameLevel, gameOf, isFull, roomIn, type Skill } from './gameLevels.ts';

/** The width of the button to play: beside the other one, or alone. */
const BESIDE = 232;
const ALONE = 480;

/** How high a level is, and a locked one. */
const HIGH = 384;
const LOW = 156;

const energy = () => game.JsonTool.getExcelData('CurrencyCfg', ENERGY);

const costOf = ({ row }: GameLevel) => entriesOf(row);

const prizeOf = ({ row, skill }: GameLevel) =>
  game.ItemManager.getListByArray({ types: row.RewardType, ids: row.RewardId, counts: row.goodRewardCount })
    .map((thing) => (thing.type === SKILL ? { ...thing, count: Math.min(thing.count, roomIn(skill)) } : thing))
    .filter(({ count }) => count > 0);

const cellsOf = (things: ReturnType<typeof costOf>) =>
  things.map((thing) => ({ ItemBtn: { skin: artOf(thing).Icon }, Number: countOf(thing), data: thing }));

export class SelectGameMethod extends PanelMethod {
  static initTabs(root: RootOf<'SelectGame'>, skills: readonly Skill[], open: number): void {
    const cell = ({ gameTapIcon, gameTapId }: Skill, data: number) => ({
      Tab: uiPicture(gameTapIcon),
      Name: text(gameTapId),
      data,
    });
    PanelMethod.drawTabs(root, skills.map(cell), open);
  }

  static initLevels(root: RootOf<'SelectGame'>, levels: readonly GameLevel[]): void {
    // In play by ear the finger finds the level as a whole.
    const mouseEnabled = !game.AccessHandler.isAccessibility;
    const cells = levels.map((level) => {
      const { isLocked, isPassed } = level;
      return {
        Name: text(level.row.name),
        Plate: { height: isLocked ? LOW : HIGH },
        Lock: { visible: isLocked },
        Main: { visible: !isLocked, mouseEnabled },
        'Main.Label': { visible: isPassed },
        'Main.Tips': { visible: isPassed },
        'Main.List_Reward': cellsOf(prizeOf(level)),
        'Main.List_Consume': cellsOf(costOf(level)),
        'Main.Full': isFull(level.skill) ? text(Show.levelUpForMore, nameOf(level.skill)) : '',
        'Main.ChallengeBtn': { width: isPassed ? BESIDE : ALONE },
        'Main.SweepBtn': { visible: isPassed },
        data: level,
      };
    });
    const played = levels[0] && gameOf(levels[0].skill);
    fill(root, { 'Main.List_2': cells, Game: uiPicture(played?.look ?? 0), Rule: text(played?.rule ?? 0) });
  }

  static initCurrencyUI(root: RootOf<'SelectGame'>): void {
    fill(root, {
      'Currency.Image': artOf({ table: energy() }).Icon,
      'Currency.Label': game.StringUtil.formatNumber(game.RoleManager.getEnergy()),
    });
  }

  static energyWords(): string {
    return spoken(Say.energyLeft, nameOf(energy()), game.RoleManager.getEnergy());
  }

  static initTabsByA11y(skills: readonly Skill[]): FocusItem[] {
    return skills.map(({ gameTapId }, index) =>
      rowEntry('Button_List_1', index, index, spoken(Say.gameName, text(gameTapId))),
    );
  }

  static initLevelsByA11y(levels: readonly GameLevel[]): FocusItem[] {
    const entries = levels.map((level) =>
      rowEntry('ChooseBtn', level.index, level, SelectGameMethod.levelWords(level)),
    );
    return [...entries, entry('CurrencyBtn', SelectGameMethod.energyWords())];
  }

  static levelWords(level: GameLevel): string {
    const { row, isLocked, isPassed } = level;
    if (isLocked) return [text(row.name), spoken(Say.gameNotOpen), spoken(Say.winPreviousFirst)].join(',');
    const { getListTTSByItemList: list } = game.ItemManager;
    return [
      text(row.name),
      ...(isPassed ? [spoken(Say.won)] : []),
      spoken(Say.costs, list(costOf(level))),
      ...lackWords(costOf(level)),
      spoken(Say.gameBrings, list(prizeOf(level))),
      ...(isFull(level.skill) ? [spoken(Say.labelled, nameOf(level.skill), spoken(Say.skillFull))] : []),
      spoken(Say.tapToChooseGame),
    ].join(',');
  }

  static initActionsByA11y(level: GameLevel): FocusItem[] {
    const play = [spoken(Say.tapToPlay), ...(level.isPassed ? [spoken(Say.swipeToSkip)] : [])];
    const entries = [
      entry('ChallengeBtn', ...play),
      ...(level.isPassed ? [entry('SweepBtn', spoken(Say.tapToSkip))] : []),
    ];
    return entries.map((one) => ({ ...one, data: level }));
  }
}
