/** Takes away the errors of floating point: 0.29 × 100 comes out a little below 29, 0.07 × 100 a little above 7. */
export const exact = (number: number): number => Number(number.toFixed(6));

/** The percents of a fraction, cut to this many decimals. */
export function percents(fraction: number, decimals = 0): number {
  const unit = 10 ** decimals;
  return Math.floor(exact(100 * fraction * unit)) / unit;
}
