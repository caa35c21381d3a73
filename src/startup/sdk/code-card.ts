/*
 * Fetches the player's mini-program code, lays it over a background picture and opens the result
 * in the host's preview. The finished card is a file in the user folder, with an expiry time in
 * the store, and is shown again until that time has passed. If composing or saving fails, the
 * player still sees a usable code, but nothing is marked as fresh, so the next call makes a new
 * one.
 */
import { host } from '#host/current';
import { settings } from '#settings';
import { PATIENCE } from './backend';
import { member } from './member';
import { compose } from './pictures';
import { type Callback, fields, parsed, type RoadAnswer } from './records';
import { signed } from './signature';
import { forget, memberId, store, storedRecord, storedText } from './store';
import { tell } from './tell';

/**
 * One day in milliseconds: 24 × 60 × 60 × 1000.
 */
const LIFETIME = 86_400_000;
const CODE_SIZE = 500;

/**
 * Shows the player the card with their mini-program code, to be scanned for paying. The card serves for a day. Whether a
 * new one was made.
 */
export async function showCodeCard(answer: RoadAnswer, callback: Callback): Promise<boolean> {
  const { files, pictures } = host;
  const fail = (data: unknown, msg: string) => {
    tell(callback, { ret: 0, data, msg });
    return false;
  };
  if (!files || !pictures) return fail({}, '获取小程序二维码失败');

  const uid = memberId();
  const cacheKey = `getMiniProgramCode_${uid}`;
  // The id comes from outside and must not lead to another folder.
  const fileName = `${uid.replace(/\W/g, '_')}.png`;
  const card = `${files.userFolder}/getMiniProgramCode_${fileName}`;
  // Both the expiry time and the file are needed, since the file can be gone while the entry is
  // still in the store.
  if (isFresh(cacheKey) && (await files.exists(card))) {
    void pictures.preview(card);
    return false;
  }

  const code = await fetchCode(uid);
  if ('error' in code) return fail(code.error, '获取小程序二维码失败');
  const codeFile = `${files.userFolder}/tempFilePath_${fileName}`;
  const written = await files.write(codeFile, code.bytes);
  if (!written.ok) return fail(written.error, '写入小程序二维码失败');

  // On a background of 750 by 1000 the code starts at x = 125 and y = 235, which is 15 above the
  // exact middle.
  const composed = await compose(answer.mini_card_bg, codeFile, (width, height) => ({
    x: (width - CODE_SIZE) / 2,
    y: (height - 530) / 2,
    width: CODE_SIZE,
    height: CODE_SIZE,
  }));
  // The bare code pays as well.
  const saved = await files.copy(composed.ok ? composed.value : codeFile, card);
  // If the copy failed there is no card file to rely on, so the code file just written is shown
  // instead.
  void pictures.preview(saved.ok ? card : codeFile);
  if (composed.ok && saved.ok) {
    store(cacheKey, JSON.stringify({ value: '1', expiredTime: Date.now() + LIFETIME }));
  }
  return true;
}

function isFresh(cacheKey: string): boolean {
  const { expiredTime } = fields(parsed(storedText(cacheKey)));
  // An entry that is missing, unreadable or expired gives false, and is removed on the way.
  if (typeof expiredTime === 'number' && expiredTime > Date.now()) return true;
  forget(cacheKey);
  return false;
}

async function fetchCode(game_user_id: string): Promise<{ bytes: Uint8Array } | { error: unknown }> {
  const { game_id } = storedRecord('game_config');
  const { signingKey, fieldOrders } = settings.maker;
  // The signature is made over the raw values; they are encoded for the URL only afterwards.
  const query = Object.entries(signed({ game_id, game_user_id }, fieldOrders.SORT1, signingKey))
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&');
  const answer = await host.network.requestBytes({
    method: 'GET',
    url: `${member.endpoints.pay_api}/v1/webPay/getMiniProgramCode?${query}`,
    timeout: PATIENCE,
  });
  if (!answer.ok) return { error: answer.error };
  const { body, status } = answer.value;
  // Checked before the status, so that the back end's own error record is reported rather than a
  // bare status number.
  const refusal = errorRecord(body);
  if (refusal) return { error: refusal };
  return status === 200 && body.length > 0 ? { bytes: body } : { error: { status } };
}

/** Pictures never begin with a brace. */
function errorRecord(body: Uint8Array): unknown {
  // An empty body has no first byte, so it is not taken for an error record here; the length check
  // in fetchCode refuses it.
  if (body[0] !== '{'.charCodeAt(0)) return undefined;
  const ascii = Array.from(body, byte => String.fromCharCode(byte)).join('');
  // A body that begins with a brace but cannot be parsed still gives a record, because undefined
  // would mean there was no refusal.
  return parsed(ascii) ?? {};
}
