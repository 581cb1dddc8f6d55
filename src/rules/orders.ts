import type { Tables } from '../core/tables.gen.ts';
import { type DataTables, skillEffect } from './cards.ts';

/** States of an order, at the board or on a ship. */
export enum OrderState {
  Open = 0,
  /** Friends were asked for the goods. */
  Asked = 1,
  /** A friend has brought the goods. */
  Helped = 2,
  /** The player has packed them; only on ships. */
  Packed = 3,
}

/** The first ship in "OrderMainBodyCfg" follows this row. */
export const BEFORE_SHIPS = 10;

export const isLoaded = (state: number): boolean => state === OrderState.Helped || state === OrderState.Packed;

/** The places at the order board. */
export const SLOTS = 8;

/** Orders that can be delivered in a day, and those that a delivery note adds. */
export const DELIVERIES = 50;
export const DELIVERY_NOTE = 107008;
export const NOTE_DELIVERIES = 10;

/** How often a player can ask friends for goods in a day, and how often they can give some. Privileges add to both. */
export const requestsADay = (privilege: number): number => 3 + privilege;
export const helpsADay = (privilege: number): number => 10 + privilege;

/** The trade of cards that exchange orders and bounty tasks for new ones. */
export const BOOKKEEPER = 1004;

/** The effect of skills that adds to these exchanges. */
const REFRESHES = 9;

/** Orders and bounty tasks that a card can exchange in a day. */
export const refreshesADay = (tables: DataTables, card: number, level: number, star: number): number =>
  (tables.find('Card', card)?.refreshCount ?? 0) + skillEffect(tables, card, level, star, REFRESHES);

/** The role level that opens a place at the board, counted from 1; 0 when no level does. */
export const slotLevel = (levels: readonly Tables['RoleLevelCfg'][], slot: number): number =>
  levels.find(({ ordersCount }) => ordersCount === slot)?.level ?? 0;
