/*
 * Loads the black list whenever the page is enabled and draws a row for each entry. A row that has
 * lifted a block calls init, so the list is read from the server again rather than edited here.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import type { FriendEntry } from '#messages/records/friend';
import { gameApi, MsgCode } from '#startup/game-api';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FriendItem4 } from './cells/friend-item-4';

/** Players from whom he wants to hear nothing. */
export class FriendBlack extends Component {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  no_have = ref(Node);
  data: FriendEntry[] = [];
  #list: XScrollView | null = null;

  override onEnable(): void {
    this.init();
  }

  init(): void {
    gameApi.friendApi.getBlackList(({ code, data }) => {
      // A refused request leaves the old rows standing, and an answer for a destroyed page is
      // dropped.
      if (code !== MsgCode.OK || !this.valid) return;
      this.data = data.list ?? [];
      this.initView();
    });
  }

  initView(): void {
    this.#list ??= new XScrollView(this.scrollView);
    this.no_have.active = this.data.length === 0;
    this.#list.showRows(this.data, this.item, FriendItem4, (row, entry) => row.init(entry, this));
  }
}
