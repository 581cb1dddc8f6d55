import { device } from '../engine/index.ts';
import { JSToNativeType, JsToNativeBySync } from './bridge.ts';
import * as effects from './effects.ts';
import { game } from './game.ts';
import type { PanelControl } from './PanelControl.ts';
import * as rewards from './rewards.ts';
import { TouchType } from './TouchType.ts';
import * as timeTexts from './timeTexts.ts';

/** Interfaces whose how-to-play button has a place of its own. */
const introButtons: Readonly<Record<number, string>> = {
  1004: 'Order.QueryBtn',
  1005: 'Order.QueryBtn',
  2026: 'RoleInfo.QueryBtn_1',
  2027: 'Decoration.Skin.QueryBtn_3',
  2030: 'Career.QueryBtn_2',
  2032: 'Reward.QueryBtn_2',
  2033: 'Honor.QueryBtn',
  2034: 'TopUI.QueryBtn',
  2035: 'OrderPlace.QueryBtn',
};

export const Utilities = {
  ...timeTexts,
  ...effects,
  ...rewards,

  /** Refuses all input, or lets the recognisers work again. */
  lockOperation(lock: boolean): void {
    const byEar = game.AccessHandler.isAccessibility;
    const [access, touch] = lock
      ? [TouchType.Lock, TouchType.Lock]
      : byEar
        ? [TouchType.Accessibility, TouchType.Accessibility]
        : [TouchType.None, TouchType.Common];
    game.AccessHandler.setTouchType(access);
    game.TouchHandler.setTouchType(touch);
  },

  /** A game reads the touches itself, until `lockOperation(false)` gives them back to the recognisers. */
  muteGestures(): void {
    game.TouchHandler.setTouchType(TouchType.Mute);
    if (!game.AccessHandler.isAccessibility) return;
    game.AccessHandler.setTouchType(TouchType.Mute);
    game.AccessHandler.setBlockerEnabled(false);
  },

  /** The veil over everything while the client waits; by default it locks the input, too. */
  showLoading(show: boolean, lock = true): void {
    if (game.Main.loading) game.Main.loading.visible = show;
    if (lock) Utilities.lockOperation(show);
  },

  /** Shows the how-to-play button where there are pages. On the first visit it opens them, and returns true. */
  checkGameIntro(ctrl: PanelControl, interfaceId: number): boolean {
    const [first] = game.JsonTool.getExcelData('GameIntro').filter((row) => row.uiId === interfaceId);
    const button = ctrl.panel?.find(introButtons[interfaceId] ?? 'QueryBtn');
    if (button) button.visible = first !== undefined;
    if (!first?.isTips || game.RoleManager.getGameIntro().includes(first.tipsGroup)) return false;
    // After the help the player has read it, even if the server hasn't answered yet.
    const pages = game.PanelManager.getPanelCtrl('GamePlay');
    if (pages?.parent === ctrl && pages.openArgs?.[0] === interfaceId) return false;
    ctrl.openOver('GamePlay', [interfaceId, true]);
    return true;
  },

  /** A number below the bound that is always the same for the same text. */
  randomInt(text: string, bound: number): number {
    let hash = 0;
    for (let i = 0; i < text.length; i++) hash = (Math.imul(31, hash) + text.charCodeAt(i)) >>> 0;
    return bound > 0 ? hash % bound : 0;
  },

  isIOS(): boolean {
    const { name, userAgent } = device.system;
    return name === 'ios' || (/iPhone|iPad|iPod/i.test(userAgent) && !/SMART-TV|Tizen/i.test(userAgent));
  },

  /** Resolves to true once the text is on the clipboard. */
  async copyToClipboard(text: string): Promise<boolean> {
    const { name } = device.system;
    if (name === 'desktop') return device.clipboard.copy(text);
    if (name === 'android') JsToNativeBySync(JSToNativeType.JavaCopy, { str: text });
    else JsToNativeBySync(JSToNativeType.iOSCopy, { content: text });
    return device.shell !== undefined;
  },
};
