import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { host } from '#host/current';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { openHelpWindow } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { RankGameView } from './rank-game-view';
import { RankWxView } from './rank-wx-view';

/** The page that friends on the host have. */
const HOST = 2;

/** Rankings of the server, of all servers, and of friends on the host. */
export class RankView extends FullScreenView {
  wxNode = ref(RankWxView);
  gameNode = ref(RankGameView);
  /** By page; the child "select" marks the open one. */
  list_node = refs(Node);
  btn_wx = ref(Node);
  curPage = 0;

  override getViewName(): string {
    return 'RankView';
  }

  override start(): void {
    this.btn_wx.active = host.kind === 'wechat';
  }

  override onEnable(): void {
    this.changeInd(this.curPage >= HOST ? 0 : this.curPage);
  }

  onClickTabPage(_event: unknown, page: string): void {
    this.changeInd(Number(page));
  }

  changeInd(page: number): void {
    this.curPage = page;
    this.wxNode.node.active = page === HOST;
    this.gameNode.node.active = page !== HOST;
    this.changeTabSkin();
    this.toRequest();
  }

  changeTabSkin(): void {
    for (const [page, tab] of this.list_node.entries()) {
      const mark = tab.child('select');
      if (mark) mark.active = page === this.curPage;
    }
  }

  override refresh(): void {
    this.toRequest();
  }

  /** The host's page asks for itself. */
  toRequest(): void {
    if (this.curPage !== HOST) this.gameNode.toRequest(this.curPage, this);
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.rank);
  }
}
