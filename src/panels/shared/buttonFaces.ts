/**
 * What the words on buttons stand on, for those that change their picture: by the number of the picture in "ResourceUI".
 * Labels with this `ground` are dark on light buttons and light on dark ones.
 */
export const buttonFaces = { 10036: '#f5b83d', 10037: '#2c7c56', 10039: '#ffe0a3', 10040: '#a47d4e' } as const;
