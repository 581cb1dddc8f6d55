import type { NodeSpec } from '../../../src/engine/index.ts';
import { layers } from './boxes.ts';
import { type DialogOptions, dialog } from './dialog.ts';
import { arrange, type Part } from './layout.ts';
import { dim } from './panel.ts';
import { screen } from './theme.ts';

const { width, height } = screen;

/** A dialog of a full screen, hidden until it is asked for. It darkens the screen behind it. */
export const overlay = (name: string, options: DialogOptions, parts: readonly Part[]): Part =>
  layers({ name, width, height, visible: false }, [dim(), dialog(options, parts)]);

/** A full screen with what it shows over itself. */
export const withOverlays = (page: NodeSpec, overlays: readonly Part[]): NodeSpec => ({
  ...page,
  nodes: [...(page.nodes ?? []), ...(arrange(layers({ width, height }, overlays)).nodes ?? [])],
});
