export interface Handshake {
  /** Milliseconds between heart-beats; 0 for none. */
  readonly heartbeat: number;
  readonly dict: readonly (readonly [route: string, code: number])[];
}

const ACCEPTED = 200;
/** Seconds: more often is a flood, and timers of some hosts overflow far beyond the other. */
const HEARTBEAT = { shortest: 1, longest: 3600 };

/** Nothing when the server refused, or sent something else than a handshake. */
export function readHandshake(text: string): Handshake | undefined {
  const reply = parseRecord(text);
  if (reply?.code !== ACCEPTED) return undefined;
  const { heartbeat, dict } = asRecord(reply.sys);
  return { heartbeat: heartbeatTime(heartbeat) * 1000, dict: Object.entries(asRecord(dict)).filter(isCode) };
}

/** Why the server ends the connection; empty when it doesn't say. */
export function readKick(text: string): string {
  const reason = parseRecord(text)?.reason;
  return typeof reason === 'string' ? reason : '';
}

function heartbeatTime(seconds: unknown): number {
  if (typeof seconds !== 'number' || seconds <= 0) return 0;
  return Math.min(Math.max(seconds, HEARTBEAT.shortest), HEARTBEAT.longest);
}

function parseRecord(text: string): Record<string, unknown> | undefined {
  try {
    return asRecord(JSON.parse(text));
  } catch {
    return undefined;
  }
}

function asRecord(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {};
}

function isCode(entry: [string, unknown]): entry is [string, number] {
  const code = entry[1];
  return typeof code === 'number' && Number.isInteger(code) && code >= 0 && code <= 0xffff;
}
