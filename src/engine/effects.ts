import { AlphaFilter, Color, defaultFilterVert, Filter, GlProgram, MaskFilter, Sprite, Texture } from 'pixi.js';

export interface Glow {
  color: string;
  /** The width of the light. */
  size: number;
}

/** The same sharpness as without a filter. */
const sharp = { resolution: 'inherit', antialias: 'inherit' } as const;

const programOf = (fragment: string, name: string): GlProgram =>
  GlProgram.from({ vertex: defaultFilterVert, fragment, name });

let colorless: Filter | undefined;
let apart: AlphaFilter | undefined;

const graying = `
in vec2 vTextureCoord;
out vec4 finalColor;
uniform sampler2D uTexture;

void main() {
  vec4 own = texture(uTexture, vTextureCoord);
  float light = dot(own, vec4(0.195, 0.384, 0.071, 0.25));
  finalColor = vec4(light * vec3(1.08, 1.05, 0.98), own.a);
}`;

/**
 * Takes the colour out of a picture, and some of its light, so that nearly white pictures look different too. What remains
 * is a warm grey, which suits the cards of the game.
 */
export function grayFilter(): Filter {
  colorless ??= new Filter({ ...sharp, glProgram: programOf(graying, 'gray'), resources: {} });
  return colorless;
}

/** These filters are made in advance, because the first of each takes long. */
export const commonFilters = (): Filter[] => [grayFilter(), new MaskFilter({ sprite: new Sprite(Texture.WHITE) })];

/** Draws a node as a picture of its own, so that a hole in it shows what lies below. */
export function apartFilter(): Filter {
  apart ??= new AlphaFilter({ alpha: 1, ...sharp });
  return apart;
}

const glowing = `
in vec2 vTextureCoord;
out vec4 finalColor;
uniform sampler2D uTexture;
uniform highp vec4 uInputSize;
uniform highp vec4 uInputClamp;
uniform vec3 uColor;
uniform float uReach;

void main() {
  vec4 own = texture(uTexture, vTextureCoord);
  float light = 0.0;
  for (int i = 0; i < 48; i++) {
    float angle = float(i) * 2.4;
    vec2 step = vec2(cos(angle), sin(angle)) * uReach * sqrt(float(i + 1) / 48.0) * uInputSize.zw;
    light += texture(uTexture, clamp(vTextureCoord + step, uInputClamp.xy, uInputClamp.zw)).a;
  }
  float glow = min(1.0, light / 24.0) * (1.0 - own.a);
  finalColor = own + vec4(uColor * glow, glow);
}`;

/** Puts light around a picture. */
export function glowFilter(glow: Glow): Filter {
  const [red, green, blue] = new Color(glow.color).toRgbArray();
  return new Filter({
    ...sharp,
    glProgram: programOf(glowing, 'glow'),
    resources: {
      glow: {
        uColor: { value: new Float32Array([red ?? 1, green ?? 1, blue ?? 1]), type: 'vec3<f32>' },
        uReach: { value: glow.size, type: 'f32' },
      },
    },
    padding: glow.size,
  });
}
