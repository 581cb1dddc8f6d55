import { game, service } from '../core/game.ts';
import { since } from '../core/since.ts';
import { clock, stage, type Touch } from '../engine/index.ts';
import type { Overlay } from './Overlay.ts';

/** The strokes that open the developer panel: 1 up, 2 right, 3 down, 4 left. */
const secretPattern = '2,4,1,4,3,1,2,3,4,1,4,3';
const LENGTH = secretPattern.split(',').length;

/** Movements within this many milliseconds after the last one are ignored. */
const MOVE_THROTTLE = 50;
/** A stroke is this long on one axis. */
const STROKE = 20;

/** Watches for the strokes that open the developer panel, which is loaded only then. */
export class EditorTool {
  #inputRecords: string[] = [];
  #lastDirection = '';
  #startPoint = { x: 0, y: 0 };
  #lastMoveTime = 0;
  #overlay?: Overlay;
  #isOpen = false;

  constructor() {
    stage.on('press', this.onSecretStart, this);
    stage.on('drag', this.onSecretMove, this);
    stage.on('release', this.onSecretEnd, this);
  }

  onSecretStart({ x, y }: Touch): void {
    if (this.#isOpen) return;
    this.#startPoint = { x, y };
    this.#lastDirection = '';
  }

  onSecretMove({ x, y }: Touch): void {
    if (this.#isOpen || since(this.#lastMoveTime) < MOVE_THROTTLE) return;
    this.#lastMoveTime = clock.now;
    const dx = x - this.#startPoint.x;
    const dy = y - this.#startPoint.y;
    if (Math.max(Math.abs(dx), Math.abs(dy)) < STROKE) return;
    const sideways = dx > 0 ? '2' : '4';
    const direction = Math.abs(dx) > Math.abs(dy) ? sideways : dy > 0 ? '3' : '1';
    if (direction === this.#lastDirection) return;
    this.#lastDirection = direction;
    this.#startPoint = { x, y };
    this.#inputRecords = [...this.#inputRecords, direction].slice(-LENGTH);
  }

  onSecretEnd(): void {
    if (!this.#isOpen && this.checkSecretPattern()) this.openLogPanel();
  }

  checkSecretPattern(): boolean {
    return this.#inputRecords.join(',') === secretPattern;
  }

  async openLogPanel(): Promise<void> {
    if (this.#isOpen) return;
    this.#isOpen = true;
    game.Main.editor = true;
    this.#inputRecords = [];
    console.log('编辑模式开启');
    try {
      const { Overlay } = await import('./Overlay.ts');
      this.#overlay = new Overlay(() => this.closeAll());
    } catch (error) {
      // Loading failed; the strokes can open it another time.
      this.#isOpen = false;
      game.Main.editor = false;
      console.error(error);
    }
  }

  closeAll(): void {
    game.Main.editor = false;
    this.#overlay?.close();
    this.#overlay = undefined;
    this.#isOpen = false;
    console.log('所有编辑器功能已关闭并清理');
  }
}

service('EditorTool', () => new EditorTool());
