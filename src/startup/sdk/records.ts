import type { HostError } from '#host/answer';

export type Fields = Record<string, unknown>;

export type Text = string | number;

export interface RoleRecord {
  role_id?: Text;
  role_name?: Text;
  role_level?: Text;
  server_id?: Text;
  server_name?: Text;
  server_zone_id?: Text;
  extra_data?: unknown;
}

export interface Order extends RoleRecord {
  /** The game's own order number. */
  cp_trade_sn?: Text;
  /** In fen. */
  total_charge?: Text;
  /** Game units for one yuan. */
  rate?: Text;
  product_amount?: Text;
  product_id?: Text;
  product_name?: Text;
  /** Where the back end tells the game server of the payment. */
  callback_url?: Text;
  /** 1 and 2 are the kinds of goods that ByteDance sells by price and by id. */
  pay_type?: number;
  /** In yuan. */
  money?: number;
  /** The player is being led out of the game to pay. */
  paysElsewhere?: () => void;
}

/** How the back end knows an order. */
export interface OrderInfo {
  order_sn: string;
  extra?: unknown;
}

/** How the back end wants a purchase to be paid on this device. */
export interface RoadAnswer {
  /** 1 web payment, 2 another client, 3 relay program, 4 code card, 5 QR code, others customer service. */
  ios_pay_ban_status?: number;
  /** WeChat, for another client: 1 link, 2 login, 3 replacement. ByteDance: 2 link, 3 QR code, 4 in-app service. */
  strategy?: number;
  button?: number;
  jump_url?: string;
  jump_secret?: string;
  jump_title?: string;
  jump_content?: string;
  jump_secret_title?: string;
  jump_content_title?: string;
  is_close?: number;
  pc_switch_type?: number;
  pc_bg?: string;
  mini_card_bg?: string;
  mini_pay_app_id?: string;
  currency_type?: string;
  is_vip?: boolean;
}

export interface SdkResult {
  /** 1 success, 0 failure, or the host's error number. */
  ret: number;
  data?: unknown;
  content?: unknown;
  msg?: string;
  /** The address that failed. */
  post_url?: string;
  wechat?: HostError;
}

export type Callback = (result: SdkResult) => void;

export interface Handlers {
  success?: Callback;
  fail?: Callback;
}

/** The record, or an empty one for whatever else a peer or an old store may have left there. */
export function fields(value: unknown): Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Fields) : {};
}

export function text(value: unknown): string {
  return value === undefined || value === null ? '' : String(value);
}

/** The whole number that the text begins with, or 0. */
export function whole(value: unknown): number {
  return Number.parseInt(text(value), 10) || 0;
}

export function parsed(json: unknown): unknown {
  try {
    return JSON.parse(text(json));
  } catch {
    return undefined;
  }
}
