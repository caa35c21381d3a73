import { genSignParams } from '#startup/c-util';

/** Game requests carry their signature as `_sign`, posts to the web server as `sign`. */
export function isSigned(body: object, field: '_sign' | 'sign', token: string): boolean {
  const { [field]: signature, ...signed } = body as Record<string, unknown>;
  return signature === genSignParams(token, signed);
}
