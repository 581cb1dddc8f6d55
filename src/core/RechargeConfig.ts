/// <reference types="vite/types/importMeta.d.ts" />

/** The pay-station page; the order's token ends the address. Each deployment names its own in ".env". */
export const RechargeConfig: Readonly<Record<'XshellUrl' | 'XshellUrl_Review', string>> = {
  XshellUrl: import.meta.env?.VITE_PAY_PAGE ?? '',
  /** The sandbox, in store review. */
  XshellUrl_Review: import.meta.env?.VITE_PAY_PAGE_REVIEW ?? '',
};
