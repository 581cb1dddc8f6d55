import { month } from './month.ts';

month('ear');
