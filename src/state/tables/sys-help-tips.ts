/*
 * Finds help texts by id and picks the window prefab that shows each, from the row's `type`.
 */
import type { Configuration } from './configuration';

export interface HelpTipsRow {
  refId: number;
  /** 2 for a text that fits the small window. */
  type: number;
  title: string;
  text: string;
}

declare module './configuration' {
  interface Configuration {
    HelpTipsRef: HelpTipsRow[];
  }
}

declare module '../sys-data' {
  interface SysData {
    sysHelpTips: SysHelpTips;
  }
}

export class SysHelpTips {
  #rows: HelpTipsRow[];

  constructor({ HelpTipsRef }: Configuration) {
    this.#rows = HelpTipsRef;
  }

  getHelpData(refId: number): HelpTipsRow | undefined {
    // With duplicate ids the first row in table order wins.
    return this.#rows.find(row => row.refId === refId);
  }

  isSmallDlg(refId: number): boolean {
    // An unknown id compares undefined with 2, so it counts as not small and gets the big window's
    // path.
    return this.getHelpData(refId)?.type === 2;
  }

  getDlgPrefPath(refId: number) {
    // `as const` keeps the type to the two possible paths instead of widening it to string.
    return `view/home/common/${this.isSmallDlg(refId) ? 'help_window' : 'big_help_window'}` as const;
  }
}
