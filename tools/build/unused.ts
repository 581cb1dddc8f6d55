import { readFileSync } from 'node:fs';

const pixi = 'pixi\\.js/lib/';
const renderers = `${pixi}rendering/renderers/`;
const canvas = `${pixi}(filters|scene)/([\\w-]+/)*Canvas(Filter|NineSlice|Graphics)\\w+`;
const graphics = `${pixi}scene/graphics/shared/`;
const spine = '@esotericsoftware/spine-core/dist/';

/** Modules of libraries that the client never runs. */
const patterns = [
  // The stage has its own touches and loader, and what a screen reader meets.
  `${pixi}environment-\\w+/\\w+Ext`,
  `${pixi}assets/Assets`,
  `${pixi}spritesheet/spritesheetAsset`,
  // It draws by WebGL alone.
  canvas,
  `${renderers}(canvas/utils/canvasUtils|gpu/shader/GpuProgram|gl/GlUboSystem)`,
  `${pixi}[\\w/-]+\\.wgsl`,
  // And neither films, vector files, gradients nor texts with markup of another kind.
  `${renderers}(shared/texture/sources/VideoSource|gl/texture/uploaders/glUpload(Compressed|Video)\\w+)`,
  `${graphics}(svg/(SVGParser|parseSVGPath)|fill/Fill(Gradient|Pattern)|buildCommands/buildArcToSvg|path/roundShape)`,
  `${pixi}scene/text/canvas/utils/measureTaggedText`,
  // Code for programs written for older versions.
  `${renderers}shared/texture/(Renderable|Texture)GCSystem`,
  // Figures come as bytes, and have what skel.ts writes: bones with pictures.
  '@esotericsoftware/spine-canvas/dist/SkeletonRenderer',
  `${spine}(SkeletonJson|SkeletonClipping|Triangulator|(Ik|Path|Physics|Transform)Constraint)`,
  `${spine}attachments/(BoundingBox|Clipping|Mesh|Path|Point)Attachment`,
  '@esotericsoftware/spine-pixi-v8/dist/assets/\\w+Loader',
];

const unused = new RegExp(`/node_modules/(${patterns.join('|')})\\.m?js$`);

/** Patterns that meet none of these files any more, as may be after an update: the client would grow unseen. */
export const idlePatterns = (files: readonly string[]): string[] =>
  patterns.filter((pattern) => !files.some((file) => new RegExp(`/node_modules/${pattern}\\.m?js$`).test(file)));

/** How figures move; the library knows thirty ways more. */
const timelines = /^(Curve[12]?|Rotate|Translate|Scale|Attachment)$/;

/** Whether figures have to do without a class of the Spine runtime. */
export const isLeftOut = (name: string): boolean =>
  name.endsWith('Timeline')
    ? !timelines.test(name.slice(0, -'Timeline'.length))
    : ['', 'attachments/'].some((folder) => unused.test(`/node_modules/${spine}${folder}${name}.js`));

/** The text of an emptied module: its names, with nothing behind them. Some modules only lose some of their classes. */
export function emptied(file: string): string | undefined {
  const path = file.replaceAll('\\', '/');
  const animation = path.endsWith(`${spine}Animation.js`);
  if (!animation && !unused.test(path)) return undefined;
  const code = readFileSync(file, 'utf8');
  if (animation)
    return code.replace(/^export class (\w+)Timeline extends .*?^}/gms, (whole, name) =>
      timelines.test(name) ? whole : `export class ${name}Timeline {}`,
    );
  const list = /^export \{ (.+) \};$/m.exec(code)?.[1]?.split(', ') ?? [];
  const alone = [...code.matchAll(/^export class (\w+)/gm)].map(([, name]) => name);
  const names = [...list.map((name) => name.split(' ')[0]), ...alone];
  // Whether a figure is cut is asked for each of its parts.
  const methods = alone.length ? (code.match(/^ {4}(?!constructor)\w+(?=\()/gm) ?? []) : [];
  const members = ['static extension = { type: [] };', 'static from() {}', ...methods.map((name) => `${name}() {}`)];
  const empty = names.map((name) => `class ${name} { ${members.join(' ')} }`);
  return `${empty.join('\n')}\nexport { ${[...list, ...alone].join(', ')} };`;
}
