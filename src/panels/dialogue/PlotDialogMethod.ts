import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod, type Value } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import { type Label, tweens } from '../../engine/index.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { wantedLines, wantedWords } from '../shared/wanted.ts';

export type Line = Tables['PlotDialogue'];
type StoryTask = Tables['PlotTaskCfg'];
type Person = Tables['Profile'];

/** The speaker of lines that belong to no townsperson. */
const NARRATOR = -1;
const PLAYER = 0;

/** The type of lines with answers to choose from. */
const CHOICE = 2;

/** The sizes of portraits and the heights of their middles, by the `heightType` of the person. */
const places: Readonly<Record<number, { readonly size: readonly [number, number]; readonly y: number }>> = {
  1: { size: [932, 1200], y: 880 },
  2: { size: [815.5, 1050], y: 1005 },
  3: { size: [699, 900], y: 1005 },
  4: { size: [750, 750], y: 853 },
};
const SQUARE = 4;

const boxes = ['Dialog_A', 'Dialog_B', 'Dialog_C', 'Dialog_D'];

/** In the words of a story, the player has the name of their look. */
const words = (id: number): string => game.StringUtil.getString('TextPlot', id, game.RoleManager.getCurrentImageName());

const personOf = (id: number): Person | undefined => game.JsonTool.getExcelData('Profile', id);

/** The picture of the speaker; the narrator has none. */
const pictureOf = (id: number): number | undefined =>
  id === PLAYER
    ? game.JsonTool.getExcelData('RoleDecoration', game.RoleManager.getImageId())?.imageId
    : game.JsonTool.findRow('Profile', id)?.picId;

const narration = (root: RootOf<'PlotDialog'>): Label | undefined => root.find('Bg.Dialog_D.blank.txt_0');

export class PlotDialogMethod extends PanelMethod {
  /** The first line of a story that the player's referrer tells, by its number. */
  static storyOfReferrer(number: number): number {
    const referrer = game.JsonTool.getExcelData('Referrer', game.RoleManager.recommendId);
    return referrer?.[`plot_${number}` as 'plot_1'] ?? 0;
  }

  /** Hides all boxes but the named one. */
  static #clear(root: RootOf<'PlotDialog'>, shown?: string): void {
    for (const box of boxes) fill(root, { [`Bg.${box}`]: { visible: box === shown } });
    for (const name of ['head', 'SureButton', 'List_Opt', 'Label']) fill(root, { [`Bg.${name}`]: { visible: false } });
    fill(root, { Mask: { visible: false } });
  }

  /** Covers everything until the story begins. */
  static cover(root: RootOf<'PlotDialog'>): void {
    PlotDialogMethod.#clear(root);
    fill(root, { Bg_Image: '', Mask: { visible: true } });
  }

  // ---- a line ----

  static drawLine(root: RootOf<'PlotDialog'>, line: Line): void {
    const said = words(line.descId);
    const isChoice = line.type === CHOICE;
    if (line.charId === NARRATOR) PlotDialogMethod.#drawNarrator(root, said);
    else if (line.charId === PLAYER) PlotDialogMethod.#drawPlayer(root, said);
    else PlotDialogMethod.#drawPerson(root, line.charId, said);
    fill(root, {
      Bg_Image: uiPicture(line.background),
      'Bg.Label': { text: text(Show.tapToContinue), visible: !isChoice },
      'Bg.SureButton': { visible: !isChoice },
      'Bg.List_Opt': { visible: isChoice },
    });
    if (isChoice) PlotDialogMethod.#drawAnswers(root, line);
  }

  /** The portraits of those who may speak after a line. */
  static nextPortraits({ nextTarget }: Line): string[] {
    const next = nextTarget.map((id) => game.JsonTool.findRow('PlotDialogue', id));
    return next.map((line) => portrait(line && pictureOf(line.charId))).filter(Boolean);
  }

  /** Fades in the words of the narrator. In play by ear the speech doesn't wait for that. */
  static #drawNarrator(root: RootOf<'PlotDialog'>, said: string): void {
    PlotDialogMethod.#clear(root, 'Dialog_D');
    const label = narration(root);
    if (!label) return;
    tweens.stop(label);
    label.text = ' ';
    const line = label.height;
    label.text = said;
    label.align = label.height > line ? 'left' : 'center';
    label.alpha = game.AccessHandler.isAccessibility ? 1 : 0;
    if (!label.alpha) tweens.to(label, { alpha: 1 }, 2000, { delay: 100 });
  }

  /** Shows the narrator's words at once. Returns whether they were still fading in. */
  static finishFading(root: RootOf<'PlotDialog'>): boolean {
    const label = narration(root);
    const isFading = !!label && tweens.moves(label);
    if (isFading) tweens.finish(label);
    return isFading;
  }

  static #drawPlayer(root: RootOf<'PlotDialog'>, said: string): void {
    PlotDialogMethod.#clear(root, 'Dialog_C');
    fill(root, {
      'Bg.head': PlotDialogMethod.#portrait(pictureOf(PLAYER), 1),
      'Bg.Dialog_C.blank.txt_0': said,
      'Bg.Dialog_C.blank.txt_1': text(Show.you),
    });
  }

  static #drawPerson(root: RootOf<'PlotDialog'>, id: number, said: string): void {
    PlotDialogMethod.#clear(root, 'Dialog_A');
    const person = personOf(id);
    const blossom = `<img src='${uiPicture(Picture.blossom)}' width='45' height='45'/>`;
    fill(root, {
      'Bg.head': PlotDialogMethod.#portrait(pictureOf(id), person?.heightType),
      'Bg.Dialog_A.blank.txt_0': `${blossom} ${nameOf(person)} ${blossom}`,
      'Bg.Dialog_A.blank.txt_1': said,
    });
  }

  static #portrait(picture: number | undefined, heightType = 2): Value {
    const { size, y } = places[heightType] ?? (places[2] as (typeof places)[2]);
    return { skin: portrait(picture), width: size[0], height: size[1], x: 360, y, visible: true };
  }

  static #drawAnswers(root: RootOf<'PlotDialog'>, { optId }: Line): void {
    const list = root.find('Bg.List_Opt');
    list.render = PlotDialogMethod.handleAnswerList;
    list.array = optId.map((id, option) => ({ words: words(id), data: option }));
  }

  static handleAnswerList(cell: CellOf<'PlotDialog', 'Bg.List_Opt'>): void {
    fill(cell, { 'List_Opt_Button.label': cell.dataSource.words });
  }

  /** The line, and after it each answer that the player can give. */
  static lineEntries(line: Line): FocusItem[] {
    const { charId, descId } = line;
    const speaker = charId === PLAYER ? spoken(Say.you) : charId === NARRATOR ? '' : nameOf(personOf(charId));
    const answers = PlotDialogMethod.answersOf(line);
    return [
      entry('SureButton', speaker, words(descId), ...(answers ? [answers] : [])),
      ...(answers ? line.optId : []).map((id, index) => rowEntry('List_Opt_Button', index, index, words(id))),
    ];
  }

  /** The spoken words for the answers to a line; empty when there is no choice. */
  static answersOf({ type, optId }: Line): string {
    return type === CHOICE ? [spoken(Say.swipeToSelect), spoken(Say.tapToConfirm), ...optId.map(words)].join(',') : '';
  }

  // ---- things to hand over ----

  static drawWish(root: RootOf<'PlotDialog'>, task: StoryTask): void {
    PlotDialogMethod.#clear(root, 'Dialog_B');
    const person = personOf(task.profileId);
    const isReady = !game.ItemManager.checkConsumeItem(priceOf(task)).length;
    fill(root, {
      Bg_Image: '',
      'Bg.head': PlotDialogMethod.#portrait(person?.picId, person?.heightType === SQUARE ? 2 : person?.heightType),
      'Bg.Dialog_B.blank.txt_0': text(Show.bringMeThis),
      'Bg.Dialog_B.blank.txt_1': wantedLines(task),
      'Bg.Dialog_B.GiveButton.Label_1': text(isReady ? Show.handOver : Show.cancel),
    });
  }

  static wishEntries(task: StoryTask): FocusItem[] {
    const missing = game.ItemManager.checkConsumeItem(priceOf(task));
    const words = [text(Show.bringMeThis), spoken(Say.pleaseBring, wantedWords(task))];
    if (!missing.length) return [entry('GiveButton', ...words, spoken(Say.tapToHandOver), spoken(Say.swipeUpToReturn))];
    const sources = game.ItemManager.getGainListTTSByItemList(missing);
    return [entry('RepeatButton', ...words, sources, spoken(Say.tapToHearAgain), spoken(Say.swipeUpToReturn))];
  }
}
