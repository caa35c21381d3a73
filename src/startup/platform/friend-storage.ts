import { host } from '#host/current';
import { HttpCode } from '../web-server/enums';
import type { WebCallback } from '../web-server/http-util';

/** Writes what friends may see of the player to the host's cloud storage. */
export async function storeForFriends(key: string, value: unknown, callback?: WebCallback): Promise<void> {
  const answer = await host.friends?.store(key, String(value));
  if (answer?.ok) callback?.({ code: HttpCode.OK, msg: '上报用户数据成功' });
  else callback?.({ code: HttpCode.Error, msg: `上报用户数据失败:${answer?.error.errMsg ?? ''}` });
}
