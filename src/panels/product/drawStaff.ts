import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import { fill, type Value } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, GREEN, nameOf, text } from '../../core/words.ts';
import type { CardHire, CardRecord } from '../../managers/cards/CardManager.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import { buildingPicture } from '../../managers/town/buildingType.ts';
import { percents } from '../../rules/percents.ts';
import { buttonFaces } from '../shared/buttonFaces.ts';
import { ON_BOUNTY } from '../shared/staffCard.ts';
import { headOf, type Line } from './productionLine.ts';
import { GIVEN, type Member, timeOfHire, workplaceOf } from './staff.ts';

/** The colours of names, usual ones and those of given helpers. */
const INK = '#a3552b';
const GIVEN_INK = '#b3490a';

/** The place of a name. Helpers have no sign for a trade before it. */
const BESIDE_TRADE = 180;
const WITHOUT_TRADE = 136;

const ARROW = "<img src='resources/image/UI/gybiaoshi/UI_gybs_icon_zc.png' width='34' height='38'/>";

export function drawStaff(root: RootOf<'Product'>, line: Line, staff: readonly Member[]): void {
  fill(root, {
    'Post.ScoreLabel': [
      text(Show.lineSpeed, percents(line.speed), GREEN),
      text(Show.lineYield, percents(line.gain), GREEN),
    ]
      .map((words) => `${ARROW} ${words}`)
      .join('  '),
    'Post.Introduce': `${text(Show.whatSpeedDoes)}\n${text(Show.whatYieldDoes)}`,
    'Post.List_5': [slotCell(line)],
    'Post.Bg_2.List_7': staff.map((member) => memberCell(member, line)),
  });
}

/** The place of a line for staff; low levels have none. */
function slotCell(line: Line): object {
  const { worker } = line;
  return {
    Head: worker?.head ?? (line.takesStaff ? uiPicture(Picture.addWorker) : ''),
    Lock: { visible: !line.takesStaff },
    Work: { visible: line.takesStaff && !!worker && line.isWorking },
    ScoreBg: { visible: !!worker?.score },
    Score: worker?.score ? String(worker.score) : '',
  };
}

function memberCell(member: Member, line: Line): object {
  const { card, where } = member;
  const isHere = where === 'here';
  return {
    Work: { visible: isHere },
    'Head.Bottom': uiPicture(Picture.insetPanel),
    'Head.Icon': headOf(card.table),
    'Head.Work': { visible: isHere && line.isWorking },
    Skill: text(Show.skill, card.table.productionCapacity),
    Building: { visible: where === 'busy' },
    ...(where === 'busy' && placeCells(card)),
    ...buttonOf(member),
    ...(member.isHire ? helperCells(member.card) : cardCells(member.card)),
    data: member,
  };
}

function cardCells({ level, star, speedUp, yieldPercentage, table }: CardRecord): Record<string, Value> {
  const look = game.JsonTool.findRow('CardResource', table.resId ?? 0);
  return {
    Bg: uiPicture(Picture.staffCell),
    'Head.Bg': game.CardManager.getCardResByQuality(table as Tables['Card']).bg,
    'Head.Time': { visible: false },
    Career: uiPicture(look?.career ?? 0),
    Name: { text: text(Show.personAtLevel, nameOf(table as Tables['Card']), level), color: INK, x: BESIDE_TRADE },
    Speed: text(Show.speedBonus, colored(percents(speedUp))),
    Score_1: text(Show.staffYield, colored(percents(yieldPercentage))),
    TempSpeed: { visible: false },
    List_6: starRows(star),
  };
}

function helperCells(card: CardHire): Record<string, Value> {
  const { table } = card;
  const isGiven = table.tempType === GIVEN;
  return {
    Bg: uiPicture(isGiven ? Picture.goldStaffCell : Picture.staffCell),
    'Head.Bg': game.CardManager.getCardResByQuality(table as Tables['Card']).bg,
    'Head.Time': { visible: true },
    'Head.Time.Image': uiPicture(Picture.clock),
    'Head.Time.Label': game.Utilities.shortCountdown(timeOfHire(card)),
    Career: '',
    Name: { text: nameOf(table as Tables['TempCardCfg']), color: isGiven ? GIVEN_INK : INK, x: WITHOUT_TRADE },
    Speed: '',
    Score_1: '',
    TempSpeed: { visible: true },
    'TempSpeed.Label': text(Show.speedBonus, colored(percents(table.upPercentage ?? 0, 1))),
    List_6: [],
  };
}

/** A card's stars in five rows of six. */
const starRows = (stars: number): object[] =>
  Array.from({ length: Math.ceil(stars / 6) }, (_, row) =>
    Object.fromEntries([1, 2, 3, 4, 5, 6].map((star) => [`Star_${star}`, { visible: 6 * row + star <= stars }])),
  );

/** The button that sends a card to the line, takes it back, or hires a helper. */
function buttonOf(member: Member): object {
  const button = (label: string, picture: keyof typeof buttonFaces) => ({
    Button_List_7: { visible: member.where !== 'busy', label, skin: uiPicture(picture) },
    'Button_List_7.Label': { ground: buttonFaces[picture] },
  });
  if (member.where === 'here') return button(text(Show.callBack), Picture.creamButton);
  if (!member.isHire || member.isHired) return button(text(Show.assign), Picture.jadeButton);
  const [price] = entriesOf(member.card.table as Tables['TempCardCfg']);
  const icon = price?.table ? game.ItemManager.getItemResByQuality(price.table).icon : '';
  return button(`<img src='${icon}' width='32' height='31'/> ${price?.count ?? ''}`, Picture.goldButton);
}

function placeCells(card: CardRecord | CardHire): Record<string, Value> {
  if (card.bountyTaskId)
    return { 'Building.Image': uiPicture(ON_BOUNTY.picture), 'Building.Label': text(ON_BOUNTY.text) };
  const { building, line } = workplaceOf(card);
  const picture = building ? buildingPicture(building.imageId) : '';
  return {
    'Building.Image': picture,
    'Building.Label': text(Show.busyAtWork) + (line ? `\n${text(line.nameId)}` : ''),
  };
}

/** Updates the helpers' times every second. */
export function moveStaff(root: RootOf<'Product'>, staff: readonly Member[]): void {
  const list = root.find('Post.Bg_2.List_7');
  for (const [index, member] of staff.entries()) {
    const label = member.isHire && member.isHired && list.cellAt(index)?.find('Head.Time.Label');
    if (label) label.text = game.Utilities.formatCountdownTwoUnits(timeOfHire(member.card));
  }
}
