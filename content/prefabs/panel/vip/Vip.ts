import { layers, list, panel, space } from '../../kit/index.ts';
import { step } from './steps.ts';

/** What each VIP level brings. */
export default panel({ titles: [10431], help: true }, [layers({}, [list('List_2', { gap: space.m }, step(['99']))])]);
