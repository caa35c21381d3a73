import { host } from '#host/current';
import { CCError } from '../cc-log';
import { HttpCode } from '../web-server/enums';
import { __Route, type WebCallback, type WebReply } from '../web-server/http-util';
import { pe_adPlayState } from './definitions';
import { PageApi } from './page-api';
import type { LoginData } from './pe-api';
import { ports } from './ports';
import type { PaymentRecord } from './records';

/** The screen on which a player without the maker's platform logs in. */
export interface TestLogin {
  /** Called with what the player has typed, each time the button is pressed. */
  setCallback(callback: (account: string, password: string, token: string) => void): void;
  /** With the web server's code when it has not let the player in. */
  showTips(text: string, code?: number): void;
  close(): void;
}

/** A plain browser: everything can be tried, nothing is paid. */
export class H5Api extends PageApi {
  /** After a restart of the game the player is still logged in. */
  login(callback: WebCallback): void {
    if (!this.hasToken()) {
      void this.openScreen(callback);
      return;
    }
    this.check(reply => {
      if (reply.code === HttpCode.OK) callback(reply);
      else void this.openScreen(callback);
    });
  }

  showRewardedVideoAd(callback: (state: pe_adPlayState) => void): void {
    this.rewardedVideoAdCallback = undefined;
    callback(pe_adPlayState.success);
  }

  pay(record: PaymentRecord, callback: WebCallback): void {
    callback({ code: HttpCode.OK, msg: '充值成功', data: record });
  }

  override openURL(url: string): void {
    host.page?.open(url);
  }

  /** Stays open until a login succeeds, so that the callback hears of that one alone. */
  private async openScreen(callback: WebCallback): Promise<void> {
    const screen = await ports.openTestLogin();
    if (screen instanceof Error) {
      CCError('test login:', screen);
      callback({ code: HttpCode.ERROR, msg: screen.message });
      return;
    }
    let isBusy = false;
    const finish = (reply: WebReply) => {
      screen.close();
      callback(reply);
    };
    screen.setCallback((account, password, token) => {
      if (isBusy) return;
      if (token) {
        finish(this.identify(tokenReply(account, token)));
        return;
      }
      const fault = faultOf('账号', account) ?? faultOf('密码', password);
      if (fault) {
        screen.showTips(fault);
        return;
      }
      isBusy = true;
      this.httpUtil.request<LoginData>(__Route.login, this.loginBody(account, password), answer => {
        isBusy = false;
        const reply = this.identify(answer);
        if (reply.code === HttpCode.OK) {
          finish(reply);
          return;
        }
        CCError('test login:', reply.code, reply.msg);
        screen.showTips(reply.msg, reply.code);
      });
    });
  }

  private loginBody(param1: string, param2: string) {
    const { platform, app_id, gameVersion, version } = this.sdk;
    return {
      platform_id: platform,
      app_id,
      param1,
      param2,
      param3: null,
      options: '',
      version: gameVersion,
      wx_version: '',
      language: 'zh',
      sdk_version: version,
    };
  }
}

function faultOf(name: string, text: string): string | undefined {
  const { length } = Array.from(text);
  if (length === 0) return `${name}不能为空`;
  return length < 2 || length > 8 ? `${name}2-8字符之间` : undefined;
}

/** A login that somebody else has made. */
function tokenReply(account: string, token: string): WebReply<LoginData> {
  return {
    code: HttpCode.OK,
    msg: '',
    data: { id: Number(account) || 0, token, prefix: '', access_token: '', expires: 0, user_id: 'a111' },
  };
}
