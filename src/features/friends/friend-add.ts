import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { ScrollView } from '#engine/ui/scroll-view';
import type { FriendEntry } from '#messages/records/friend';
import { gameApi, replyOf } from '#startup/game-api';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FriendItem2 } from './cells/friend-item-2';
import { Relation } from './relation';

/** Seconds between two looks at whether somebody has agreed. */
const LOOK = 10;

/** Players whom he may know, or whom he has looked for. */
export class FriendAdd extends Component {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  no_have = ref(Node);
  edit_box = ref(EditBox);
  #list: XScrollView | null = null;
  /** Empty while suggestions show. */
  #condition = '';
  #players: readonly FriendEntry[] = [];

  override onLoad(): void {
    this.edit_box.node.on('text-entered', () => void this.onClickSearch(), this);
  }

  override onEnable(): void {
    this.edit_box.text = '';
    void this.onClickSearch();
    this.schedule(this.#lookAgain, LOOK);
  }

  override onDisable(): void {
    this.unschedule(this.#lookAgain);
  }

  /** No news tell of new friends. All stay where they are, as the player may be about to tap. */
  #lookAgain = async (): Promise<void> => {
    const waiting = this.#players.filter(({ relate }) => relate === Relation.applied);
    if (waiting.length === 0) return;
    const { friendData } = playerData;
    await friendData.fetch();
    if (!this.valid) return;
    for (const entry of waiting)
      if (friendData.isMyFriend(entry.showInfo?.id ?? 0)) entry.relate = Relation.friend;
    for (const row of this.scrollView.content.getComponentsInChildren(FriendItem2)) row.showRelation();
  };

  onClickSearch(): Promise<void> {
    this.#condition = this.edit_box.text.trim();
    return this.init();
  }

  async init(): Promise<void> {
    const isWanted = beginLoad(this);
    const { friendApi } = gameApi;
    const reply = replyOf(
      await (this.#condition ? friendApi.search(this.#condition) : friendApi.getSuggest()),
    );
    if (reply && this.valid && isWanted()) this.#show(reply.list ?? []);
  }

  #show(players: readonly FriendEntry[]): void {
    this.#players = players;
    this.#list ??= new XScrollView(this.scrollView);
    this.no_have.active = players.length === 0;
    this.#list.showRows(players, this.item, FriendItem2, (row, entry) => row.init(entry, this));
  }

  /** The player has applied to somebody, who may have become a friend by it. */
  updateFriendList(_playerId: number): void {
    void this.init();
  }
}
