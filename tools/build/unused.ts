import { readFileSync } from 'node:fs';

const pixi = 'pixi\\.js/lib/';
const canvas = `${pixi}(filters|scene)/([\\w-]+/)*Canvas(Filter|NineSlice|Graphics)\\w+`;

/** Modules of libraries that the client never runs. */
const unused = new RegExp(
  `/node_modules/(${[
    // The stage has its own touches and loader, and what a screen reader meets.
    `${pixi}environment-\\w+/\\w+Ext`,
    `${pixi}assets/Assets`,
    `${pixi}spritesheet/spritesheetAsset`,
    // It draws by WebGL alone.
    canvas,
    `${pixi}rendering/renderers/(canvas/utils/canvasUtils|gpu/shader/GpuProgram)`,
    `${pixi}[\\w/-]+\\.wgsl`,
    // And neither films, vector files, gradients nor texts with markup of another kind.
    `${pixi}rendering/renderers/shared/texture/sources/VideoSource`,
    `${pixi}scene/graphics/shared/(svg/(SVGParser|parseSVGPath)|fill/Fill(Gradient|Pattern))`,
    `${pixi}scene/text/canvas/utils/measureTaggedText`,
    // Figures come as bytes.
    '@esotericsoftware/spine-canvas/dist/SkeletonRenderer',
    '@esotericsoftware/spine-core/dist/SkeletonJson',
    '@esotericsoftware/spine-pixi-v8/dist/assets/\\w+Loader',
  ].join('|')})\\.m?js$`,
);

/** What stands in for such a module: its names, with nothing behind them. */
export function emptied(file: string): string | undefined {
  if (!unused.test(file.replaceAll('\\', '/'))) return undefined;
  const code = readFileSync(file, 'utf8');
  const list = /^export \{ (.+) \};$/m.exec(code)?.[1]?.split(', ') ?? [];
  const alone = [...code.matchAll(/^export class (\w+)/gm)].map(([, name]) => name);
  const names = [...list.map((name) => name.split(' ')[0]), ...alone];
  const empty = names.map((name) => `class ${name} { static extension = { type: [] }; static from() {} }`);
  return `${empty.join('\n')}\nexport { ${[...list, ...alone].join(', ')} };`;
}
