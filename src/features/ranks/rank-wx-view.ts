/*
 * Tells the host which ranking of friends to draw, and gets nothing back to show. Enabling the
 * page announces it once user info is there; each tab then sends its own command.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { host } from '#host/current';
import { getWxUserInfo } from '#state/utils';

/** The player's friends on the host, who draws their ranking itself. */
export class RankWxView extends Component {
  /** One mark for each tab. */
  tabList = refs(Node);
  curPage = 0;

  override onEnable(): void {
    void this.toRequest();
  }

  async toRequest(): Promise<void> {
    if (host.kind === 'wechat' && (await getWxUserInfo())) this.sendMsg('viewport');
  }

  onClick(_event: unknown, tab: string): void {
    this.curPage = Number(tab);
    for (const [i, mark] of this.tabList.entries()) mark.active = i === this.curPage;
    // Tab 0 sends "fight_wxrank", any other one "state_wxrank".
    this.sendMsg(`${this.curPage === 0 ? 'fight' : 'state'}_wxrank`);
  }

  sendMsg(command: string): void {
    // Checked here too, because `onClick` comes straight to this method.
    if (host.kind === 'wechat') host.friends?.post({ command });
  }
}
