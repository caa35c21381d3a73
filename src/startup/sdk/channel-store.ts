/*
 * Gives the channel layer its storage and its HTTP requests on top of the current channel host.
 * Some hosts store only text, so values are turned into JSON on writing and parsed on reading
 * there, and kept as they are elsewhere. Requests come back as an Answer, with ret made a number.
 */
import { type Answer, refused } from '#host/answer';
import { channelHost } from '#host/channel-host';
import type { HttpRequest } from '#host/host';
import { CCWarn } from '#startup/cc-log';
import { type Fields, fields, parsed, type SdkResult } from './records';
import { lasting } from './store';

const TIMEOUT = 60_000;

export function readStore(key: string): unknown {
  const { storage, storesText } = channelHost();
  const value = storage.read(lasting(key));
  // A missing key stays undefined and is not parsed.
  return storesText && value !== undefined ? parsed(value) : value;
}

export function writeStore(key: string, value: unknown): void {
  const { storage, storesText } = channelHost();
  // On a text host null and undefined are stored as an empty record.
  storage.write(lasting(key), storesText ? JSON.stringify(value ?? {}) : value);
}

export async function channelRequest({
  method = 'POST',
  url,
  data = {},
  header = { 'content-type': 'application/json' },
}: {
  method?: HttpRequest['method'];
  url: string;
  data?: Fields;
  header?: Record<string, string>;
}): Promise<Answer<SdkResult>> {
  // With GET no body is sent, so any data passed along is ignored.
  const answer = await channelHost().request({
    method,
    url,
    headers: header,
    body: method === 'GET' ? undefined : JSON.stringify(data),
    timeout: TIMEOUT,
  });
  const reply = answer.ok && answer.value.status === 200 ? parsed(answer.value.body) : undefined;
  const record = fields(reply);
  // Only a JSON record counts as a reply. A ret of '1' becomes 1, and a missing or unreadable one
  // becomes 0.
  if (reply === record) return { ok: true, value: { ...record, ret: Number(record.ret) || 0 } };
  const failed = answer.ok ? refused(`status ${answer.value.status}`) : answer;
  CCWarn('请求失败', url, failed.error);
  return failed;
}
