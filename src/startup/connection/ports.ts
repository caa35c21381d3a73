/** Login identity of the platform. */
export interface UserData {
  id: number;
  token: string;
}

/** The overlays that the view manager draws over the game. */
export interface Overlays {
  /** False once its scene is being torn down. */
  readonly valid: boolean;
  startShortLoad(caption?: string): void;
  /** Ends the network overlay too. */
  endShortLoad(): void;
  netLoad(): void;
}

/** A system box; a button without an action ends the game. */
export interface SystemBox {
  cbOk?: () => void;
  /** Takes the box away and lets the next one show. */
  remove(): void;
}

/** What the connection asks of the platform and of the floors above; `client.ts` hands it in before the start-up. */
export interface Ports {
  getUserData(): UserData | undefined;
  getWsSocketUrl(): string;
  showTips(text: string): void;
  /** How many texts have been shown so, by whomever. */
  readonly tipsShown: number;
  /** Null while another system box is up. */
  showBox(text: string, ok: string, cancel?: string): SystemBox | null;
  /** Raises `SysError` on the event bus. */
  sysError(): void;
  restart(): void;
}

export let ports: Ports;

export function usePorts(next: Ports): void {
  ports = next;
}
