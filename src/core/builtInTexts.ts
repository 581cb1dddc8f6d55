/** Shown and spoken when the text tables themselves can't be read, before any language is known. */
export const TABLES_FAILED =
  '游戏数据加载失败，请点击屏幕重试。\nGame data could not be loaded. Tap the screen to try again.';
