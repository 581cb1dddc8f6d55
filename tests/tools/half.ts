/** Work for a process of its own, which 0 ends. */
export function half(number: number): number {
  if (!number) process.exit(1);
  if (number % 2) throw new Error(`${number} is odd`);
  return number / 2;
}
