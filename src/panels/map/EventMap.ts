import { game } from '../../core/game.ts';
import { Picture } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { Button, Image, Node, pool, Shape, stage } from '../../engine/index.ts';
import type { MapEvent } from '../../managers/games/BigEventManager.ts';
import { DragHandler } from '../../map/DragHandler.ts';
import { getCurEventList, type Status, statusOf } from './mapEvents.ts';

/** The picture of the land in pieces that overlap by a pixel. The first one is row 2001 of "ResourceMap". */
const TILES = { width: 1437, height: 3113, rows: 7, columns: 3, step: 499, first: 2001 } as const;

const MEADOW = '#b4cc84';

const SIGN = { width: 72, height: 81 } as const;

/** The signs on the map. */
const looks = {
  waiting: Picture.eventLater,
  open: Picture.eventOpen,
  underWay: Picture.eventOpen,
  done: Picture.eventDone,
} as const;

const SIGNS = 'BigEvent_EventBtn';
const TIMES = 'BigEvent_Time';

/** The names of an event's countdowns, without its number. */
const countdowns = { waiting: 'FreshTime_', underWay: 'DisTime_' };

function stopCountdowns(seqId: number): void {
  for (const name of Object.values(countdowns)) game.TimerManager.removeTask(name + seqId);
}

/** The land around the town, with a sign for each event. It lies behind the panel. */
export class EventMap {
  readonly #signs = new Map<number, Node>();
  readonly #box: Node;
  readonly #drag = new DragHandler();

  constructor(private readonly panel: RootOf<'BigEvent'>) {
    const view = panel.add(Object.assign(new Node(), { name: 'BigEventViewRoot', zOrder: -2 }));
    const root = view.add(Object.assign(new Node(), { name: 'Root', mouseThrough: false }));
    root.resize(TILES.width, TILES.height);
    // The plain colour hides the town, also until the pictures are loaded.
    const meadow = root.add(Object.assign(new Shape(), { name: 'Paper', mouseEnabled: false }));
    meadow.resize(TILES.width, TILES.height);
    meadow.draw({ rect: [0, 0, TILES.width, TILES.height], fill: MEADOW });
    root.add(drawLand());
    this.#box = root.add(Object.assign(new Node(), { name: 'EventBox' }));
    view.attach(this.#drag);
    this.#drag.init('BigEvent', view, root, {
      isAllowScale: false,
      _oneSwipeSpeed: 0.7,
      _twoSwipeSpeed: 0.3,
      covers: true,
    });
    this.#drag.setScale(1, { x: TILES.width / 2, y: TILES.height / 2 });
  }

  /** The land is larger than the screen. If no open event is visible, the map moves to one, or to one that will open. */
  lookAround(): void {
    const events = getCurEventList();
    const open = events.filter((event) => statusOf(event).state !== 'waiting');
    const signs = (open.length ? open : events).flatMap(({ seqId }) => this.#signs.get(seqId) ?? []);
    // What lies under the title, or above it, is easily missed.
    const title = this.panel.find('Title');
    const top = title.toStage(0, title.height).y;
    const isInSight = (sign: Node) => {
      const from = sign.toStage(0, 0);
      const to = sign.toStage(SIGN.width, SIGN.height);
      return from.x > 0 && to.x < stage.width && from.y > top && to.y < stage.height;
    };
    if (signs[0] && !signs.some(isInSight)) this.#drag.setScale(1, signs[0]);
  }

  /** Signs of events that continue stay where they are. */
  draw(): void {
    const events = getCurEventList();
    for (const seqId of this.#signs.keys()) if (!events.some((event) => event.seqId === seqId)) this.#remove(seqId);
    for (const event of events) this.#drawSign(event);
  }

  clear(): void {
    for (const seqId of this.#signs.keys()) this.#remove(seqId);
  }

  #drawSign(event: MapEvent): void {
    const sign = this.#signs.get(event.seqId) ?? pool.take(SIGNS, newSign);
    const [x = 0, y = 0] = game.JsonTool.getExcelData('EventPos', event.po)?.pos ?? [];
    this.#signs.set(event.seqId, Object.assign(sign, { name: `EventBtn_${event.seqId}`, x, y }));
    this.#box.add(sign);
    const status = statusOf(event);
    // Only work can be finished. Thrown dice wait for the player.
    const look = event.disT || status.state === 'waiting' ? status.state : 'open';
    fill(sign, { Image: uiPicture(looks[look]) });
    this.#countDown(event, sign, status);
  }

  /** Shows the time until the event opens, or until its work is finished. */
  #countDown(event: MapEvent, sign: Node, { state, left }: Status): void {
    stopCountdowns(event.seqId);
    forgetTime(sign);
    if (state !== 'waiting' && state !== 'underWay') return;
    const time = sign.add(pool.take(TIMES, newTime));
    const show = (ms: number) => fill(time, { 'Bg.Time': game.Utilities.formatCountdownTwoUnits(ms) });
    game.TimerManager.addCountdown(countdowns[state] + event.seqId, left, show, () => this.#drawSign(event));
  }

  #remove(seqId: number): void {
    const sign = this.#signs.get(seqId);
    this.#signs.delete(seqId);
    stopCountdowns(seqId);
    if (!sign) return;
    forgetTime(sign);
    sign.remove();
    pool.give(SIGNS, sign);
  }
}

function drawLand(): Node {
  const land = Object.assign(new Node(), { name: 'Bg' });
  for (let i = 0; i < TILES.rows * TILES.columns; i++) {
    const [row, column] = [Math.floor(i / TILES.columns), i % TILES.columns];
    const skin = game.JsonTool.getExcelData('ResourceMap', TILES.first + i)?.url ?? '';
    const tile = Object.assign(new Image(), { name: `tile_${row + 1}_${column + 1}`, skin, mouseEnabled: false });
    Object.assign(land.add(tile), { x: TILES.step * column, y: TILES.step * row });
  }
  return land;
}

function newSign(): Node {
  const sign = Object.assign(new Button(), { ...SIGN, anchorX: 0.5, anchorY: 1 });
  sign.add(Object.assign(new Image(), { name: 'Image', ...SIGN }));
  return sign;
}

function newTime(): Node {
  const time = game.ResourceManager.make(PrefabsConfig.Event_EventTime) as Node;
  return Object.assign(time, { name: 'Time', layout: { centerX: 0, top: -52 } });
}

function forgetTime(sign: Node): void {
  const time = sign.child('Time');
  time?.remove();
  if (time) pool.give(TIMES, time);
}
