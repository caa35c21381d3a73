import { type Answer, refused } from '#host/answer';
import { host } from '#host/current';
import type { HttpRequest } from '#host/host';
import { settings } from '#settings';
import { CCWarn } from '#startup/cc-log';
import { member } from './member';
import { getPubData } from './public-record';
import { type Fields, fields, parsed, type SdkResult, text } from './records';
import { signed } from './signature';
import { storedText } from './store';

/** A reply of the back end, or, with `error`, why there is none. */
export interface Reply {
  ret: number;
  content: unknown;
  msg: string;
  error?: unknown;
  post_url: string;
}

/** Milliseconds. Players wait for these answers, such as for the window in which they pay. */
export const PATIENCE = 15_000;

export async function postSigned(
  url: string,
  body: Fields,
  order: 'SORT1' | 'SORT2' = 'SORT1',
): Promise<Reply> {
  const { fieldOrders, signingKey } = settings.maker;
  const answer = await sendRequest({ url, data: signed(body, fieldOrders[order], signingKey) });
  if (answer.ok) {
    const { ret, content, msg } = answer.value;
    return { ret: Number(ret) || 0, content, msg: text(msg), post_url: url };
  }
  const detail = answer.error.errMsg ?? '';
  reportNetworkError({ requestUrl: url, errorTitle: '请求失败', errorDetail: detail });
  return { ret: 0, content: undefined, msg: detail, error: answer.error, post_url: url };
}

/** The failure that a purchase or a login hands to the game. */
export function failure({ error, content, msg, post_url }: Reply): SdkResult {
  return { ret: 0, data: error ?? content, post_url, msg };
}

/** Whatever is no JSON record is no reply. */
export async function sendRequest({
  method = 'POST',
  url,
  data,
}: {
  method?: HttpRequest['method'];
  url: string;
  data?: Fields;
}): Promise<Answer<Fields>> {
  const answer = await host.network.request({
    method,
    url,
    headers: { 'content-type': 'application/json' },
    body: data && JSON.stringify(data),
    timeout: PATIENCE,
  });
  if (!answer.ok) return answer;
  const reply = parsed(answer.value.body);
  if (reply !== fields(reply)) return refused(`no JSON record, status ${answer.value.status}`);
  return { ok: true, value: fields(reply) };
}

interface NetworkError {
  requestUrl: string;
  errorTitle: string;
  errorDetail: string;
}

export async function reportNetworkError(error: NetworkError): Promise<void> {
  const answer = await sendRequest({
    url: `${member.endpoints.logs_api}/logs`,
    data: {
      level: 'error',
      sub_type: 'net_monitor',
      type: 'sdk',
      log_at: Math.round(Date.now() / 1000),
      desc: '服务情况监控',
      trace_id: storedText('trace_id'),
      data: { ...error, commonData: getPubData() },
    },
  });
  if (!answer.ok) CCWarn('SDK network report:', answer.error);
}

/** For calls whose outcome no code waits for. */
export async function postQuietly(...call: Parameters<typeof postSigned>): Promise<void> {
  const { ret, msg, post_url } = await postSigned(...call);
  if (ret !== 1) CCWarn('SDK call:', post_url, msg);
}
