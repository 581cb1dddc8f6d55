import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { listRow, type Node } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';

import { AlbumMethod, isTaken } from './AlbumMethod.ts';
import { known, MADE, PAINTED, type Recipe } from './recipes.ts';

/** All works of the player's crafts. Each known one has a story, and once a reward. */
export class AlbumCtrl extends Panel<'Album'> {
  #tab = 0;
  #work?: Recipe;
  /** The page of the work is open. */
  #isShown = false;
  /** A reward was collected since the last step back. */
  #hasWon = false;

  get #career(): number {
    return game.CareerManager.getCareerList()[this.#tab]?.id ?? 0;
  }

  get #works(): Recipe[] {
    return AlbumMethod.getAlbumData(this.#career);
  }

  override rehearse(): void {
    AlbumMethod.initItemList(this.panel, this.#works);
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#draw();
    this.enter(this.curLevel);
    if (this.curLevel === 3 && this.#work) this.sayEntry(AlbumMethod.sayWork(this.#work));
    else this.speakCurTTS();
  }

  protected override closed(): void {
    AlbumMethod.showWork(this.panel);
    this.#toTop();
    this.#tab = 0;
    this.#isShown = this.#hasWon = false;
  }

  #draw(): void {
    this.scrollTitleLabel(this.panel.find('Title'), this.#tab ? Show.secondCraftAlbum : Show.firstCraftAlbum);
    AlbumMethod.initTabs(this.panel, this.#tab);
    AlbumMethod.initItemList(this.panel, this.#works);
    AlbumMethod.showWork(this.panel, this.#isShown ? this.#work : undefined);
  }

  protected override readonly levels = [
    () => AlbumMethod.initTabsByA11y(),
    () => AlbumMethod.initItemsByA11y(this.#works),
    () => (this.#work ? AlbumMethod.initDetailByA11y(this.#work) : []),
  ];

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => {
      this.#hasWon = true;
      game.Utilities.showRewardInfo(event, this);
      this.#draw();
    },
  };

  override readonly news: News = {
    List_1: (career: number) => due('album', [career]) && Say.rewardToCollect,
    List_3: {
      // Free places have no work. The entries say in their own words that a reward waits.
      eye: ({ id, professionId }: Partial<Recipe>) => !!id && due('album', [professionId, id]),
      ear: false,
      look: AlbumMethod.cornerOf,
    },
  };

  protected override readonly actions: Actions = {
    Button_List_1: (career: number) => this.#turnTo(career),
    Button_List_3: (work?: Recipe) => work && this.#choose(work),
    IsLockBtn: () => game.TTSManager.publicTTS(Say.researchRecipeFirst),
    DetailBtn: (work: Recipe) => {
      this.#show(work);
      game.TTSManager.TTSSpeak(AlbumMethod.sayWork(work));
    },
    RewardBtn: () => {
      const { id, productsType } = this.#work ?? {};
      const wanted = { profession: this.#career, recipe_id: id };
      if (productsType === MADE) game.SenderService.C2S_ReceiveRecipeReward(wanted);
      if (productsType === PAINTED) game.SenderService.C2S_Research_PaintingReward(wanted);
    },
    CloseBox: () => this.#show(),
    CloseButton: () => this.#show(),
  };

  #toTop(): void {
    this.panel.find('Album.List_2').scrollTo(0);
  }

  #turnTo(career: number): void {
    this.#tab = game.CareerManager.getCareerList().findIndex(({ id }) => id === career);
    this.#draw();
    this.#toTop();
    game.SoundManager.playEffectById(Sound.tab);
    this.enter(1, this.#tab);
    this.enter(2, 0);
    if (this.curButtonList.length > 1) this.speakCurTTS();
    else game.TTSManager.publicTTS(Say.noRecipesYet);
  }

  #choose(work: Recipe): void {
    if (!known(work.id)) return this.refuse(text(Show.researchRecipeFirst), spoken(Say.researchRecipeFirst));
    this.#work = work;
    if (!game.AccessHandler.isAccessibility) return this.#show(work);
    if (isTaken(work)) return game.TTSManager.TTSSpeak(AlbumMethod.sayWork(work));
    this.enterAloud(3, 0);
  }

  #show(work?: Recipe): void {
    this.#isShown = !!work;
    AlbumMethod.showWork(this.panel, work);
  }

  // ---- gestures of play by ear ----

  /** After a reward, the first step back only closes the page. */
  override backLastPage(): void {
    this.#show();
    if (this.curLevel === 1 || !this.#hasWon) return super.backLastPage();
    this.#hasWon = false;
    this.speakCurTTS();
  }

  /** Works are found by their place in the album, not by the one on their shelf. The last entry is about all unknown ones. */
  override oneTouchEvent(node: Node): void {
    if (node.name !== 'Button_List_3') return super.oneTouchEvent(node);
    const place = listRow(node)?.record.index;
    // The shelf is empty behind the last work.
    if (place === undefined) return;
    const entries = AlbumMethod.initItemsByA11y(this.#works);
    const found = entries.findIndex(({ gameObj }) => gameObj.index === place);
    this.enterAloud(2, found < 0 ? entries.length - 1 : found);
    this.addAccessibilityBorder(node);
  }
}
