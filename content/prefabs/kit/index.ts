/** What screens are built of. A panel's file describes its screen with these parts; sizes and places follow. */

export * from './boxes.ts';
export * from './buttons.ts';
export * from './dialog.ts';
export * from './item.ts';
export { type LabelOptions, label, paragraph, scrolling, type TextId } from './label.ts';
export { arrange, type Part } from './layout.ts';
export * from './list.ts';
export * from './motion.ts';
export * from './panel.ts';
export * from './samples.ts';
export * from './theme.ts';
export * from './values.ts';
