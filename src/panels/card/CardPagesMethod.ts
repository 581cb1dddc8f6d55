import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import type { CardSkillEntry } from '../../managers/cards/cardSkills.ts';
import { BY_LEVEL } from '../../rules/cards.ts';
import { CONDITION } from '../../rules/conditions.ts';
import { cardName, looksOf, tradeOf } from '../shared/staffCard.ts';

type Story = Tables['CardStoryCfg'];

/** Only these conditions of stories are said. */
const told = [CONDITION.ownLevel, CONDITION.cardStar];

/** The entries before the skills in the spoken list. */
const BEFORE_SKILLS = 3;

/** The looks of skills that came with a level, and of those that came with a star. */
const looks = [
  { ground: Picture.skillCell, band: Picture.jadeSkillBand, sign: Picture.skillByLevel },
  { ground: Picture.goldSkillCell, band: Picture.brownSkillBand, sign: Picture.skillByStar },
] as const;

/** The stories up to the first missing number. */
function storiesOf({ id }: CardRecord): Story[] {
  const stories: Story[] = [];
  for (let order = 1; order < game.CardManager.STORY_MAX_NUMBER; order++) {
    const story = game.CardManager.getStoryTable(id, order);
    if (!story) break;
    stories.push(story);
  }
  return stories;
}

const storyText = ({ storyId }: Story): string => game.StringUtil.getString('TextStory', storyId);

const hurdles = (story: Story, sense: 'text' | 'tts'): string[] =>
  told.flatMap((type) => {
    const unmet = game.RoleManager.checkCondition(story, { type });
    return unmet && unmet !== true ? [unmet[sense]] : [];
  });

/** Each effect on a line of its own. */
function inLines(desc: string): string {
  const point = `<img src='${uiPicture(Picture.blossom)}' width='18' height='13'/> `;
  return desc
    .split('。')
    .map((line) => point + line)
    .join('<br/>');
}

const currentOf = ({ id, level, star }: CardRecord) => game.CardManager.getCardCurrentSkill(id, level, star);
const allOf = ({ id, level, star }: CardRecord) => game.CardManager.getCardLevenAndStarSkill(id, level, star);

const isCurrent = (card: CardRecord, { skillId: [id] }: CardSkillEntry): boolean =>
  currentOf(card).some((skill) => skill.skillId[0] === id);

const storyTitles = [Show.comingToTown, Show.smallFear, Show.quietPride] as const;

export class CardPagesMethod extends PanelMethod {
  static initStories(root: RootOf<'CardInfo'>, card: CardRecord): void {
    fill(root, {
      'Story.ListStory': storiesOf(card).map((story) => {
        const isOpen = !game.RoleManager.checkCondition(story);
        return {
          Open: { visible: isOpen },
          'Open.Title': text(storyTitles[story.order - 1] ?? 0),
          'Open.Story': storyText(story),
          'Open.RewardBtn': { label: String(story.order) },
          'Open.Cover': { visible: !game.CardManager.canReceiveStoryReward(story.cardId, story.order) },
          Locked: { visible: !isOpen },
          'Locked.Label': hurdles(story, 'text').join('<br/>'),
          data: story,
        };
      }),
    });
  }

  static initSkills(root: RootOf<'CardInfo'>, card: CardRecord): void {
    const { head, career = 0 } = looksOf(card.table);
    const trade = tradeOf(card.table);
    const skills = allOf(card);
    const page = root.find('Skill');
    fill(page, {
      'Info.Head': portrait(head),
      'Info.Score': text(Show.scoreNow, card.score),
      'Info.Growth': card.table.growthValue ? text(Show.skill, card.table.growthValue) : '',
      'Info.CareerIcon': uiPicture(career),
      'Info.Career': trade.name,
      'Info.Des': trade.words,
      'Current.List': currentOf(card).map(({ type, name, desc }) => ({
        Bg: uiPicture(looks[type].ground),
        Name: name,
        Des: inLines(desc),
      })),
      List_Skill: skills.map((skill) => ({
        Bg: uiPicture(looks[skill.type].ground),
        Band: uiPicture(looks[skill.type].band),
        Icon: uiPicture(looks[skill.type].sign),
        Level: skill.type === BY_LEVEL ? `Lv${skill.level}` : skill.level,
        Name: skill.name,
        Des: inLines(skill.desc),
        SelectImg: { visible: isCurrent(card, skill) },
        data: skill,
      })),
    });
    CardPagesMethod.showSkill(root, skills.findIndex(({ type }) => type === BY_LEVEL) - 1);
  }

  static showSkill(root: RootOf<'CardInfo'>, place: number): void {
    root.find('Skill.List_Skill').scrollTo(Math.max(place, 0));
  }

  /** A skill in full, in a box as high as its words. */
  static initSkillBox(root: RootOf<'CardInfo'>, { name, desc }: CardSkillEntry): void {
    const box = root.find('SkillDescBox');
    fill(root, { Bg: { visible: true }, SkillDescBox: { visible: true } });
    fill(box, { Name: name, Des: inLines(desc) });
    fill(box, { Bg: { height: Math.max(box.find('Des').height + 100, 200) } });
  }

  static initStoriesByA11y(card: CardRecord): FocusItem[] {
    return storiesOf(card).map((story, index) => {
      const words = [spoken(Say.storyNumber, story.order)];
      if (game.RoleManager.checkCondition(story)) words.push(spoken(Say.locked), ...hurdles(story, 'tts'));
      else {
        if (game.CardManager.canReceiveStoryReward(card.id, story.order)) words.push(spoken(Say.tapToCollect));
        words.push(storyText(story));
      }
      return rowEntry('RewardBtn', index, story, ...words);
    });
  }

  static initSkillsByA11y(card: CardRecord): FocusItem[] {
    const trade = tradeOf(card.table);
    const say = ({ name, desc }: CardSkillEntry) => [spoken(Say.skillName, name), spoken(Say.skillDescription, desc)];
    return [
      entry(
        'InfoArea',
        cardName(card.table),
        spoken(Say.scoreNow, card.score),
        ...(card.table.growthValue ? [spoken(Say.skill, card.table.growthValue)] : []),
        spoken(Say.tradeAndDescription, trade.name, trade.words),
      ),
      entry('CurrentArea', spoken(Say.inEffectNow), ...currentOf(card).flatMap(say), spoken(Say.swipeForAllSkills)),
      entry('SkillTitle', text(Show.allSkills)),
      ...allOf(card).map((skill, index) => {
        const [name = '', desc = ''] = say(skill);
        const since = spoken(skill.type === BY_LEVEL ? Say.fromLevel : Say.fromStars, skill.level);
        const words = [name, since, desc, ...(isCurrent(card, skill) ? [spoken(Say.skillInEffect)] : [])];
        return rowEntry('SkillArea', index, skill, ...words);
      }),
    ];
  }

  /** Scrolls to the skill at a place of the spoken list. */
  static followFocus(root: RootOf<'CardInfo'>, place: number): void {
    if (place >= BEFORE_SKILLS) CardPagesMethod.showSkill(root, place - BEFORE_SKILLS);
  }
}
