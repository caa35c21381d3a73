import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { host } from '#host/current';
import { settings } from '#settings';
import { cvSdk, pe_sdkStatus, SERVER_DOMAIN } from '#startup/platform/cv-sdk';
import type { TestLogin } from '#startup/platform/h5-api';
import { TipsLabel } from '#ui/tips/tips-label';

export const USUAL_CHOICE = 5;

/** Lets a player without the maker's platform in, and chooses the web server. */
export class LoginView extends Component implements TestLogin {
  account = ref(EditBox);
  password = ref(EditBox);
  tokenId = ref(EditBox);
  url = ref(EditBox);
  tipNode = ref(Node);
  mTips = ref(Prefab);
  callback: Parameters<TestLogin['setCallback']>[0] | null = null;

  /** A machine's address ends where the port begins; a slash in its place means that one port serves everything. */
  get urls(): string[] {
    return settings.testLoginAddresses.map(address => address || `${host.page?.server || 'localhost'}/`);
  }

  override onLoad(): void {
    this.url.text = this.urls[USUAL_CHOICE]!;
    cvSdk.setStatus(pe_sdkStatus.test);
  }

  setCallback(callback: LoginView['callback']): void {
    this.callback = callback;
  }

  onclickLogin(): void {
    this.changeUrl(this.url.text);
    this.callback?.(this.account.text, this.password.text, this.tokenId.text);
  }

  onclickUrl(_event: unknown, choice: string): void {
    this.url.text = this.urls[Number(choice)]!;
    this.changeUrl(this.url.text);
  }

  /** A name belongs to a server on the net, anything else to a machine at hand. */
  changeUrl(address: string): void {
    const status = address.includes('com') ? pe_sdkStatus.test : pe_sdkStatus.dev;
    SERVER_DOMAIN[status] = address;
    cvSdk.setStatus(status);
  }

  showTips(text: string): void {
    const tip = instantiate(this.mTips);
    this.tipNode.addChild(tip);
    tip.getComponent(TipsLabel)?.showMsg(text);
  }

  close(): void {
    this.node.destroy();
  }
}
