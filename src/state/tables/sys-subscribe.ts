import { host } from '#host/current';
import { settings } from '../../settings';
import { groupBy } from '../utils/lists';
import { getLocalStorage } from '../utils/local-storage';
import type { Configuration } from './configuration';

export interface SubscribeRow {
  group: number;
  /** The kind of reminder. */
  refId: number;
  /** Its template. */
  wxKey: string;
  /** Title of the group, in its first row. */
  name: string;
  text: string;
}

declare module './configuration' {
  interface Configuration {
    /** A list, or the same rows by their places. */
    subscribeRef: SubscribeRow[] | Record<string, SubscribeRow>;
  }
}

declare module '../sys-data' {
  interface SysData {
    sysSubscribe: SysSubscribe;
  }
}

export const WxSubscribeMessage = settings.reminderTemplates;

/** By kind; there is no kind 5. */
const templates = new Map<number, string>([
  [1, WxSubscribeMessage.wildBoss],
  [2, WxSubscribeMessage.guaji],
  [3, WxSubscribeMessage.guild],
  [4, WxSubscribeMessage.seven],
  [6, WxSubscribeMessage.mine],
  [7, WxSubscribeMessage.qiling],
  [8, WxSubscribeMessage.pratice],
]);

const State = { accepted: 1, refused: 2, undecided: 3 } as const;

/** The host's reminder messages, and which of them the player allows. */
export class SysSubscribe {
  /** By group, in table order. */
  readonly confSubscribes: ReadonlyMap<number, SubscribeRow[]>;
  /** Template to kind. */
  readonly keyToValue: ReadonlyMap<string, number>;
  /** 1 accepted, 2 refused, 3 undecided; by "subscribe_" and the kind. */
  readonly subscribeStateKeep: Record<string, number> = {};
  /** The player lets the host show the game's reminders at all. */
  mainSwitch = false;
  /** The host keeps the player's answers and will not ask again for those. */
  keepSubscribe = false;

  constructor({ subscribeRef }: Configuration) {
    const rows = Object.values(subscribeRef);
    this.confSubscribes = groupBy(rows, ({ group }) => group);
    this.keyToValue = new Map(rows.map(({ wxKey, refId }) => [wxKey, refId]));
  }

  getWxKey(type: number): string | undefined {
    return templates.get(type);
  }

  getWxType(template: string): number | undefined {
    return [...templates].find(([, key]) => key === template)?.[0];
  }

  initState(usual: number): void {
    for (const { refId } of [...this.confSubscribes.values()].flat()) {
      const key = `subscribe_${refId}`;
      const stored = Number.parseInt(getLocalStorage(key), 10);
      this.subscribeStateKeep[key] = this.mainSwitch && stored ? stored : usual;
    }
  }

  /** Reads the player's settings from the host. Completes only where the host has them. */
  requestSetting(): Promise<true> {
    return new Promise(done => {
      if (host.kind === 'wechat') void this.#read().then(known => known && done(true));
    });
  }

  async #read(): Promise<boolean> {
    const answer = await host.account?.settings(true);
    if (!answer?.ok) return false;
    this.keepSubscribe = false;
    const { subscriptionsSetting } = answer.value;
    this.mainSwitch = subscriptionsSetting?.mainSwitch ?? this.mainSwitch;
    const items = subscriptionsSetting?.itemSettings;
    this.initState(items ? State.undecided : State.refused);
    if (!items) return true;
    this.keepSubscribe = true;
    for (const [template, setting] of Object.entries(items)) {
      const type = this.getWxType(template);
      // Other games of the account may have left settings too.
      if (type === undefined) continue;
      this.subscribeStateKeep[`subscribe_${type}`] = setting === 'accept' ? State.accepted : State.refused;
    }
    return true;
  }
}
