import { readFileSync } from 'node:fs';

const pixi = 'pixi\\.js/lib/';
const renderers = `${pixi}rendering/renderers/`;
const canvas = `${pixi}(filters|scene)/([\\w-]+/)*Canvas(Filter|NineSlice|Graphics)\\w+`;
const graphics = `${pixi}scene/graphics/shared/`;
const spine = '@esotericsoftware/spine-core/dist/';

/** Modules of libraries that the client never uses. */
const patterns = [
  // The stage has its own touches and loader, and its own way to serve screen readers.
  `${pixi}environment-\\w+/\\w+Ext`,
  `${pixi}spritesheet/spritesheetAsset`,
  // The game is drawn by WebGL only.
  canvas,
  `${renderers}(canvas/utils/canvasUtils|gpu/shader/GpuProgram|gl/GlUboSystem)`,
  `${pixi}[\\w/-]+\\.wgsl`,
  `${pixi}unsafe-eval/ubo/\\w+`,
  `${renderers}(shared/shader/UboSystem|gpu/GpuUboSystem)`,
  // They make code at run time, which the page's policy forbids. "unsafe-eval" brings others.
  `${renderers}gl/shader/(GenerateShaderSyncCode|utils/generateUniformsSync)`,
  // The game has no films, vector files or gradients, and draws no curves but circles and parts of them.
  `${renderers}(shared/texture/sources/VideoSource|gl/texture/uploaders/glUpload(Compressed|Video)\\w+)`,
  `${graphics}(svg/(SVGParser|parseSVGPath)|fill/Fill(Gradient|Pattern)|path/roundShape)`,
  `${graphics}buildCommands/build(ArcTo(Svg)?|Adaptive\\w+)`,
  `${pixi}maths/shapes/Ellipse`,
  // It has no particles, measures and draws its texts itself, and nothing reads the drawn picture.
  `${pixi}(scene/particle-container/shared/ParticleBuffer|unsafe-eval/particle/\\w+)`,
  `${pixi}scene/text/(canvas/(CanvasText(Generator|Metrics)|utils/fontStringFromTextStyle)|utils/getPo2TextureFromSource)`,
  `${renderers}shared/extract/(Extract|GenerateTexture)System`,
  // The stage has no meshes and no drawing functions of its own.
  `${pixi}scene/(mesh/gl/GlMeshAdaptor|container/CustomRenderPipe)`,
  // The renderer doesn't greet developers on the console.
  `${renderers}shared/startup/HelloSystem`,
  // Code for programs of older versions.
  `${renderers}shared/texture/(Renderable|Texture)GCSystem`,
  // Figures are binary files with the parts that skel.ts writes: bones with pictures.
  '@esotericsoftware/spine-pixi-v8/dist/darktint/\\w+',
  `${spine}(Skeleton(Json|Clipping|Bounds)|Triangulator|(Ik|Path|Physics|Transform)Constraint|(Ik|Physics|Transform)ConstraintData)`,
  `${spine}attachments/(BoundingBox|Clipping|Mesh|Path|Point)Attachment`,
  // The stage draws figures itself.
  '@esotericsoftware/spine-pixi-v8/dist/(assets/\\w+Loader|Spine(Pipe|DebugRenderer)?)',
];

const matching = (...patterns: readonly string[]) => new RegExp(`/node_modules/(${patterns.join('|')})\\.m?js$`);
const unused = matching(...patterns);

/** Patterns without a file, for example after an update. Without this check the client would grow unnoticed. */
export const idlePatterns = (files: readonly string[]): string[] =>
  patterns.filter((pattern) => !files.some((file) => matching(pattern).test(file)));

/** The movements of figures. The library has thirty more. */
const timelines = /^(Curve[12]?|Rotate|Translate|Scale|Attachment)$/;

/** Whether the client leaves out a class of the Spine runtime. */
export const isLeftOut = (name: string): boolean =>
  name.endsWith('Timeline')
    ? !timelines.test(name.slice(0, -'Timeline'.length))
    : ['', 'attachments/'].some((folder) => unused.test(`/node_modules/${spine}${folder}${name}.js`));

/** The text of an emptied module: its names, which only say that they are empty. That of the movements keeps a few. */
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
  const empty = names.map((name) => {
    const told = `throw Error('${name} is left out, see tools/build/unused.ts');`;
    return code.includes(`function ${name}(`)
      ? `function ${name}() { ${told} }`
      : `class ${name} { constructor() { ${told} } static extension = { type: [] }; static from() {} }`;
  });
  return `${empty.join('\n')}\nexport { ${[...list, ...alone].join(', ')} };`;
}
