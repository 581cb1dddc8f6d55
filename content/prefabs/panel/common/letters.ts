import { type Common, color, label, layers, type TextId } from '../../kit/index.ts';

/** Large words with a golden rim, over what is celebrated. */
export const letters = (name: string, textId: TextId, fields: Common = {}) => {
  const look = { look: 'large', fontSize: 64, align: 'center', textId, height: 96 } as const;
  return layers({ name, height: 96, ...fields }, [
    label('Label_Bottom', { ...look, stroke: 20, strokeColor: color.outline }),
    label('Label_Bg', { ...look, stroke: 12, strokeColor: color.gold }),
    label('Label', { ...look, color: color.light, stroke: 4, strokeColor: color.outline }),
  ]);
};
