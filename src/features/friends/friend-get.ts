/*
 * Asks for the applications whenever the page is enabled and shows them, with a notice when there
 * are none. Rows call init after an answer has been given, which brings the shortened list.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { gameApi, MsgCode } from '#startup/game-api';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FriendItem3 } from './cells/friend-item-3';
import type { FriendView } from './friend-view';

/** As many as the server keeps. */
const LAST = 50;

/** Who wants to be the player's friend. */
export class FriendGet extends Component {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  no_have = ref(Node);
  view: FriendView | null = null;
  #list: XScrollView | null = null;

  override onEnable(): void {
    this.init();
  }

  init(): void {
    gameApi.friendApi.getApplys(1, LAST, ({ code, data }) => {
      // The page may be gone when the answer comes; its nodes must not be touched then.
      if (code !== MsgCode.OK || !this.valid) return;
      const { list = [] } = data;
      // Made at the first good answer and kept, so later loads fill the same list.
      this.#list ??= new XScrollView(this.scrollView);
      this.no_have.active = list.length === 0;
      this.#list.showRows(list, this.item, FriendItem3, (row, entry) => row.init(entry, this));
    });
  }
}
