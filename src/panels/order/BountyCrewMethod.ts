import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, nothing, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { type CardSkillEntry, getCardCurrentSkill } from '../../managers/cards/cardSkills.ts';
import { COOK } from '../../rules/bounties.ts';
import { bountyName, busyMark, cardName, drawStaffCard, tradeOf } from '../shared/staffCard.ts';
import { artOf } from '../shared/thing.ts';
import { drawAttributes, findsOf, getAttributeTTS } from './bountyAttributes.ts';
import type { Task } from './bountyTasks.ts';

/** The effects of skills on a task: the picture, whether its arrow points up, and the spoken words. */
const changes = [
  { type: 3, logo: Picture.risk, isUp: false, said: Say.lowersRisk },
  { type: 10, logo: Picture.luck, isUp: true, said: Say.bringsLuck },
  { type: 6, logo: Picture.gain, isUp: true, said: Say.bringsMore },
] as const;

/** If a skill has several effects, the first of these is said. */
const mostTelling = [3, 6, 10];

/** The grounds of skills that come with levels and with stars. */
const grounds = [Picture.skillCell, Picture.goldSkillCell] as const;

const PALE = 0.65;

/** The name of the place where a card is busy. */
export function getUseName(card: CardRecord): string {
  const building = game.SceneManager.getBuildingInfoById(card.buildingId)?.table;
  return building ? game.StringUtil.getString('TextBuilding', building.nameId) : bountyName(card);
}

/** Cooks can't be sent. */
const candidates = (): CardRecord[] => game.CardManager.getAllCards().filter(({ table }) => table.career !== COOK);

export const hasCandidates = (): boolean => candidates().length > 0;

/** All cards that can be sent: free ones first, and among them those with useful skills. */
export function crewFor(task: Task): CardRecord[] {
  const all = candidates();
  // Several people have the same skill, so each is looked at alone.
  const useful = all.filter((card) => skillsFor(card, task).some(({ does }) => does.length));
  const rank = (card: CardRecord): number => (busyMark(card) ? 2 : 0) + (useful.includes(card) ? 0 : 1);
  return all.sort((a, b) => rank(a) - rank(b) || a.id - b.id);
}

/** The current skills of a card, with their effects on this task. */
function skillsFor({ id, level, star }: CardRecord, { event_list }: Task) {
  const { hadSkillList } = game.OrderManager.getCardEffectEvent(event_list, [id]);
  return getCardCurrentSkill(id, level, star).map((skill) => {
    const [first = 0] = skill.skillId;
    const effects = hadSkillList.includes(first) ? game.JsonTool.findRow('CardSkill', first)?.skillEffectId : [];
    const types = (effects ?? []).map((effect) => game.JsonTool.findRow('CardSkillEffect', effect)?.skillType);
    return { skill, does: changes.filter(({ type }) => types.includes(type)) };
  });
}

export class BountyCrewMethod extends PanelMethod {
  static initCardListUI(root: RootOf<'BountyOrder'>, task: Task, chosen: readonly number[]): void {
    const page = root.find('Card');
    const crew = crewFor(task);
    const list = page.find('List_Card');
    list.render = (cell) => BountyCrewMethod.handleCardList(cell, task, chosen);
    list.array = crew.map((data) => ({ data }));
    fill(page, {
      List_Card: { visible: crew.length > 0 },
      ...nothing('Tips', crew.length ? '' : text(Show.nobodyToSend)),
    });
    drawAttributes(page.find('Attribute'), task, chosen);
    BountyCrewMethod.initCardSkillUI(page, task, chosen.at(-1));
  }

  static handleCardList(cell: CellOf<'BountyOrder', 'Card.List_Card'>, task: Task, chosen: readonly number[]): void {
    const card = cell.dataSource.data as CardRecord;
    const box = cell.find('Card');
    const at = busyMark(card);
    const does = skillsFor(card, task).flatMap((skill) => skill.does);
    drawStaffCard(box, card.table, !!at);
    fill(box, {
      Level: text(Show.level, card.level),
      Score: String(card.score),
      Label: { visible: !!at },
      List_Logo: changes
        .filter((change) => does.includes(change))
        .map(({ logo, isUp }) => ({ Logo: uiPicture(logo), Up: { visible: isUp }, Down: { visible: !isUp } })),
    });
    if (at) fill(box, { 'Label.Logo': uiPicture(at.picture), 'Label.Label': text(at.text) });
    fill(cell, { Frame: { visible: chosen.includes(card.id) } });
  }

  /** Shows the skills of the last chosen card. Those without an effect here are pale. */
  static initCardSkillUI(page: Node, task: Task, last?: number): void {
    const skills = last === undefined ? [] : skillsFor(game.CardManager.getCard(last), task);
    fill(page, {
      Label_1: last === undefined ? text(Show.tapToChooseCrew) : text(Show.crewSkills),
      List_Skill: skills.map(({ skill: data, does }) => {
        const alpha = does.length ? 1 : PALE;
        return {
          Bg: uiPicture(grounds[data.type === 1 ? 1 : 0]),
          Name: { text: data.name, alpha },
          Desc: { text: data.desc, alpha },
          data,
        };
      }),
    });
  }

  static initDetailUI(root: RootOf<'BountyOrder'>, task: Task): void {
    fill(root, {
      Detail: { visible: true },
      'Detail.List': findsOf(task).map((thing) => ({ ...artOf(thing), Name: nameOf(thing.table) })),
    });
  }

  static initSkillDescBox(root: RootOf<'BountyOrder'>, { name, desc }: CardSkillEntry): void {
    fill(root, { SkillDescBox: { visible: true }, 'SkillDescBox.Name': name, 'SkillDescBox.Desc': desc });
    const words = root.find('SkillDescBox.Desc');
    fill(root, { 'SkillDescBox.Bg': { height: Math.max(words.height + 100, 200) } });
  }

  static initCardListUIByA11y(task: Task, chosen: readonly number[]): FocusItem[] {
    const [risk, chance, gain] = getAttributeTTS(task, chosen);
    return [
      entry('YieldBtn', gain),
      entry('RiskBtn', risk),
      entry('ChanceBtn', chance),
      ...crewFor(task).map((card, index) =>
        rowEntry('Button_List_Card', index, card, ...cardWords(card, task, chosen.includes(card.id))),
      ),
      entry('ConfirmBtn', spoken(Say.doneChoosing)),
    ];
  }
}

function cardWords(card: CardRecord, task: Task, isChosen: boolean): string[] {
  const skills = skillsFor(card, task);
  const { does = [] } = skills.findLast((skill) => skill.does.length) ?? {};
  const telling = mostTelling.flatMap((type) => does.filter((change) => change.type === type))[0];
  const words = skills.flatMap(({ skill }) => [
    spoken(Say.skillName, skill.name),
    spoken(Say.skillDescription, skill.desc),
  ]);
  return [
    spoken(Say.memberSummary, cardName(card.table), tradeOf(card.table).name, card.score),
    // Whether the card can go matters before its skills.
    spoken(isChosen ? Say.chosenForCrew : (busyMark(card)?.said ?? Say.free)),
    ...(telling ? [spoken(telling.said)] : []),
    ...(words.length ? [spoken(Say.crewSkills), ...words] : []),
  ];
}
