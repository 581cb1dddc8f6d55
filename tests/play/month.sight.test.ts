import { month } from './month.ts';

month('sight');
