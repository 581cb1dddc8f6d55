import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { HonorRankInfo } from '../../managers/social/RankManager.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { type Region, regionsOfApp } from '../shared/regions.ts';
import { HonorRankMethod, isWorshipped, worshipsLeft } from './HonorRankMethod.ts';

/** The first players of the boards. Each can be praised once a day, which brings a small reward. */
export class HonorRankCtrl extends Panel<'HonorRank'> {
  protected override readonly help = 2033;
  protected override readonly foundIn = { List_1: 'Button_List_1' };
  protected override readonly follows = { Button_List_1: 'Honor.List_1' };
  /** The board whose first player is chosen. */
  #board = 0;
  #regions: readonly Region[] = [];

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#regions = regionsOfApp();
    HonorRankMethod.initRankList(this.panel, this.#regions);
    if (this.#board) this.enterAloud(this.curLevel);
    else {
      this.enter(1);
      this.firstTTS(undefined, Say.swipeToMeetLeaders);
    }
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override closed(): void {
    this.#board = 0;
  }

  protected override readonly answers: Hearing = {
    S2C_Worship: () => {
      HonorRankMethod.initRankList(this.panel, this.#regions);
      this.enter(this.curLevel);
    },
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    S2C_Role_Detail: this.showPlayer,
  };

  protected override readonly levels = [
    () => HonorRankMethod.initRankListByA11y(),
    () => {
      const leader = game.RankManager.getHonorRankInfo(this.#board);
      return leader ? HonorRankMethod.initRankUIByA11y(leader) : [];
    },
  ];

  override readonly news: News = {
    'List_1.Button_List_Worship': ({ rankId }: HonorRankInfo) => due('worship', rankId),
  };

  protected override readonly actions: Actions = {
    Button_List_1: ({ rankId }: HonorRankInfo) => {
      this.#board = rankId;
      this.enter(2, 0);
      this.firstTTS(undefined, Say.swipeToPraise);
    },
    OpenRoleInfoButton: (leader: HonorRankInfo) => this.#lookAt(leader),
    Button_List_Head: (leader: HonorRankInfo) => this.#lookAt(leader),
    Button_List_Worship: (leader: HonorRankInfo) => {
      if (!worshipsLeft()) this.refuse(text(Show.enoughPraiseToday), spoken(Say.enoughForToday));
      else if (isWorshipped(leader)) this.refuse(text(Show.praisedToday), spoken(Say.praisedToday));
      else game.SenderService.C2S_Worship({ rank_id: leader.rankId });
    },
  };

  #lookAt({ roleId }: HonorRankInfo): void {
    game.SenderService.C2S_Role_Detail({ targetId: roleId });
  }
}
