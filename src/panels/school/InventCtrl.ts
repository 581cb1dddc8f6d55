import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { buildingName } from '../../core/words.ts';
import { due } from '../../managers/redpoints/news.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';

import { InventMethod } from './InventMethod.ts';
import { playCraftMusic, playTownMusic, type Recipe, studios } from './recipes.ts';

/** The studio of a craft: its recipes, the next ones, and the ways to album and school. */
export class InventCtrl extends Panel<'Invent'> {
  protected override readonly found = { InventInfo: 'RepeatBtn' };

  #career = 0;
  /** The school has the same music, so it goes on. */
  #keepsMusic = false;

  override onOpen(openArgs?: readonly [career: number]): void {
    super.onOpen(openArgs);
    if (openArgs) [this.#career] = openArgs;
    playCraftMusic();
    this.scrollTitleLabel(this.panel.find('Title'), buildingName(studios[this.#career] ?? 0));
    InventMethod.initUI(this.panel, this.#career);
    this.enterAloud(1);
  }

  protected override closed(): void {
    if (!this.#keepsMusic) playTownMusic();
    this.#keepsMusic = false;
  }

  protected override readonly levels = [() => InventMethod.initListByA11y(this.#career)];

  override readonly news: News = {
    'InventInfo.FirstOpen.FirstBtn': () => due('firstMaker', [this.#career]) && Say.rewardToCollect,
    'InventInfo.Album.AlbumBtn': () => due('album', [this.#career]) && Say.rewardToCollect,
    'InventInfo.Level.UpBtn': () => due('careerLevel', this.#career) && Say.readyForNextStage,
    List_5: ({ id, professionId }: Recipe) => due('firstMaker', [professionId, id]) && Say.rewardToCollect,
  };

  /** After a loss of the connection the town's music plays. */
  protected override readonly answers: Hearing = { S2C_EnterGameResponse: playCraftMusic };

  protected override readonly actions: Actions = {
    AlbumBtn: () => this.openOver('Album'),
    UpBtn: () => this.#toSchool(),
    FirstBtn: () => this.#toSchool('First'),
    Button_List_5: ({ id }: Recipe) => this.#toSchool(id),
  };

  #toSchool(wanted?: number | 'First'): void {
    if (!game.CareerManager.getCareerById(this.#career)) return this.speakCurTTS();
    this.#keepsMusic = true;
    game.PanelManager.openPanel('School', [this.#career, undefined, wanted], this);
  }
}
