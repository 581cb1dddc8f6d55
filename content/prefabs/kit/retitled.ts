import type { NodeSpec } from '../../../src/engine/index.ts';
import { label, type TextId } from './label.ts';

/** A full screen whose title never slides: it stands in labels of the names given, the last one in front. */
export const retitled = (screen: NodeSpec, names: readonly string[], title: Title): NodeSpec => ({
  ...screen,
  nodes: screen.nodes?.map((node) => (node.name === 'Title' ? { ...node, nodes: names.map(words(title)) } : node)),
});

type Title = { textId: TextId } | { fits: readonly TextId[] };

const words = (title: Title) => (name: string) =>
  label(name, {
    look: 'ribbon',
    align: 'center',
    height: 64,
    layout: { left: 48, right: 48, centerY: -4 },
    ...title,
  });
