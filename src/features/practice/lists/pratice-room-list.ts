/*
 * Lists the rooms a player can visit and takes him to the one he clicks. The list view asks
 * playerData.pratice to load a page, then reads the rooms from the fields there and fills an upper
 * list and, for found rooms, a lower one with those he keeps. Switching pages, refreshing and
 * looking for new rooms share one load counter, so that an answer overtaken by a later request
 * changes nothing on the screen. The pause between two searches is worked out from the time of the
 * last one.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import type { PracticeEntry } from '#messages/records/practice';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { getSecond, setNodeGray } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { FLOOR_POINTS, FLUSH_PAUSE, POINTS } from '../rules';
import { praticeCdType } from '../shown-room';
import { RoomPage } from './room-lists';

/** A room to visit. */
export class PraticeRoomItem extends Component {
  head = ref(CommonHead);
  floor = ref(Node);
  nameLb = ref(Label);
  lvLb = ref(Label);
  addIconList = refs(Sprite);
  addLbList = refs(Label);
  /** Nobody else has room there; a halo of the player is there; he may not practise there yet. */
  bao = ref(Node);
  inRoom = ref(Node);
  cdLb = ref(Node);
  info: PracticeEntry = {};
  clickCallback: (room: PracticeEntry) => void = () => {};

  /**
   * A row stands for a common floor if rid is set, and otherwise for the room of player id. So {
   * rid: 3, mountnum: 5 } hides the head and shows 第3层 with 5 of FLOOR_POINTS, while { id: 7, lv:
   * 12 } shows the head and LV.12.
   */
  setData(info: PracticeEntry): void {
    const { id = 0, rid = 0, name = '', lv = 0, buff = [] } = info;
    const { pratice } = playerData;
    const num = (rid ? info.mountnum : info.num) ?? 0;
    this.info = info;
    this.head.node.active = !rid;
    this.floor.active = rid > 0;
    if (!rid) this.head.init(id, info.head, info.headF);
    this.nameLb.text = rid ? `第${rid}层` : plainText(name);
    this.lvLb.text = rid ? `${num}/${FLOOR_POINTS}` : `LV.${lv}`;
    for (const [i, icon] of this.addIconList.entries()) setItemIcon(icon, pratice.buffIdRR[i]!);
    for (const [i, label] of this.addLbList.entries()) label.text = `+${buff[i] ?? 0}%`;
    // Each kind of room has its own limit. A full room shows only the bao sign, even if a halo of
    // the player is in it.
    const isFull = num >= (rid ? FLOOR_POINTS : POINTS);
    this.bao.active = isFull;
    this.inRoom.active = !isFull && !!pratice.isInRoom(rid || id);
    this.cdLb.active = pratice.isInCding(rid || id, rid ? praticeCdType.local : praticeCdType.myself) > 0;
  }

  onclickGo(): void {
    this.clickCallback(this.info);
  }
}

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
  #page: RoomPage = RoomPage.found;
  /**
   * Number of the latest request, raised by #load and onClickRef alike.
   */
  #loads = 0;

  override start(): void {
    void this.#load();
  }

  override refresh(): void {
    void this.#load();
  }

  onclickPage(_event: unknown, page: string): void {
    this.#page = Number(page) as RoomPage;
    void this.#load();
  }

  async #load(): Promise<void> {
    const load = ++this.#loads;
    // Clears both lists and marks the new toggle at once, so rows of the former page don't stand
    // under it during the wait.
    this.#show([]);
    // Only the latest load counts: one whose answer was lost ends after the next has come.
    const hasCome = await playerData.pratice.getRoomListByPage(this.#page);
    if (hasCome && this.valid && load === this.#loads) this.#showCome();
  }

  #showCome(): void {
    // #page is still the page that was asked for: a click on another one raises #loads, and the
    // older answer never gets here.
    const { friendListData, findListData, keepListData, commonListPraticeData } = playerData.pratice;
    const rooms = {
      [RoomPage.friends]: friendListData,
      [RoomPage.found]: findListData,
      [RoomPage.floors]: commonListPraticeData,
    }[this.#page];
    const kept = this.#page === RoomPage.found ? keepListData : [];
    this.#show(rooms, kept);
    // Has to follow #show, which hides the sign.
    this.empty.active = rooms.length === 0 && kept.length === 0;
    if (this.#page === RoomPage.found) this.#awaitFlush();
  }

  #show(rooms: readonly PracticeEntry[], kept: readonly PracticeEntry[] = []): void {
    for (const [i, toggle] of this.pages.entries()) toggle.checked = i === this.#page;
    const fill = (row: PraticeRoomItem, room: PracticeEntry) => {
      row.setData(room);
      row.clickCallback = this.#go;
    };
    this.upListNode.showRows(rooms, PraticeRoomItem, fill);
    this.downListNode.showRows(kept, PraticeRoomItem, fill);
    this.upLb.active = this.refBtn.active = this.#page === RoomPage.found;
    this.downLb.active = kept.length > 0;
    this.empty.active = false;
  }

  get #flushPause(): number {
    // Seconds until he may look again, zero or less once he may. If the last search was at 1000
    // and it is 1010 now, FLUSH_PAUSE - 10 are left.
    return playerData.pratice.findUpFlushTime + FLUSH_PAUSE - getSecond();
  }

  #awaitFlush(): void {
    setNodeGray(this.refBtn, true);
    countDown(
      this.refTmLb,
      () => this.#flushPause,
      seconds => `刷新 ${seconds}s`,
      () => {
        this.refTmLb.text = '刷新';
        setNodeGray(this.refBtn, false);
      },
    );
  }

  async onClickRef(): Promise<void> {
    // The click checks the pause itself, so pressing the grey button sends nothing.
    if (this.#flushPause > 0) return;
    // Takes a number from the same counter as #load, so found rooms that arrive after a change of
    // page don't replace that page's rows.
    const load = ++this.#loads;
    const hasCome = await playerData.pratice.flushPractiseList();
    if (hasCome && this.valid && load === this.#loads) this.#showCome();
  }

  /**
   * An arrow function, since rows call it as their own clickCallback and it still needs this view.
   * The list stays open if the room couldn't be entered.
   */
  #go = async ({ id = 0, rid = 0 }: PracticeEntry): Promise<void> => {
    const { pratice } = playerData;
    const isThere = await (rid ? pratice.goLocalHome(rid) : pratice.goOtherHomeById(id));
    if (isThere && this.valid) this.close();
  };
}
