import type { Prefab } from '#engine/prefab';
import type { ScrollView } from '#engine/ui/scroll-view';
import type { ChatRecord } from '#messages/records/chat';
import { playerData } from '#state/player-data';
import type { XScrollContainer } from '#ui/lists/x-scroll-container';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ChatItem } from './chat-item';
import { ChatTimeItem } from './chat-time-item';
import type { ChatView } from './chat-view';
import { getChatItemHeight } from './item-height';

/** Seconds of silence after which the time is told. */
const SILENCE = 1800;
/** The list follows new messages only while the player is no further than this from its end. */
const NEAR_END = 360;

const isOwn = ({ fromId }: ChatRecord): boolean => fromId === playerData.getPlayerId();

/** The messages of a channel or a conversation, the newest at the end. */
export class MessageList {
  readonly #list: XScrollView;
  readonly #unsent = new WeakSet<ChatRecord>();
  #entries: { record: ChatRecord; slot: XScrollContainer }[] = [];
  /** The end stays in sight, whatever comes or grows, until the player moves the list. */
  #follows = true;

  constructor(
    private readonly view: ChatView,
    private readonly scroll: ScrollView,
  ) {
    this.#list = new XScrollView(scroll);
    scroll.node.on('scrolling', () => {
      if (scroll.isScrolling()) this.#follows = false;
    });
  }

  get records(): ChatRecord[] {
    return this.#entries.map(({ record }) => record);
  }

  get isEmpty(): boolean {
    return this.#entries.length === 0;
  }

  clear(): void {
    this.#list.clear();
    this.#entries = [];
    this.#follows = true;
  }

  /** In place of all there was, but for what the player has said while the records were on their way. */
  updateChatInfoList(records: readonly ChatRecord[]): void {
    const own = this.records.filter(isOwn);
    this.clear();
    let told = records[0]?.dtMill ?? 0;
    for (const record of [...records, ...own]) {
      const { dtMill = 0 } = record;
      if (dtMill - told >= SILENCE) {
        told = dtMill;
        this.#addTime(dtMill);
      }
      this.#updateChatItem(record);
    }
  }

  /** Something new. The player's own words always come into sight. */
  append(record: ChatRecord): void {
    const { offset, maxOffset } = this.scroll;
    if (isOwn(record) || maxOffset.y - offset.y < NEAR_END) this.#follows = true;
    this.#updateChatItem(record);
  }

  /** Each frame: rows have their true height only once they have been seen. */
  step(): void {
    if (this.#follows && this.scroll.maxOffset.y - this.scroll.offset.y > 1) this.scroll.scrollToBottom();
  }

  #updateChatItem(record: ChatRecord): void {
    const height = getChatItemHeight(record);
    if (height === 0) return;
    const slot = this.#slot(isOwn(record) ? this.view.chatItemRight : this.view.chatItemLeft, height, row => {
      row.getComponent(ChatItem)!.init(record, this.view);
    });
    this.#entries.push({ record, slot });
  }

  #addTime(time: number): void {
    this.#slot(this.view.chatTimeItem, undefined, row => row.getComponent(ChatTimeItem)!.init(time));
  }

  #slot(
    prefab: Prefab,
    height: number | undefined,
    fill: (row: NonNullable<XScrollContainer['scrollItem']>) => void,
  ): XScrollContainer {
    const slot = this.#list.add(prefab);
    if (height !== undefined) slot.setRect(height);
    slot.initCallback = () => {
      fill(slot.scrollItem!);
      slot.fitRow();
    };
    return slot;
  }

  isUnsent(record: ChatRecord): boolean {
    return this.#unsent.has(record);
  }

  /** Nobody has got what the player said last in these words. */
  markUnsent({ content, voice }: { content: string; voice: string }): void {
    const own = this.#entries.findLast(
      ({ record }) =>
        record.content === content &&
        (record.voice ?? '') === voice &&
        isOwn(record) &&
        !this.isUnsent(record),
    );
    if (!own) return;
    this.#unsent.add(own.record);
    if (own.slot.isDisplay) own.slot.initCallback?.(own.slot);
  }
}
