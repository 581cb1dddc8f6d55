import { arrange, button } from '../kit/index.ts';

/** A plain button for the developer panel. */
export default arrange(button('Button', { width: 210, fits: ['开启辅助功能'] }));
