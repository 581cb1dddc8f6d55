import { game } from '../../core/game.ts';
import { clock, frames } from '../../engine/index.ts';
import type { Requests, RewardInfo } from '../../net/proto.gen.ts';
import type { Hearing } from '../shared/hear.ts';

/** What games tell the server: how a part of them went. */
type Name = 'C2S_MetronomeGame_Update' | 'C2S_CarveTapGame_Over' | 'C2S_FlopGame_Update' | 'C2S_DistractingGame_Update';

interface Report {
  send(): void;
  /** It ends the game. */
  readonly isLast: boolean;
  /** The server has heard of it; the reward follows. */
  isAnswered: boolean;
}

interface Owner {
  /** The game is over, and this is what it has brought. */
  end(reward: RewardInfo): void;
  /** The server refuses a report, or says nothing at all. */
  leave(): void;
}

/** A report without an answer is sent again after so many milliseconds, and as often as this. */
const PATIENCE = 5000;
const TRIES = 6;

const nothing: RewardInfo = { reward_currency: [], reward_item: [], reward_sub_attributes: [] };

/** Reports that wait for their answers. A lost one is sent again; by its number the server knows it. */
export class Reports {
  #waiting: readonly Report[] = [];
  #number = 0;
  #tries = 0;

  constructor(private readonly owner: Owner) {}

  readonly add = <K extends Name>(name: K, record: Partial<Requests[K]>, isLast = false): void => {
    this.#number = Math.max(clock.now, this.#number + 1);
    const report = { ...record, seq_id: this.#number };
    const send = () => game.SenderService[name](report);
    this.#waiting = [...this.#waiting, { send, isLast, isAnswered: false }];
    if (this.#waiting.length === 1) this.send();
  };

  forget(): void {
    this.#waiting = [];
    frames.clearAll(this);
  }

  /** Sends the first one, perhaps once more. */
  send(): void {
    frames.clearAll(this);
    const [report] = this.#waiting;
    if (!report) return;
    report.isAnswered = false;
    report.send();
    this.#tries = 1;
    frames.loop(PATIENCE, this, this.#sendAgain);
  }

  /** Without a line it waits for the next one. */
  #sendAgain(): void {
    if (!game.WebSocketManager.isConnected) return;
    if (this.#tries++ < TRIES) this.#waiting[0]?.send();
    else this.owner.leave();
  }

  #hear(): void {
    const [report, ...rest] = this.#waiting;
    if (!report) return;
    report.isAnswered = true;
    if (report.isLast) return;
    this.#waiting = rest;
    this.send();
  }

  readonly answers: Hearing = {
    S2C_MetronomeGame_Update: () => this.#hear(),
    S2C_CarveTapGame_Over: () => this.#hear(),
    S2C_FlopGame_Update: () => this.#hear(),
    S2C_DistractingGame_Update: () => this.#hear(),
    S2C_PushReward: ({ data }) => {
      // Something else may have brought it, and the game goes on.
      if (!this.#waiting[0]?.isAnswered) return;
      this.forget();
      this.owner.end(data.reward_info ?? nothing);
    },
    S2C_ErrorResponse: () => {
      if (!this.#waiting.length) return;
      this.forget();
      this.owner.leave();
    },
    S2C_EnterGameResponse: () => this.send(),
  };
}
