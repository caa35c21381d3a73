import { host } from '#host/current';
import type { UserInfo, UserInfoButton } from '#host/services';
import { CCError, CCLog, CCWarn } from '#startup/cc-log';
import { styleOver } from '#startup/platform/host-button';
import { DRD } from '../drd';
import { ports } from '../ports';

const SCOPE = 'scope.userInfo';

/** The player's profile on the host, with the address of his picture. Null when he does not hand it out. */
export async function getWxUserInfo(): Promise<UserInfo | null> {
  const { account } = host;
  if (host.kind !== 'wechat' || !account) return null;
  const settings = await account.settings(false);
  if (!settings.ok || !settings.value.authSetting?.[SCOPE]) return askPlayer();
  const profile = await account.userInfo();
  if (profile.ok) {
    CCLog('getUserInfo', profile.value);
    return profile.value;
  }
  CCWarn(`获取微信用户信息失败:${SCOPE}`);
  return null;
}

/** Only a tap on a button of the host's own counts as consent: one lies unseen over the button of our box. */
function askPlayer(): Promise<UserInfo | null> {
  return new Promise(done => {
    ports.viewManage.shortLoad(DRD.viewObject.commonMessageBox, box => {
      let button: UserInfoButton | undefined;
      const end = (profile: UserInfo | null) => {
        button?.destroy();
        button = undefined;
        done(profile);
      };
      try {
        box.init('获取微信昵称', () => {});
        box.show();
        box.node.once('destroyed', () => end(null));
        button = host.account?.userInfoButton(styleOver(box.btnTxt2.node.parent!));
        button?.onTap(answer => {
          CCLog('userInfoButton', answer);
          if (!answer.userInfo) CCWarn('发起授权失败', answer);
          end(answer.userInfo ?? null);
          box.close();
        });
      } catch (error) {
        CCError('error:', error);
        end(null);
      }
    });
  });
}
