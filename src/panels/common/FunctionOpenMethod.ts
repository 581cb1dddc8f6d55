import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { shine } from '../shared/shine.ts';
import { artOf, exactCount } from '../shared/thing.ts';

type Feature = Tables['FunctionOpen'];
type Lottery = Tables['LimitLottery'];

/** The kinds of pictures for a feature: a sign, or its building. */
const SIGN = 1;
const BUILDING = 2;

/** Room between the last part and the edge of the plate. */
const BELOW = 32;

/** The most prizes that are named aloud. */
const NAMED = 3;

const rowOf = (level: number) => game.JsonTool.getExcelData('RoleLevelCfg', level);

const featuresOf = (level: number): Feature[] =>
  (rowOf(level)?.FunctionOpenId ?? []).flatMap((id) => game.JsonTool.getExcelData('FunctionOpen', id) ?? []);

const featureName = ({ textId: [id = 0] }: Feature): string => game.StringUtil.getString('TextItem', id);

/** The next level that opens something. */
const levelAfter = (level: number): number | undefined =>
  game.JsonTool.getExcelData('RoleLevelCfg').find((row) => row.level > level && row.FunctionOpenId.length)?.level;

function pictureOfFeature({ displayType, iconId: [icon = 0], buildingIconId: [building = 0] }: Feature): string {
  if (displayType === SIGN) return uiPicture(icon);
  return (displayType === BUILDING && game.JsonTool.getExcelData('ResourceBuilding', building)?.url) || '';
}

const cells = (features: readonly Feature[]) =>
  features.map((feature) => ({
    Bg: uiPicture(Picture.featureCell),
    Icon: pictureOfFeature(feature),
    Name: featureName(feature),
  }));

/** What the new features are good for. */
const hintOf = (level: number): string => {
  const hint = rowOf(level)?.FunctionOpenText;
  return hint ? game.StringUtil.getString('TextItem', hint) : '';
};

const namesOf = (level: number): string =>
  featuresOf(level)
    .map((feature) => `${featureName(feature)} ,`)
    .join('');

export class FunctionOpenMethod extends PanelMethod {
  /** Shows the features of a level, and the next level that opens some. */
  static initFunctionUI(root: RootOf<'FunctionOpen'>, level: number): void {
    const next = levelAfter(level);
    const box = root.find('FunctionOpen');
    fill(root, { LimitLottery: { visible: false }, FunctionOpen: { visible: true } });
    fill(box, {
      Level: level,
      'Bottom.List_1': cells(featuresOf(level).filter(({ displayType }) => [SIGN, BUILDING].includes(displayType))),
      'Bottom.Tips_1': hintOf(level),
      'Bottom.Title_2': text(Show.newAtLevel, next ?? '_'),
      'Bottom.List_2': next ? cells(featuresOf(next)) : [],
      'Bottom.Tips_2': { visible: !next },
    });
    const parts = box.find('Bottom');
    box.height = parts.y + parts.height + BELOW;
    shine(box.find('Light'));
  }

  static initLotteryUI(root: RootOf<'FunctionOpen'>, lottery: Lottery): void {
    const figure = game.JsonTool.getExcelData('ResourceCharacter', lottery.lotteryiconId)?.url ?? '';
    fill(root, { FunctionOpen: { visible: false }, LimitLottery: { visible: true } });
    fill(root.find('LimitLottery'), {
      'Title.Label': text(lottery.lotterynameId),
      'Bg.Role.Role_1': figure,
      'Bg.Role.Role_2': figure,
      'Bg.Role.Role_3': figure,
      Time: { visible: lottery.lotteryTime > 0 },
      'BgList.List_3': game.ItemManager.getItemListByitemIdList(lottery).map((thing) => ({
        ...artOf(thing),
        Number: exactCount(thing),
      })),
    });
  }

  static drawTime(root: RootOf<'FunctionOpen'>, left: number): void {
    fill(root, { 'LimitLottery.Time': game.StringUtil.getTimeText(left) });
  }

  static initFunctionListByA11y(level: number): FocusItem[] {
    const next = levelAfter(level);
    const end = next ? [spoken(Say.levelBrings, next, namesOf(next))] : [text(Show.allForNow), spoken(Say.tapToClose)];
    return [
      entry(
        'BackButton',
        spoken(Say.levelReached, level),
        spoken(Say.newFeatures),
        namesOf(level) + hintOf(level),
        ...end,
      ),
    ];
  }

  static initLotteryListByA11y(lottery: Lottery): FocusItem[] {
    const prizes = game.ItemManager.getItemListByitemIdList(lottery);
    const named = game.ItemManager.getListTTSByItemList(prizes.slice(0, NAMED));
    const words = [
      text(lottery.lotterynameId),
      spoken(Say.youCanWin, named + (prizes.length > NAMED ? spoken(Say.andMore) : '')),
    ];
    const { formatCountdownTwoUnits } = game.Utilities;
    if (lottery.lotteryTime !== -1)
      words.push(spoken(Say.itLasts, formatCountdownTwoUnits(lottery.lotteryTime * 1000)));
    return [entry('OpenLimitLotteryBtn', ...words, spoken(Say.tapToTakePart), spoken(Say.swipeUpToLeave))];
  }
}
