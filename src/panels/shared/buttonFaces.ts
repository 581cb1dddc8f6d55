import { Picture } from '../../core/named.gen.ts';

/**
 * What the words on buttons stand on, for those that change their picture.
 * Labels with this `ground` are dark on light buttons and light on dark ones.
 */
export const buttonFaces = {
  [Picture.goldButton]: '#f5b83d',
  [Picture.jadeButton]: '#2c7c56',
  [Picture.creamButton]: '#ffe0a3',
  [Picture.brownButton]: '#a47d4e',
} as const;
