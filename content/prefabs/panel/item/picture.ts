import { item, type Part } from '../../kit/index.ts';

/** An item whose count stands below it. */
export const picture = (press: string, size: number): Part => {
  const part = item('Item', { size, press });
  return { ...part, nodes: part.nodes?.filter(({ name }) => name !== 'Number') };
};
