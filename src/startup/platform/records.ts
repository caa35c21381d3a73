/*
 * Builds the flat records for role reports, payments and surveys out of the player's role, the
 * current area and what the caller adds. Nothing is sent or stored here. The record types are
 * taken from what the builders return, so a changed field here also changes what the adapters
 * accept.
 */
import type { CurrentArea, Role } from './ports';

/** An order of the game server, as the purchase flow hands it over. */
export interface GameOrder {
  cp_trade_sn: string;
  product_id: string;
  product_name: string;
  /** In yuan. */
  total_charge: string;
  /** Where the platform tells the game server of the payment. */
  callback_url: string;
  extra_data?: unknown;
}

export type RoleData = ReturnType<typeof roleData>;
export type PaymentRecord = ReturnType<typeof paymentRecord>;
export type SurveyRecord = ReturnType<typeof surveyRecord>;

export interface SurveyRequest {
  wx_nickname?: string;
  amount?: unknown;
  survey_id?: unknown;
  extra_data?: unknown;
}

/**
 * Fills fields for which there is no value; it is text, like the values around it.
 */
const UNKNOWN = '-1';

/** Action 2 reports a new role, 3 a changed one. */
export function roleData(action: number, role: Role, area: CurrentArea, extra_data: unknown) {
  // Milliseconds of the device's clock. Action 2 puts them into the creation time and 3 into the
  // update time; the other field, or both for another action, stays '-1'.
  const now = String(Date.now());
  return {
    action,
    server_id: String(area.serverId),
    server_name: area.name,
    role_id: String(role.playerId),
    role_name: role.name,
    role_level: String(role.level),
    vip_level: '0',
    balance: UNKNOWN,
    role_create_time: action === 2 ? now : UNKNOWN,
    role_update_time: action === 3 ? now : UNKNOWN,
    role_online_time: '1',
    role_type: UNKNOWN,
    role_gender: UNKNOWN,
    role_power: '1',
    camp_id: UNKNOWN,
    camp_name: UNKNOWN,
    association_id: UNKNOWN,
    association_name: UNKNOWN,
    association_rank: UNKNOWN,
    association_position: UNKNOWN,
    server_zone_id: UNKNOWN,
    server_zone_name: UNKNOWN,
    extra_data,
  };
}

/**
 * Unlike in the other two records, `role_level` stays a number. A charge of '6' becomes '600'.
 */
export function paymentRecord(role: Role, area: CurrentArea, order: GameOrder) {
  return {
    role_id: String(role.playerId),
    role_name: role.name,
    role_level: role.level,
    server_id: String(area.serverId),
    server_name: area.name,
    server_zone_id: UNKNOWN,
    vip_level: UNKNOWN,
    cp_trade_sn: order.cp_trade_sn,
    product_name: order.product_name,
    product_id: order.product_id,
    product_amount: '1',
    // In fen; prices are whole yuan.
    total_charge: String(100 * Number.parseInt(order.total_charge, 10)),
    callback_url: order.callback_url,
    extra_data: order.extra_data,
    rate: '10',
  };
}

/**
 * `createDt` is in seconds and `Date` wants milliseconds, hence the 1000. The resulting text
 * follows the device's locale and time zone.
 */
export function surveyRecord(role: Role, area: CurrentArea, request: SurveyRequest) {
  const { wx_nickname, amount, survey_id, extra_data } = request;
  return {
    role_id: String(role.playerId),
    role_name: role.name,
    role_level: String(role.level),
    role_create_time: new Date(1000 * role.createDt).toLocaleString(),
    server_id: String(area.serverId),
    server_name: area.name,
    wx_nickname,
    amount,
    survey_id,
    extra_data,
  };
}
