import { settings } from '#settings';
import { type Fields, fields, parsed } from '#startup/sdk/records';
import { signed } from '#startup/sdk/signature';
import { featureRoutes } from './features';
import { memberRoutes } from './members';
import { orderRoutes } from './orders';
import { agreed, type Maker, type MakerReply, refusedWith } from './state';

export { creditBalance, payOrder } from './orders';
export { createMaker, type Maker, type MakerOrder } from './state';

const routes = { ...memberRoutes, ...orderRoutes, ...featureRoutes };

const CODE_PATH = '/v1/webPay/getMiniProgramCode';

/** The calls signed in the second order of fields. */
const SORT2 = [
  '/v1/miniWechatGame/iosCutPayLink',
  '/v1/miniGame/mediaCheckAsync',
  '/v1/miniGame/msgSecCheckData',
];

/** A picture of one pixel stands for the mini-program code. */
const CODE_PICTURE =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

interface MakerRequest {
  url: string;
  /** JSON text. */
  body?: string;
}

/** One call of the SDK and its reply: JSON text, or the bytes of a picture. The caller decides how it travels. */
export function answerMaker(maker: Maker, { url, body }: MakerRequest): string | Uint8Array {
  const { pathname, searchParams } = new URL(url);
  if (pathname === CODE_PATH) {
    const query = Object.fromEntries(searchParams);
    return isSigned(pathname, query)
      ? Uint8Array.from(Buffer.from(CODE_PICTURE, 'base64'))
      : JSON.stringify(refusedWith('签名错误'));
  }
  return JSON.stringify(replyTo(maker, pathname, fields(parsed(body))));
}

function replyTo(maker: Maker, path: string, body: Fields): MakerReply {
  maker.reports.push({ path, body });
  if (path === '/logs') return agreed();
  if (!isSigned(path, body)) return refusedWith('签名错误');
  return routes[path]?.(maker, body) ?? refusedWith(`未知接口 ${path}`);
}

function isSigned(path: string, { sign, ...body }: Fields): boolean {
  const { fieldOrders, signingKey, channelFieldOrders, channelKey } = settings.maker;
  const ofChannel = path.startsWith('/v1/data/') || path.startsWith('/v1/payment/');
  const expected = ofChannel
    ? signed(body, channelFieldOrders[1], channelKey)
    : signed(body, SORT2.includes(path) ? fieldOrders.SORT2 : fieldOrders.SORT1, signingKey);
  return sign === expected.sign;
}
