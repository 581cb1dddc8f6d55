import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, nameOf, rowEntry, spoken, stageName, text } from '../../core/words.ts';
import { SCORE } from '../../rules/scores.ts';
import { total } from '../../rules/total.ts';
import { ownFigure } from '../shared/ownLook.ts';

const dialogs = ['UpgradeDialog', 'ScoreDialog', 'LevelReward', 'Decoration'] as const;
export type RoleDialog = (typeof dialogs)[number];

const tabs = [
  { name: Show.player, picture: Picture.person, said: Say.player, page: 'RoleInfo' },
  { name: Show.crafts, picture: Picture.hat, said: Say.crafts, page: 'Career' },
] as const;

export const stageRow = (stage = game.RoleManager.getBigLevel()) =>
  game.JsonTool.findRow('RoleBreakthroughLevelCfg', stage);

/** The experience within the level, and the next level's. */
function experience() {
  const { RoleManager, JsonTool } = game;
  const before = JsonTool.findRow('RoleLevelCfg', RoleManager.getLevel() - 1)?.needExp ?? 0;
  return { done: RoleManager.getExp() - before, needed: RoleManager.getMaxExp() - before };
}

type Progress = ReturnType<typeof experience>;

/** The contribution, and that of the next stage; 0 in the last one. */
const contribution = (): Progress => ({
  done: game.RoleManager.getContribute(),
  needed: stageRow()?.functionParam1[1] ?? 0,
});

/** Both amounts keep growing after the goal is reached. */
const missing = ({ done, needed }: Progress): number => Math.max(0, needed - done);

const bar = ({ done, needed }: Progress) =>
  needed > 0 ? { value: done / needed, words: `${done}/${needed}` } : { value: 1, words: '-/-' };

const scores = () => {
  const of = (kind: number) => game.RoleManager.getScoreByType(kind);
  const buildings = total(game.SceneManager.getBuildingList(), ({ score }) => score || 0);
  return [
    { name: Show.scoreFromStaff, said: Say.scoreFromStaff, score: of(SCORE.staff) },
    { name: Show.scoreFromStories, said: Say.scoreFromStories, score: of(SCORE.stories) },
    { name: Show.scoreFromCrafts, said: Say.scoreFromCrafts, score: of(SCORE.crafts) },
    { name: Show.buildings, said: Say.scoreFromBuildings, score: buildings },
  ];
};

const totalScore = (): number => game.RoleManager.getScoreByType(SCORE.total);

const referrer = (): string => nameOf(game.JsonTool.findRow('Referrer', game.RoleManager.recommendId));

const gradeOf = ({ id, level }: CareerEntry) => game.CareerManager.getCareerLvDataByLvAndId(level, id);

/** All crafts with the player's levels, the own ones first. */
export const careersOf = () =>
  game.JsonTool.getExcelData('RoleCareer')
    .map((table) => ({ id: table.id, table, level: game.CareerManager.getCareerById(table.id)?.level ?? 0 }))
    .sort((a, b) => Number(b.level > 0) - Number(a.level > 0) || a.id - b.id);

/** The level is 0 before the craft is learnt. */
export type CareerEntry = ReturnType<typeof careersOf>[number];

export class RoleMethod extends PanelMethod {
  static initUI(root: RootOf<'Role'>): void {
    fill(root, {
      List_1: tabs.map(({ name, picture }, data) => ({ Tab: uiPicture(picture), Name: text(name), data })),
      'RoleInfo.info1Button': { visible: game.CareerManager.getCareerList().length > 1 },
      'Career.Recommend.Label': text(Show.taughtBy, referrer()),
    });
  }

  static showPage(root: RootOf<'Role'>, tab: number): void {
    for (const [i, { page }] of tabs.entries()) fill(root, { [page]: { visible: i === tab } });
  }

  /** A dialog darkens the page below it. */
  static showDialog(root: RootOf<'Role'>, dialog?: RoleDialog): void {
    for (const name of dialogs) fill(root, { [name]: { visible: name === dialog } });
    fill(root, { Bg: { zOrder: dialog ? 3 : 1 } });
  }

  static initInfo(root: RootOf<'Role'>): void {
    const { RoleManager } = game;
    const exp = bar(experience());
    const contributed = bar(contribution());
    fill(root.find('RoleInfo'), {
      'RoleImage.Image': ownFigure(),
      'Up.Uid': text(Show.playerNumber, RoleManager.getRoleId()),
      'Up.Name.Label': RoleManager.getName(),
      'Bottom.Level.Bg_1.FontClip': RoleManager.getLevel(),
      'Bottom.Level.Bg_2.Label': stageName(stageRow()?.epithetId),
      'Bottom.Level.LevelBar': { value: exp.value },
      'Bottom.Level.LevelBar.BarLabel': exp.words,
      'Bottom.Level.VipBar': { value: contributed.value },
      'Bottom.Level.VipBar.BarLabel': contributed.words,
      'Bottom.TotalScore.Name': text(Show.totalScore) + totalScore(),
      'Bottom.TotalScore.Score': totalScore(),
      'Bottom.List_8': RoleMethod.scoreCells(),
    });
  }

  static initScore(root: RootOf<'Role'>): void {
    fill(root.find('ScoreDialog'), {
      'Title.Label': text(Show.totalScore) + totalScore(),
      'Score.Label': totalScore(),
      List_8: RoleMethod.scoreCells(),
    });
  }

  static scoreCells(): object[] {
    return scores().map(({ name, score }) => ({ Label_1: text(name), Label_2: score }));
  }

  static initCareers(root: RootOf<'Role'>, careers: readonly CareerEntry[]): void {
    fill(root, {
      'Career.List_2': careers.map((career) => {
        const { level, table } = career;
        const grade = gradeOf(career);
        const reached = game.StringUtil.getColorText(`${level}`, '#ec850b');
        return {
          Head: { skin: uiPicture(grade?.itemId ?? 0), gray: !level },
          Name: stageName(table.shortNameId),
          Level: level ? text(Show.gradeAtLevel, stageName(grade?.nameId), reached) : '',
          Lock: { visible: !level },
          Button_List_2: { visible: level > 0 },
          data: career,
        };
      }),
    });
  }

  static initTabsByA11y(): FocusItem[] {
    return tabs.map(({ said }, index) => rowEntry('Button_List_1', index, index, spoken(said)));
  }

  static initInfoByA11y(): FocusItem[] {
    const given = contribution();
    const { RoleManager, JsonTool } = game;
    const isHighest = !JsonTool.findRow('RoleLevelCfg', RoleManager.getLevel() + 1);
    return [
      entry('BaseInfoBtn', RoleMethod.baseWords()),
      entry(
        'OpenUpgradeBtn',
        spoken(Say.profileBreakthrough),
        spoken(Say.level, RoleManager.getLevel()),
        ...(isHighest ? [] : [spoken(Say.experienceToNextLevel, missing(experience()))]),
        spoken(Say.topLevelOfStage, stageRow()?.roleLevelLimit ?? 0),
        spoken(stageRow(RoleManager.getBigLevel() + 1) ? Say.tapForNextStage : Say.highestStageReached),
        given.needed
          ? spoken(Say.contributionMissing, given.done, missing(given))
          : spoken(Say.contributionSoFar, given.done),
      ),
      entry('DecorationBtn', spoken(Say.openOutfits)),
      entry('LevelRewardBtn', spoken(Say.levelGifts)),
      entry('ScoreButton', spoken(Say.totalScore, totalScore()), spoken(Say.tapForScoreParts)),
      entry('ChangeNameBtn', spoken(Say.changeName)),
      helpEntry('QueryBtn_1'),
    ];
  }

  static baseWords(): string {
    const { RoleManager } = game;
    return [
      spoken(Say.playerName, RoleManager.getName()),
      spoken(Say.yourTotalScore, totalScore()),
      spoken(Say.yourNumber, RoleManager.getRoleId()),
      spoken(Say.stage, stageName(stageRow()?.epithetId)),
    ].join(',');
  }

  static scoreWords(): string {
    return [...scores().map(({ said, score }) => spoken(said, score)), spoken(Say.totalScore, totalScore())].join(',');
  }

  static initCareersByA11y(careers: readonly CareerEntry[]): FocusItem[] {
    const crafts = careers.map((career, index) => {
      const { level, table } = career;
      const grade = stageName(gradeOf(career)?.nameId);
      const state = level
        ? [spoken(Say.craftLevel, level), spoken(Say.craftGrade, grade, level), spoken(Say.tapForSchool)]
        : [spoken(Say.notLearntYet)];
      return {
        TTS: [spoken(Say.craftName, stageName(table.shortNameId)), ...state].join(','),
        gameObj: { name: 'Button_List_2', index },
        data: career,
        isLock: !level,
      };
    });
    return [...crafts, entry('ReferrerBtn', spoken(Say.taughtBy), referrer()), helpEntry('QueryBtn_2')];
  }
}
