/** Chromium hands pictures to the graphics card in another way than all other browsers. */
export const isChromium = /Chrome\//.test(navigator.userAgent);
