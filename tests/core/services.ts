import { vi } from 'vitest';
import scene from '../../content/prefabs/Scene.ts';
import { AccessHandler } from '../../src/core/AccessHandler.ts';
import { type Game, game, newGame, service } from '../../src/core/game.ts';
import type { PlatformInfo } from '../../src/core/needs.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import type { Tables } from '../../src/core/tables.gen.ts';
import { device, loader, make, stage } from '../../src/engine/index.ts';
import { disk } from '../../tools/headless.ts';
import { TestDevices } from '../harness/devices.ts';
import { newStage } from '../harness/stage.ts';
import '../../src/core/services.ts';

type Rows = { [K in keyof Tables]?: Partial<Tables[K]>[] };

/** The frame's services on a machine of the test's own, with the scene but no panels. */
export class Services {
  readonly time = newStage();
  readonly devices = new TestDevices();
  readonly platform: Partial<PlatformInfo> = { sdkId: 1, language: 'en' };
  /** Files that exist for this test, besides the real ones. */
  readonly files: Record<string, Uint8Array | undefined> = {};

  /** Starts them for a player who plays by ear or by sight, with these rows in place of the real tables. */
  static async start(tables: Rows = {}, mode = TouchType.Accessibility): Promise<Services> {
    const services = new Services();
    for (const [name, rows] of Object.entries(tables)) services.file(tableFile(name), rows);
    await loader.load(Object.keys(tables).map(tableFile), 'json');
    game.TouchHandler.operationMode = mode;
    game.LanguageManager.switchLanguage('en');
    return services;
  }

  private constructor() {
    vi.restoreAllMocks();
    newGame();
    loader.reset();
    const { read } = disk;
    vi.spyOn(disk, 'read').mockImplementation(async (url) => (url in this.files ? this.files[url] : read(url)));
    const { nodes } = stage.root.add(make(scene));
    const part = (name: string) => nodes.find((node) => node.name === name);
    Object.assign(game.Main, { canvas: part('Canvas'), loading: part('Loading') });
    service('AccessHandler', () => new AccessHandler(part('TouchBlocker')));
    standIn('LoginManager', { getPlatformInfo: () => this.platform, isInChina: true, getLoad: () => true });
  }

  /** Puts rows in place of a table's file. */
  file(url: string, rows: readonly object[]): void {
    const byId = Object.fromEntries(rows.map((row) => [(row as { id: number }).id, row]));
    this.files[url] = new TextEncoder().encode(JSON.stringify(byId));
  }

  /** Puts the client into a phone shell that answers its messages like this. */
  enterShell(name: 'android' | 'ios', call: (message: string, json: string) => string | null): void {
    Object.assign(device, { shell: { call }, system: { name, userAgent: '' } });
  }

  /** The texts spoken since the last call. */
  heard(): string[] {
    return this.devices.spoken.splice(0).map(({ text }) => text);
  }
}

export const tableFile = (name: string): string => `resources/excel/${name}.json`;

/** The shell reports by global functions whose names it fixes. */
export const shellCalls = (name: string, argument?: unknown): void =>
  (globalThis as unknown as Record<string, (argument: unknown) => void>)[name]?.(argument);

/** Replaces a service of a higher layer by the few operations that a test needs, until the next start. */
export function standIn(name: keyof Game, operations: object): void {
  if (name in game) vi.spyOn(game, name, 'get').mockReturnValue(operations as never);
  else service(name, () => operations as never);
}
