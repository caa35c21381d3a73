import type { ReplyOf } from '#messages/routes';

/** How an offer is priced. */
export interface RechargeRow {
  /** Whole yuan, and as many vouchers. */
  price: number;
  /** 1 when vouchers may pay. */
  voucher: number;
}

/** What purchases ask of the floors above; `plug-platform.ts` hands it in before the start-up. */
export interface Ports {
  findRecharge(rechargeId: number): RechargeRow | undefined;
  /** How many the player holds, of all kinds. */
  vouchers(): number;
  /** Asks the player whether to pay so many vouchers. */
  confirmVouchers(price: number, confirmed: () => void): void;
  /** Stores what has been bought and shows it. */
  takeGoods(goods: ReplyOf<'connector.shopHandler.rechargeGet'>): void;
  emit(event: 'RechargeSuccess' | 'UsingCouponSuccess'): void;
}

export let ports: Ports;

export function usePorts(next: Ports): void {
  ports = next;
}
