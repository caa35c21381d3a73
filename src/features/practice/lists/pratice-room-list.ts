import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { PracticeEntry } from '#messages/records/practice';
import { gameApi, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { FLOOR_POINTS, FLUSH_PAUSE, POINTS } from '../rules';

/** A room to visit. */
export class PraticeRoomItem extends Component {
  head = ref(CommonHead);
  floor = ref(Node);
  nameLb = ref(Label);
  lvLb = ref(Label);
  addLbList = refs(Label);
  /** Nobody else has room there; a halo of the player is there; he may not practise there yet. */
  bao = ref(Node);
  inRoom = ref(Node);
  cdLb = ref(Node);
  info: PracticeEntry = {};
  clickCallback: (room: PracticeEntry) => void = () => {};

  setData(info: PracticeEntry): void {
    const { id = 0, rid = 0, name = '', lv = 0, num = 0, buff = [], cooldown = 0 } = info;
    this.info = info;
    this.head.node.active = !rid;
    this.floor.active = rid > 0;
    if (!rid) this.head.init(id, info.head, info.headF, info.roleType);
    this.nameLb.text = rid ? `第${rid}层` : plainText(name);
    this.lvLb.text = rid ? `${num}/${FLOOR_POINTS}` : `LV.${lv}`;
    for (const [i, label] of this.addLbList.entries()) label.text = `+${buff[i] ?? 0}%`;
    const isFull = num >= (rid ? FLOOR_POINTS : POINTS);
    const isThere = playerData.pratice.sPraticeData.myMount?.some(point =>
      rid ? point.rid === rid : point.master === id,
    );
    this.bao.active = isFull;
    this.inRoom.active = !isFull && !!isThere;
    this.cdLb.active = cooldown > getSecond();
  }

  onclickGo(): void {
    this.clickCallback(this.info);
  }
}

const Page = { friends: 0, found: 1, floors: 2 } as const;

/** Rooms of friends, others that have been found or kept, and the common floors. */
export class PraticeRoomList extends ViewObject {
  pages = refs(Toggle);
  upListNode = ref(RowList);
  downListNode = ref(RowList);
  upLb = ref(Node);
  downLb = ref(Node);
  empty = ref(Node);
  refBtn = ref(Node);
  refTmLb = ref(Label);
  #page: number = Page.found;
  #loads = 0;

  override start(): void {
    void this.#load();
  }

  override refresh(): void {
    void this.#load();
  }

  onclickPage(_event: unknown, page: string): void {
    this.#page = Number(page);
    void this.#load();
  }

  async #load(): Promise<void> {
    const load = ++this.#loads;
    const { praticeApi } = gameApi;
    this.#show([]);
    if (this.#page === Page.friends) {
      const reply = replyOf(await praticeApi.requestFriendList());
      if (reply) this.#come(load, reply.list);
    } else if (this.#page === Page.floors) {
      const reply = replyOf(await praticeApi.requestPratiseLocal());
      if (reply) this.#come(load, reply.roomInfo);
    } else {
      const reply = replyOf(await praticeApi.requestFindAndKeepList());
      if (reply) this.#come(load, reply.list, reply.colist, reply.time);
    }
  }

  /** Only the latest load counts: one whose answer was lost ends after the next has come. */
  #come(load: number, rooms: PracticeEntry[] = [], kept: PracticeEntry[] = [], time = 0): void {
    if (!this.valid || load !== this.#loads) return;
    this.#show(rooms, kept);
    this.empty.active = rooms.length === 0 && kept.length === 0;
    if (this.#page === Page.found) this.#await(time);
  }

  #show(rooms: readonly PracticeEntry[], kept: readonly PracticeEntry[] = []): void {
    for (const [i, toggle] of this.pages.entries()) toggle.checked = i === this.#page;
    const fill = (row: PraticeRoomItem, room: PracticeEntry) => {
      row.setData(room);
      row.clickCallback = this.#go;
    };
    this.upListNode.showRows(rooms, PraticeRoomItem, fill);
    this.downListNode.showRows(kept, PraticeRoomItem, fill);
    this.upLb.active = this.refBtn.active = this.#page === Page.found;
    this.downLb.active = kept.length > 0;
    this.empty.active = false;
  }

  #await(time: number): void {
    const left = () => time + FLUSH_PAUSE - getSecond();
    const words = (seconds: number) => `刷新 ${seconds}s`;
    countDown(this.refTmLb, left, words, () => {
      this.refTmLb.text = '刷新';
    });
  }

  async onClickRef(): Promise<void> {
    if (this.refTmLb.text !== '刷新') return;
    const reply = replyOf(await gameApi.praticeApi.requestFlushPratice());
    if (reply) this.#come(++this.#loads, reply.list, reply.colist, reply.time);
  }

  #go = async ({ id = 0, rid = 0 }: PracticeEntry): Promise<void> => {
    const { pratice } = playerData;
    const isThere = await (rid ? pratice.goLocalHome(rid) : pratice.goOtherHomeById(id));
    if (isThere && this.valid) this.close();
  };
}
