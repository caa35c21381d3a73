import type { Fields, RoadAnswer } from '#startup/sdk/records';

export interface MakerMember {
  game_user_id: string;
  open_id: string;
  access_token: string;
}

export interface MakerOrder {
  order_sn: string;
  /** The game's own order number. */
  cp_trade_sn: string;
  open_id: string;
  /** In fen. */
  total_charge: number;
  /** In the host's game units. */
  quantity: number;
  product_id: string;
  callback_url: string;
  paid: boolean;
}

interface MakerOptions {
  /** Tells the game server, once for each order, that it has been paid. */
  deliver?(order: MakerOrder): void;
}

/** The maker's back end in memory, as far as the game needs it. */
export interface Maker {
  members: Map<string, MakerMember>;
  /** By the platform's order number. */
  orders: Map<string, MakerOrder>;
  /** Game units that the host holds for each player until an order takes them. */
  balances: Map<string, number>;
  /** What has been reported, by path. */
  reports: { path: string; body: Fields }[];
  /** How purchases are to be paid; empty for the host's own payment. */
  road: RoadAnswer;
  /** Whether roles may be offered another client. */
  clientSwitch: { switch: number; level: number; task: number };
  forbiddenWords: string[];
  deliver(order: MakerOrder): void;
}

export function createMaker({ deliver = () => {} }: MakerOptions = {}): Maker {
  return {
    members: new Map(),
    orders: new Map(),
    balances: new Map(),
    reports: [],
    road: {},
    clientSwitch: { switch: 0, level: 30, task: 5 },
    forbiddenWords: ['敏感'],
    deliver,
  };
}

export interface MakerReply {
  ret: number;
  content?: unknown;
  msg: string;
}

export type MakerRoutes = Record<string, (maker: Maker, body: Fields) => MakerReply>;

export function agreed(content: unknown = {}): MakerReply {
  return { ret: 1, content, msg: 'ok' };
}

export function refusedWith(msg: string): MakerReply {
  return { ret: 0, content: {}, msg };
}
