/**
 * What screens are built of. A panel's file says what stands on the screen, in a column or side by side;
 * sizes and places follow from that:
 *
 *   export default panel({ title: Show.friendsTitle, help: true }, [
 *     row({ gap: space.m }, [
 *       tabs('List_1', [Show.newFriends, Show.myFriends]),
 *       column('Main', [
 *         list('List_2', {}, row({ ground: 'cell', height: 120 }, [item('Head'), label('Name', { fits: samples.player })])),
 *         button('SendAllBtn', { color: 'jade', fits: [Show.sendAll] }),
 *       ]),
 *     ]),
 *   ]);
 *
 * The names are those by which the screen's code finds its nodes: here "Main.List_2", and "Name" in each cell.
 * `npm run panel -- Friend --draw --lang en` draws the result.
 */
export { Show, ShowEarly } from '../../../src/core/named.gen.ts';
export * from './boxes.ts';
export * from './buttons.ts';
export * from './dialog.ts';
export * from './item.ts';
export { type LabelOptions, label, paragraph, scrolling, type TextId } from './label.ts';
export { arrange, type Part } from './layout.ts';
export * from './list.ts';
export * from './motion.ts';
export * from './nothing.ts';
export * from './panel.ts';
export * from './samples.ts';
export * from './theme.ts';
export * from './town.ts';
export * from './values.ts';
