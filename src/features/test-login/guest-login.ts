import { application } from '#engine/application';
import { storage } from '#engine/storage';
import { host } from '#host/current';
import { settings } from '#settings';
import { after } from '#startup/connection/timers';
import { cvSdk, pe_sdkStatus, SERVER_DOMAIN } from '#startup/platform/cv-sdk';
import type { TestLogin } from '#startup/platform/h5-api';
import { lasting } from '#startup/sdk/store';
import { HttpCode } from '#startup/web-server/enums';
import { USUAL_CHOICE } from './login-view';
import { openTestLogin } from './open-test-login';

type LogIn = Parameters<TestLogin['setCallback']>[0];

/** The account that this device has made up for itself, and its password. */
const GUEST = lasting('test_login_guest');

/** Milliseconds. */
const PAUSE = 3000;

/** Answers that say nothing of the account: the same may succeed a little later. */
const NO_VERDICT: readonly number[] = [HttpCode.Not_Found, HttpCode.ERROR];

/**
 * The server that the page came from lets anybody in, so a player need not type anything. The screen of the login opens
 * when that server refuses, and at once for an address that ends with "?login".
 */
export async function openGuestLogin(): Promise<TestLogin | Error> {
  const server = host.page?.server;
  const isElsewhere = settings.testLoginAddresses[USUAL_CHOICE] !== '';
  if (!server || isElsewhere || 'login' in (host.life.launch().query ?? {})) return openTestLogin();
  SERVER_DOMAIN.dev = `${server}/`;
  cvSdk.setStatus(pe_sdkStatus.dev);
  return new GuestLogin();
}

class GuestLogin implements TestLogin {
  #logIn: LogIn = () => {};
  #screen: TestLogin | null = null;

  setCallback(logIn: LogIn): void {
    this.#logIn = logIn;
    this.#try();
  }

  async showTips(text: string, code = 0): Promise<void> {
    // A guest does not know the account, and under another name would begin anew.
    const screen = this.#screen ?? (NO_VERDICT.includes(code) ? null : await openTestLogin());
    if (!screen || screen instanceof Error) {
      cvSdk.showTips(text);
      after(PAUSE, this.#try);
      return;
    }
    if (!this.#screen) screen.setCallback(this.#logIn);
    this.#screen = screen;
    screen.showTips(text);
  }

  close(): void {
    this.#screen?.close();
  }

  #try = (): void => this.#logIn(...guest(), '');
}

function guest(): [account: string, password: string] {
  const [account = word(), password = word()] = storage.get(GUEST)?.split(' ') ?? [];
  storage.set(GUEST, `${account} ${password}`);
  return [account, password];
}

/** As long as names and passwords may be. */
const word = () =>
  Array.from({ length: 8 }, () => Math.floor(application.random() * 36).toString(36)).join('');
