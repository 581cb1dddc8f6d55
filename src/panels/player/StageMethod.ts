import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, type FocusItem, GREEN, rowEntry, spoken, stageName, text } from '../../core/words.ts';
import { CONDITION } from '../../rules/conditions.ts';
import { ownFigure } from '../shared/ownLook.ts';
import { artIn } from '../shared/thing.ts';
import { stageRow } from './RoleMethod.ts';

type Stage = Tables['RoleBreakthroughLevelCfg'];

export const giftsOf = () =>
  game.JsonTool.getExcelData('RoleLevelCfg')
    .filter(({ levelReward }) => levelReward > 0)
    .map((row) => {
      const isTaken = game.RoleManager.hasLevelReward(row.level);
      return { row, isTaken, canTake: !isTaken && game.RoleManager.getLevel() >= row.level };
    });

type Gift = ReturnType<typeof giftsOf>[number];

export const nextStage = (): Stage | undefined => stageRow(game.RoleManager.getBigLevel() + 1);

const contentOf = ({ row }: Gift) => game.ItemManager.getItemListByDropId(row.levelReward);

/** The place and size of a gift that can be collected. */
const WAITING = { x: 410, scale: { x: 1.2, y: 1.2 } };
const RESTING = { x: 420, scale: { x: 1, y: 1 } };

/** The room below the conditions of a stage, for the button. */
const BELOW = 128;

export class StageMethod extends PanelMethod {
  static initBreakthrough(root: RootOf<'Role'>, next: Stage): void {
    const drawStage = (box: string, { epithetId, roleLevelLimit }: Stage) => {
      const name = stageName(epithetId);
      fill(root.find(`UpgradeDialog.Level.${box}`), { Name: name, Name_1: name, Level: roleLevelLimit });
    };
    const now = stageRow();
    if (now) drawStage('Left', now);
    drawStage('Right', next);
    const limit = `<font size='40' color='${GREEN}'>${next.roleLevelLimit}</font>`;
    const dialog = root.find('UpgradeDialog');
    fill(dialog, {
      'Level.Player': ownFigure(),
      Label: text(Show.nextTopLevel, limit),
      List_3: game.RoleManager.getBigLevelCondition().map((condition) => ({
        Label_1: condition.label_1,
        Label_2: condition.label_2 ?? '',
        Button_List_3: { skin: condition.url },
        data: condition,
      })),
    });
    snug(dialog, 'List_3', BELOW);
  }

  static initGifts(root: RootOf<'Role'>, gifts: readonly Gift[]): void {
    const list = root.find('LevelReward.Bg_2.List_4');
    list.array = gifts.map((gift) => {
      const { row, isTaken, canTake } = gift;
      const [first] = contentOf(gift);
      return {
        Level: text(Show.level, row.level),
        Label_2: row.level,
        Box_1: { visible: !isTaken },
        Box_2: { visible: isTaken },
        Reward: canTake ? WAITING : RESTING,
        ...artIn('Reward', first),
        'Reward.Number': first?.count ?? '',
        'Reward.Mask': { visible: isTaken },
        data: row,
      };
    });
    const waiting = gifts.findIndex(({ canTake }) => canTake);
    const lastTaken = gifts.findLastIndex(({ isTaken }) => isTaken);
    list.scrollTo(waiting >= 0 ? waiting : Math.max(0, lastTaken) + 1);
  }

  static initBreakthroughByA11y(): FocusItem[] {
    return [
      entry('UpgradeBtn', spoken(Say.breakThrough)),
      entry('UpgradeConditionBtn', spoken(Say.breakthroughRequirements)),
    ];
  }

  /** The advantages of the next stage, and the number of missing conditions. */
  static greeting({ id, epithetId, roleLevelLimit }: Stage): string {
    const unmet = game.RoleManager.getBigLevelCondition().filter(({ state }) => !state).length;
    const name = stageName(epithetId);
    const words = unmet
      ? [spoken(Say.nextStage, name), spoken(Say.topLevelThere, roleLevelLimit), spoken(Say.conditionsMissing, unmet)]
      : [spoken(Say.readyToBreakThrough, id, name)];
    return [...words, spoken(Say.swipeForConditions)].join(',');
  }

  static initConditionsByA11y(): FocusItem[] {
    return game.RoleManager.getBigLevelCondition().map((data, index) => {
      const leads = data.type === CONDITION.orders;
      return rowEntry(
        leads ? 'Button_List_3' : 'RepeatBtn',
        index,
        data,
        data.TTS,
        ...(leads ? [spoken(Say.tapForOrders)] : []),
      );
    });
  }

  /** First the gifts that can be collected, then the later ones, and last the collected ones. */
  static initGiftsByA11y(gifts: readonly Gift[]): FocusItem[] {
    const rank = ({ canTake, isTaken }: Gift) => (canTake ? 0 : isTaken ? 2 : 1);
    return gifts
      .map((gift, index) => ({ gift, index }))
      .sort((a, b) => rank(a.gift) - rank(b.gift) || a.index - b.index)
      .map(({ gift, index }) => {
        const { row, canTake } = gift;
        const words = [
          spoken(Say.levelOfGift, row.level),
          spoken([Say.ready, Say.stepNotReached, Say.alreadyCollected][rank(gift)] ?? 0),
          game.ItemManager.getListTTSByItemList(contentOf(gift)),
          ...(canTake ? [spoken(Say.tapToCollect)] : []),
        ];
        return rowEntry('Button_List_4', index, row, ...words);
      });
  }
}
