import { popup } from '../../kit/index.ts';
import { speedUpBox } from './speedUpBox.ts';

export default popup([speedUpBox({}, 'BackButton')]);
