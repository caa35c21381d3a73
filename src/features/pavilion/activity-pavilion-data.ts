import type { ShopInfo } from '#messages/records/shop';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { standing } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    pavilionData: ActivityPavilionData;
  }
}

const SIGNED = 1;

/** What the player has had for videos. It comes with the record of the shops. */
export class ActivityPavilionData {
  /** The page has not been looked at since the record came. */
  pavilionDayRed = true;
  pavilionSignRed = true;
  /** By goods; above 0 once claimed today. */
  #goods: Record<number, number> = {};
  /** Over all rounds. */
  #signs = 0;
  #signedToday = 0;

  constructor() {
    const read = () => this.setPavilionDayMsg({ shopInfo: playerData.shop.shopdata });
    read();
    overallEventTarget.on('ShopInfoUpdate', read, this);
  }

  setPavilionDayMsg(reply: { shopInfo?: ShopInfo } | undefined): void {
    if (!reply) return;
    const { viewSignToday = 0, viewSignDay = 0, viewDailys = {} } = reply.shopInfo ?? {};
    this.#signedToday = viewSignToday;
    this.#signs = viewSignDay;
    this.#goods = { ...viewDailys };
    this.pavilionDayRed = true;
    this.pavilionSignRed = true;
  }

  get #standing() {
    return standing(sysData.sysPavilion.getSignDic(), this.#signs, this.#signedToday === SIGNED);
  }

  /** Days of the round that are signed. */
  getSignDay(): number {
    return this.#standing.day;
  }

  getSignRound(): number {
    return this.#standing.round;
  }

  setSignDay(): void {
    this.#signs++;
  }

  getCurDaySignState(): number {
    return this.#signedToday;
  }

  setCurDaySignState(state: number): void {
    this.#signedToday = state;
  }

  getDayGiftState(id: number): number {
    return this.#goods[id] ?? 0;
  }

  setDayGiftState(id: number): void {
    this.#goods[id] = 1;
  }

  getSignRed(): boolean {
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(Functions.PAVILION);
    return isOpen && this.#signedToday !== SIGNED && this.pavilionSignRed;
  }

  /** The goods of the day have dots on their page alone. */
  getDayRed(): boolean {
    return false;
  }

  getRed(): boolean {
    return this.getDayRed() || this.getSignRed();
  }
}
