import type { Node } from '#engine/node';
import { host } from '#host/current';
import type { UserInfo, UserInfoButton } from '#host/services';
import { HttpCode } from '../web-server/enums';
import { styleOver } from './host-button';

const SCOPE = 'scope.userInfo';
const NOT_STARTED = '发起授权失败';

/**
 * The player's profile at the host. Without permission the host asks for it only after a tap on a button of its own:
 * it is laid unseen over the node and handed over with `Auth`, and the tap brings the second and last answer.
 */
export async function getWxUserInfo(
  node: Node | null,
  callback: (code: number, payload: UserInfo | UserInfoButton | string) => void,
): Promise<void> {
  const settings = await host.account?.settings(false);
  if (settings?.ok && settings.value.authSetting?.[SCOPE]) {
    const info = await host.account?.userInfo();
    if (info?.ok) callback(HttpCode.OK, info.value);
    else callback(HttpCode.Error, `获取微信用户信息失败:${SCOPE}`);
    return;
  }
  if (!node || !host.account) {
    callback(HttpCode.Error, NOT_STARTED);
    return;
  }
  let button: UserInfoButton;
  try {
    button = host.account.userInfoButton(styleOver(node));
    let isTapped = false;
    button.onTap(result => {
      if (isTapped) return;
      isTapped = true;
      if (result.userInfo) callback(HttpCode.OK, result.userInfo);
      else callback(HttpCode.Error, NOT_STARTED + (result.errMsg ?? ''));
      button.destroy();
    });
  } catch {
    callback(HttpCode.Error, NOT_STARTED);
    return;
  }
  callback(HttpCode.Auth, button);
}
