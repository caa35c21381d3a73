import type { Configuration } from './configuration';

/** What a confirm window shows. */
export interface WindowTipsRow {
  refId: number;
  title: string;
  /** The values of the caller stand for "#{1}", "#{2}" and so on. */
  text: string;
  btnTxt1: string;
  btnTxt2: string;
  /** 1 for a window that can be cancelled. */
  closeBtn: number;
  /** Begins with 1 where the player may ask not to be reminded again. */
  todayTip?: number[];
  /** Item whose icon stands before the first value. */
  showRes?: number;
  /** Of an advice. */
  icon?: string;
  /** Function that the confirm button leads to. */
  jump?: number;
}

declare module './configuration' {
  interface Configuration {
    windowsTipsRef: WindowTipsRow[];
  }
}

declare module '../sys-data' {
  interface SysData {
    sysWindowTips: SysWindowTips;
  }
}

export class SysWindowTips {
  #rows: ReadonlyMap<number, WindowTipsRow>;

  constructor({ windowsTipsRef }: Configuration) {
    this.#rows = new Map(windowsTipsRef.map(row => [row.refId, row]));
  }

  getWindTipsCfg(refId: number): WindowTipsRow | undefined {
    return this.#rows.get(refId);
  }
}
