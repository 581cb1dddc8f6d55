/** The rules of the notices. An argument names one thing; without it, any thing of the kind counts. */

export { checkFunctionOpen } from '../role/reach.ts';
export * from './activityNotices.ts';
export * from './buildingNotices.ts';
export * from './cardNotices.ts';
export * from './careerNotices.ts';
export * from './itemNotices.ts';
export * from './orderNotices.ts';
export * from './roleNotices.ts';
export * from './shopNotices.ts';
export * from './socialNotices.ts';
export * from './taskNotices.ts';
