/*
 * Gets the player's WeChat profile and gives null on any other host. A silent request comes first;
 * if that does not return OK, a message box is opened and the request is repeated with a node for
 * the host's button. The promise settles once, by the answer, by closing the box or by a failed
 * load.
 */
import { host } from '#host/current';
import type { UserInfo, UserInfoButton } from '#host/services';
import { CCWarn } from '#startup/cc-log';
import { getWxUserInfo } from '#startup/platform/we-chat-user-info';
import { HttpCode } from '#startup/web-server/enums';
import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';

type Payload = UserInfo | UserInfoButton | string;

const isProfile = (code: number): boolean => code === HttpCode.OK;

/**
 * Who the player is at the host. Where he has not allowed it yet, a window asks: the host's own button lies unseen over
 * the confirming one.
 */
export async function hostProfile(): Promise<UserInfo | null> {
  if (host.kind !== 'wechat') return null;
  const [code, payload] = await new Promise<[number, Payload]>(answer => {
    void getWxUserInfo(null, (...result) => answer(result));
  });
  return isProfile(code) ? (payload as UserInfo) : askForProfile();
}

function askForProfile(): Promise<UserInfo | null> {
  return new Promise(resolve => {
    const asked = viewManage.shortLoad(DRD.viewObject.commonMessageBox, view => {
      let button: UserInfoButton | null = null;
      view.init('获取微信昵称', () => {});
      view.setEventCallback(event => {
        if (event !== ViewEvent.close) return;
        button?.destroy();
        resolve(null);
      });
      view.show();
      // Places are known from the next frame on.
      view.scheduleOnce(() => {
        void getWxUserInfo(view.btnTxt2.node.parent, (code, payload) => {
          // Here the payload is the button, not a profile. It is kept so that closing can destroy
          // it, and the promise stays open for a later call with the outcome.
          if (code === HttpCode.Auth) {
            button = payload as UserInfoButton;
            return;
          }
          if (!isProfile(code)) CCWarn('发起授权失败', payload);
          // Comes before close, whose event resolves with null: only the first resolve counts, so
          // the other order could lose a granted profile.
          resolve(isProfile(code) ? (payload as UserInfo) : null);
          button = null;
          if (view.valid) view.close();
        });
      });
    });
    // Without a view no event would ever settle the promise, so a failed load answers null.
    void asked.then(view => view ?? resolve(null));
  });
}
