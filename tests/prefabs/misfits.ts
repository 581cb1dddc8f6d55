import { columns } from '../../src/core/languages.ts';
import { Label, List, make, type Node, type NodeSpec } from '../../src/engine/index.ts';
import { parse } from '../../src/engine/markup.ts';
import { sizeOf, typeset, widthOf } from '../../src/engine/typeset.ts';
import type { Texts } from '../../tools/build/prefabs/texts.ts';

interface Size {
  width: number;
  height: number;
}

/** The least size to which a text may shrink before it is hard to read. */
const LEAST = 0.8;

/** The error in the widths of characters, in pixels. */
const ROUNDING = 0.5;

/**
 * Measures all possible texts of a prefab in every language. Returns those that are larger than their box, and labels
 * without a sample of their text.
 */
export function misfits(prefab: NodeSpec, texts: Texts): string[] {
  const languages = texts.languages.map((code) => columns[code] ?? '');
  return labelsOf(make(prefab)).flatMap(({ path, label }) => {
    const { textId, text, fits: listed = [] } = label;
    const samples = [textId || text, ...listed].filter(Boolean);
    if (!samples.length) return `${path}: neither textId nor fits says what will stand here`;
    const given = boxOf(label);
    const wrong = new Map<string, string[]>();
    for (const language of languages)
      for (const text of samples.flatMap((sample) => texts.words(sample, language)))
        if (!fits(label, text, given)) wrong.set(text, [...(wrong.get(text) ?? []), language]);
    return Array.from(wrong, ([text, where]) => {
      const size = written(needed(label, text, given));
      return `${path}, ${where.join(' ')}: ${JSON.stringify(text)} needs ${size}, has ${written(given)}`;
    });
  });
}

/** All labels below a node, also those in the cells of lists. */
function labelsOf(node: Node, above = ''): { path: string; label: Label }[] {
  const path = above + node.name;
  if (node instanceof Label) return [{ path, label: node }];
  const inside = node instanceof List ? (node.cell ? [make(node.cell)] : []) : node.nodes;
  return inside.flatMap((child) => labelsOf(child, path && `${path}.`));
}

/** The room for a text: its label's box, or the parent's room if the label is as wide as its text. */
function boxOf(label: Label): Size {
  const { width, height } = label.follows;
  const around = label.parentNode;
  const open = !around || around.clip || around.follows.width;
  const free = Number.POSITIVE_INFINITY;
  return { width: width ? (open ? free : around.width) : label.width, height: height ? free : label.height };
}

function fits(label: Label, text: string, given: Size): boolean {
  const { width, height } = needed(label, text, given, label.overflow === 'shrink' ? LEAST : 1);
  return width <= given.width + ROUNDING && height <= given.height + ROUNDING;
}

/** The size of a text in a label. Words are never broken. */
function needed({ fontSize: size, bold, wrap, leading }: Label, text: string, given: Size, scale = 1): Size {
  const runs = parse(text);
  const { width, height } = sizeOf(typeset(runs, { size, bold, scale, ...(wrap && { room: given.width }) }), leading);
  const words = runs.flatMap((run) => ('text' in run ? run.text.split(/[^!-\u024f]+/) : []));
  return { width: Math.max(width, ...words.map((word) => widthOf(word, size * scale, bold))), height };
}

const written = ({ width, height }: Size) => [width, height].map((side) => Math.ceil(side)).join(' × ');
