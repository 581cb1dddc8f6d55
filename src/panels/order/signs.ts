import { Picture } from '../../core/named.gen.ts';
import { OrderState } from '../../rules/orders.ts';

/** Signs for orders for which friends were asked. */
export const helpSigns: { readonly [state in OrderState]?: number } = {
  [OrderState.Asked]: Picture.helpRequested,
  [OrderState.Helped]: Picture.helpGiven,
};
