import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { rowsBy } from '../../rules/rowsBy.ts';

type Page = Tables['GameIntro'];

const pagesOf = rowsBy((page: Page) => page.uiId);

export class GamePlayMethod extends PanelMethod {
  static pagesOf(uiId: number): Page[] {
    return [...pagesOf(game.JsonTool.getExcelData('GameIntro'), uiId)].sort((a, b) => a.order - b.order);
  }

  static picturesOf(pages: readonly Page[]): string[] {
    return pages.flatMap(({ picId }) => uiPicture(picId) || []);
  }

  /** Shows a page by its number, from 1. */
  static initUI(root: RootOf<'GamePlay'>, pages: readonly Page[], number: number): void {
    const page = pages[number - 1];
    if (!page) return;
    // A page without a picture shows the last one before it.
    const picture = pages.slice(0, number).findLast(({ picId }) => picId);
    fill(root, {
      'GamePlay.Title.Title': text(page.tittleId),
      'GamePlay.Bottom.Image': uiPicture(picture?.picId ?? 0),
      'GamePlay.TextPanel.Des': text(page.textId),
      'GamePlay.Page': text(Show.progress, number, pages.length),
      'GamePlay.LastBtn': { label: text(Show.previous), gray: number === 1 },
      'GamePlay.NextBtn': { label: text(Show.next), gray: number === pages.length },
    });
    root.find('GamePlay.TextPanel').scrollTo(0, 0);
  }

  static initFirstListByA11y(pages: readonly Page[]): FocusItem[] {
    return pages.map(({ tittleId, ttsTextId }, index) => {
      const words = [text(tittleId), spoken(ttsTextId)];
      if (index > 0) words.push(spoken(Say.leftForPreviousPage));
      if (index < pages.length - 1) words.push(spoken(Say.rightForNextPage));
      return rowEntry('RepeatBtn', index, undefined, ...words, spoken(Say.tapToRepeat), spoken(Say.swipeUpToLeave));
    });
  }
}
