/*
 * Loads the friends' manors and lists them, one row each. A failed request and an empty list both
 * bring up the notice, but only a failure changes its text. Picking a row closes this view and
 * passes the friend's id and name to the manor view given to `init`.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { ManorNeighbour } from '#messages/records/manor';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import type { ManorView } from '../screen/manor-view';
import { ManorPlayerItem } from './manor-player-item';

/** The manors of friends. */
export class ManorFriendView extends ViewObject {
  manorFriendScrollView = ref(ScrollView);
  manorPlayerItem = ref(Prefab);
  nothingTips = ref(Node);
  nothingLb = ref(Label);
  #list: XScrollView | null = null;

  async init(home: ManorView): Promise<void> {
    this.nothingTips.active = false;
    // `undefined` means that the request failed, an empty array that there is nobody to show.
    const friends = await this.getFriendManorList();
    if (!this.valid) return;
    this.nothingTips.active = !friends?.length;
    if (!friends) this.nothingLb.text = '现在看不到好友的庄园';
    // Made once and kept, so a repeated `init` fills the same list.
    this.#list ??= new XScrollView(this.manorFriendScrollView);
    this.#list.showRows(friends ?? [], this.manorPlayerItem, ManorPlayerItem, (row, friend) =>
      row.init(friend, (id, name) => {
        this.close();
        home.visitOtherManor(id, name);
      }),
    );
  }

  async getFriendManorList(): Promise<ManorNeighbour[] | undefined> {
    const result = await gameApi.homeManorApi.getFriendManorList();
    if (result.code === MsgCode.OK) return result.data.list ?? [];
    CCError('homeManorApi.getFriendManorList:', result.msg);
    return undefined;
  }

  override onDestroy(): void {
    // The list may never have been made if the view closed before the answer came.
    this.#list?.destroy();
  }
}
