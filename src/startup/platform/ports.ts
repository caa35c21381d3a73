import type { TestLogin } from './h5-api';

/** The player's role, as far as reports and payments name it. */
export interface Role {
  playerId: number;
  name: string;
  level: number;
  /** Server seconds. */
  createDt: number;
}

export interface CurrentArea {
  serverId: number;
  name: string;
}

/** What the facade does to the views. */
export interface Views {
  showTips(text: string): void;
  /** Hides the advertisements of all views, and brings back those that belong on the screen. */
  closeAllAd(): void;
  flushAd(): void;
  /** Takes all touches until the end. */
  startShortLoad(): void;
  endShortLoad(): void;
}

/** What the platform asks of the floors above; `plug-platform.ts` hands it in before the start-up. */
export interface Ports {
  /** Nothing before the game login. */
  role(): Role | undefined;
  area(): CurrentArea | undefined;
  /** The player has the privilege to get the rewards of videos without watching them. */
  skipsAds(): boolean;
  readonly music: { pause(): void; resume(): void };
  /** A reminder's new state for the settings: 1 accepted, 2 refused. */
  keepSubscription(key: string, state: number): void;
  /** Opens the screen of the test login. */
  openTestLogin(): Promise<TestLogin | Error>;
}

export let ports: Ports;

export function usePorts(next: Ports): void {
  ports = next;
}
