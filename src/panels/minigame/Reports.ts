import { game } from '../../core/game.ts';
import { clock, frames, stage } from '../../engine/index.ts';
import { type Requests, type RewardInfo, S2CMsgDefine } from '../../net/proto.gen.ts';
import type { Hearing } from '../Panel.ts';

/** The reports of games about their parts. */
type Name = 'C2S_MetronomeGame_Update' | 'C2S_CarveTapGame_Over' | 'C2S_FlopGame_Update' | 'C2S_DistractingGame_Update';

interface Report {
  send(): void;
  /** The report ends the game. */
  readonly isLast: boolean;
  /** The server has received it, and the reward follows. */
  isAnswered: boolean;
}

/** Milliseconds after which a report is sent again, and the number of tries. */
const PATIENCE = 5000;
const TRIES = 6;

const nothing: RewardInfo = { reward_currency: [], reward_item: [], reward_sub_attributes: [] };

/** Reports that wait for their answers. A lost one is sent again; by its number the server knows it. */
export class Reports {
  #waiting: readonly Report[] = [];
  #number = 0;
  #tries = 0;
  /** Something was refused since the last report, perhaps the report. */
  #isInDoubt = false;

  constructor(
    private readonly end: (reward: RewardInfo) => void,
    /** Called when the server refuses a report or doesn't answer. */
    private readonly leave: (isTold: boolean) => void,
  ) {}

  readonly add = <K extends Name>(name: K, record: Partial<Requests[K]>, isLast = false): void => {
    this.#number = Math.max(clock.now, this.#number + 1);
    const report = { ...record, seq_id: this.#number };
    const send = () => game.SenderService[name](report);
    this.#waiting = [...this.#waiting, { send, isLast, isAnswered: false }];
    if (this.#waiting.length === 1) this.send();
    if (isLast) game.TTSManager.whenQuiet(this, this.#tellLoss);
  };

  /** The player waits for the result. A request without a connection reports the loss, and connects again. */
  readonly #tellLoss = (): void => {
    if (!game.WebSocketManager.isConnected) this.#waiting[0]?.send();
  };

  forget(): void {
    this.#waiting = [];
    frames.clearAll(this);
  }

  /** The game closes. If the connection ended under it, the server gets the reports when the same player is back. */
  close(): void {
    const reports = this.#waiting;
    const player = game.RoleManager.getRoleId();
    this.forget();
    if (!reports.length || game.WebSocketManager.isConnected) return;
    stage.once(String(S2CMsgDefine.S2C_RoleInfoResponse), () => {
      if (game.RoleManager.getRoleId() === player) for (const report of reports) report.send();
    });
  }

  /** Sends the first report, perhaps again. Without a connection the game goes on, and the next one brings the report. */
  send(): void {
    frames.clearAll(this);
    const [report] = this.#waiting;
    if (!report) return;
    report.isAnswered = false;
    if (!game.WebSocketManager.isConnected) return;
    report.send();
    this.#isInDoubt = false;
    // Some servers say nothing to a report. They have received it when they answer what was sent after it.
    game.WebSocketManager.whenAnswered(() => {
      if (report === this.#waiting[0] && !this.#isInDoubt) this.#hear();
    });
    this.#tries = 1;
    frames.loop(PATIENCE, this, this.#sendAgain);
  }

  /** Without a connection it waits for the next one. */
  #sendAgain(): void {
    if (!game.WebSocketManager.isConnected) return;
    if (this.#tries++ < TRIES) this.#waiting[0]?.send();
    else this.leave(false);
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
      // With a number, or while the game goes on, it belongs to something else. At the end it may come before the answer.
      if (data.note || !this.#waiting[0]?.isLast) return;
      this.forget();
      this.end(data.reward_info ?? nothing);
    },
    S2C_ErrorResponse: () => {
      this.#isInDoubt = true;
    },
    refused: (isTold) => {
      const [report] = this.#waiting;
      if (!report || report.isAnswered) return;
      this.forget();
      this.leave(isTold);
    },
    S2C_EnterGameResponse: () => this.send(),
  };
}
