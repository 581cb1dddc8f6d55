import { game } from '../../core/game.ts';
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
  { name: 10084, picture: 10276, said: 11790, page: 'RoleInfo' },
  { name: 10085, picture: 10275, said: 11791, page: 'Career' },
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
    { name: 10121, said: 10880, score: of(SCORE.staff) },
    { name: 10122, said: 10881, score: of(SCORE.stories) },
    { name: 10123, said: 10882, score: of(SCORE.crafts) },
    { name: 10527, said: 10883, score: buildings },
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
      'Career.Recommend.Label': text(10623, referrer()),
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
      'Up.Uid': text(10392, RoleManager.getRoleId()),
      'Up.Name.Label': RoleManager.getName(),
      'Bottom.Level.Bg_1.FontClip': RoleManager.getLevel(),
      'Bottom.Level.Bg_2.Label': stageName(stageRow()?.epithetId),
      'Bottom.Level.LevelBar': { value: exp.value },
      'Bottom.Level.LevelBar.BarLabel': exp.words,
      'Bottom.Level.VipBar': { value: contributed.value },
      'Bottom.Level.VipBar.BarLabel': contributed.words,
      'Bottom.TotalScore.Name': text(10120) + totalScore(),
      'Bottom.TotalScore.Score': totalScore(),
      'Bottom.List_8': RoleMethod.scoreCells(),
    });
  }

  static initScore(root: RootOf<'Role'>): void {
    fill(root.find('ScoreDialog'), {
      'Title.Label': text(10120) + totalScore(),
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
          Level: level ? text(10132, stageName(grade?.nameId), reached) : '',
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
        spoken(11054),
        spoken(10070, RoleManager.getLevel()),
        ...(isHighest ? [] : [spoken(10652, missing(experience()))]),
        spoken(11055, stageRow()?.roleLevelLimit ?? 0),
        spoken(stageRow(RoleManager.getBigLevel() + 1) ? 11056 : 10236),
        given.needed ? spoken(11302, given.done, missing(given)) : spoken(76392, given.done),
      ),
      entry('DecorationBtn', spoken(10063)),
      entry('LevelRewardBtn', spoken(10064)),
      entry('ScoreButton', spoken(10878, totalScore()), spoken(10879)),
      entry('ChangeNameBtn', spoken(10065)),
      helpEntry('QueryBtn_1'),
    ];
  }

  static baseWords(): string {
    const { RoleManager } = game;
    return [
      spoken(10068, RoleManager.getName()),
      spoken(10118, totalScore()),
      spoken(10651, RoleManager.getRoleId()),
      spoken(10069, stageName(stageRow()?.epithetId)),
    ].join(',');
  }

  static scoreWords(): string {
    return [...scores().map(({ said, score }) => spoken(said, score)), spoken(10878, totalScore())].join(',');
  }

  static initCareersByA11y(careers: readonly CareerEntry[]): FocusItem[] {
    const crafts = careers.map((career, index) => {
      const { level, table } = career;
      const grade = stageName(gradeOf(career)?.nameId);
      const state = level ? [spoken(10075, level), spoken(10076, grade, level), spoken(11512)] : [spoken(11789)];
      return {
        TTS: [spoken(10074, stageName(table.shortNameId)), ...state].join(','),
        gameObj: { name: 'Button_List_2', index },
        data: career,
        isLock: !level,
      };
    });
    return [...crafts, entry('ReferrerBtn', spoken(11516), referrer()), helpEntry('QueryBtn_2')];
  }
}
