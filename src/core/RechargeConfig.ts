/** The pay-station page; the order's token ends the address. */
export const RechargeConfig = {
  XshellUrl: 'https://secure.xsolla.com/paystation4/?token=',
  /** The sandbox, in store review. */
  XshellUrl_Review: 'https://sandbox-secure.xsolla.com/paystation4/?token=',
};
