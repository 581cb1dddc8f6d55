import { PanelMethod } from '../../core/PanelMethod.ts';
import type { Label, Node } from '../../engine/index.ts';
import { fill } from '../fill.ts';
import { entry, spoken, text } from '../words.ts';
export class DialogMethod extends PanelMethod {}
