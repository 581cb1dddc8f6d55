/** Work for another process. 0 ends that process. */
export function half(number: number): number {
  if (!number) process.exit(1);
  if (number % 2) throw new Error(`${number} is odd`);
  return number / 2;
}
