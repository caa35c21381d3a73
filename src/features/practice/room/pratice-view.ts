/*
 * Shows the practice room that playerData.pratice holds at the moment and opens the windows around
 * it. onLoad wires the callbacks first, then start() travels to the room, and setData draws it
 * from that shared state. Later changes of room arrive as PraticeChangeRoom and lead to setData
 * again. Taps in the yard come back through #openPoint and #openStage, and hide() leaves the room,
 * which clears the shared state.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { pointAt } from '#features/guide/guide-mask';
import type { PraticeMountVo, PraticePointVo } from '#messages/records/practice';
import { plainText } from '#state/chat-cards';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { setItemIcon } from '#ui/widgets/item-icon';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { GuideStep, isPast, pass } from '../guide-steps';
import { RoomKind } from '../shown-room';
import type { PraticeMapZhenItem } from './pratice-map-zhen-item';
import { PraticeYard } from './pratice-yard';
import { PraticeZhenItem } from './pratice-zhen-item';

const GUIDE_TEXT = 11;

/** A practice room: the player's own, that of somebody else, or a common floor. */
export class PraticeView extends FullScreenView {
  gold = ref(QuantityItem);
  yard = ref(PraticeYard);
  /** Whose room it is, and what it adds. */
  sign = ref(Node);
  roomName = ref(Label);
  /** Of the room, in the order of the yields. */
  addIconList = refs(Sprite);
  addLbList = refs(Label);
  returnBtn = ref(Node);
  /** What the master can do in his own room. */
  ownBtns = refs(Node);
  dressBtn = ref(Node);
  keepBtn = ref(Node);
  keepLb = ref(Label);
  nodeDebuff = ref(Node);
  labelDebuff = ref(Label);
  /** The player's halos that practise. */
  zhenContent = ref(RowList);
  noZhen = ref(Node);
  #intoVo: PraticePointVo | null = null;

  /** Opens at the room where the halo practises; without one, the player's own. */
  initVo(point: PraticePointVo): void {
    this.#intoVo = point;
  }

  override onLoad(): void {
    overallEventTarget.emit('SubscribeViewStateChange', { state: false });
    playerData.pratice.clearSubscribe();
    this.gold.init(ItemIdStatic.ItemIdPratice, false);
    for (const [i, icon] of this.addIconList.entries()) setItemIcon(icon, playerData.pratice.buffIdRR[i]!);
    // Has to happen before the yard is first shown: it copies clickPoint into each item when it
    // makes the item, so a later change wouldn't reach items that exist.
    Object.assign(this.yard, { clickPoint: this.#openPoint, clickStage: this.#openStage });
    overallEventTarget.onFor(this)('PraticeChangeRoom', () => this.scheduleOnce(this.setData));
    watchDots(this, this.#showDots);
    // Hidden until setData has a room to draw.
    this.yard.node.active = false;
  }

  override async start(): Promise<void> {
    const { pratice } = playerData;
    const { rid, master, helpuid, pid } = this.#intoVo ?? {};
    // The first of the three ids that is neither empty nor the player's says whom to visit. For
    // player 7, master 7 and pid 9 give 9; if all of them are 7 or empty, nothing is left and goTo
    // falls back on the player's own room. A floor in rid goes before all of this.
    const others = [master, helpuid, pid].filter(id => id && id !== playerData.getPlayerId());
    const isThere = await pratice.goTo(rid, others[0]);
    if (!this.valid) return;
    // It is also false when the player has set out for another room during the wait.
    if (!isThere) {
      this.close();
      return;
    }
    // Drawn directly, without waiting for the scheduled redraw: initGuide looks for the first item
    // of the yard, and the items are made while the yard is shown.
    this.setData();
    this.initGuide();
  }

  override hide(): void {
    super.hide();
    // Sets the kind of room to 0 and emits PraticeChangeRoom; a redraw that still comes of it ends
    // at the first check in setData.
    playerData.pratice.leave();
    overallEventTarget.emit('SubscribeViewStateChange', { state: true });
    playerData.pratice.initMountSubscribe();
  }

  /** His own state has come anew already. */
  override refresh = (): void => void playerData.pratice.renewVisited();

  setData = (): void => {
    const { room, nowInRoomType: kind, sPraticeData: self, otherPraticeData: other } = playerData.pratice;
    const { roomId } = playerData.pratice.commonPraticeData ?? {};
    // Nothing is drawn between rooms, when the kind is 0 or the room isn't known yet.
    if (!room || !kind) return;
    const isOwn = kind === RoomKind.own;
    this.yard.node.active = this.sign.active = true;
    this.yard.show(room);
    // In his own room there is no other master, so the player's name is used. On a floor this name
    // is worked out too, but the title with the floor's number takes its place.
    const master = other?.name ?? playerData.getPlayerShow().name ?? '';
    this.roomName.text = roomId ? `公共练功场 第${roomId}层` : `${plainText(master)}的练功房`;
    for (const [i, label] of this.addLbList.entries()) label.text = `+${room.buff[i] ?? 0}%`;
    this.returnBtn.active = !isOwn;
    for (const node of this.ownBtns) node.active = isOwn;
    // Neither his own room nor a common floor can be put on the list of kept rooms.
    this.keepBtn.active = kind === RoomKind.other;
    this.keepLb.text = playerData.pratice.isInKeepList(other?.uid ?? 0) ? '取消收藏' : '收藏';
    this.#showDebuff();
    // These are the player's halos wherever they practise, so the list stays the same from room to
    // room, unlike the points in the yard.
    const mounts = self?.myMount ?? [];
    this.noZhen.active = mounts.length === 0;
    this.zhenContent.showRows(mounts, PraticeZhenItem, (item, mount) => {
      item.setData(mount);
      item.clickCallback = () => this.#openIncome(undefined, mount);
    });
    this.#showDots();
  };

  /**
   * A field rather than a method, because watchDots receives it as a bare function and it still
   * needs this view.
   */
  #showDots = (): void => showRedPoint(this.dressBtn, playerData.pratice.getDecoRed().some(Boolean));

  #showDebuff(): void {
    const { debuff = 0 } = playerData.pratice.sPraticeData ?? {};
    const row = sysData.sysHome.getPratiseBuffConf(debuff);
    // The lookup decides: a number of layers without a row hides the whole node.
    this.nodeDebuff.active = !!row;
    if (row) this.labelDebuff.text = `疲惫x${debuff}`;
  }

  async onclickDebuff(): Promise<void> {
    await playerData.pratice.getDebuffInfo();
    // Looked up after the wait, so that the tip goes by the number of layers known then, not at
    // the time of the tap.
    const row = sysData.sysHome.getPratiseBuffConf(playerData.pratice.sPraticeData?.debuff ?? 0);
    const buff = row && sysData.sysSkill.findBuffById(row.attr);
    if (this.valid && buff?.text) this.viewManage.showTips(buff.text);
  }

  // Points

  #openPoint = ({ vo, pos }: PraticeMapZhenItem): void => {
    // A taken point opens its income, whoever holds it. A free one opens the choice of halos,
    // unless canPratice refuses: in rooms of others and on floors a player may have one halo, and
    // canPratice shows the tip itself.
    if (vo) this.#openIncome(vo);
    else if (playerData.pratice.canPratice(playerData.pratice.nowInRoomType))
      this.viewManage.open('view/practice/array_view', view => view.initVo(pos));
  };

  #openIncome(point: PraticePointVo | undefined, halo?: PraticeMountVo): void {
    // Callers give either a point from the yard or a halo from the player's list, and leave the
    // other undefined.
    this.viewManage.open('view/praticeIncomeView', view =>
      view.initData(playerData.pratice.nowInRoomType, point, halo),
    );
  }

  #openStage = (): void => {
    if (playerData.pratice.nowInRoomType !== RoomKind.own) return;
    // Points count from 1, so 0 tells the choice of halos that it is for the stage.
    this.viewManage.open('view/practice/array_view', view => view.initVo(0));
  };

  // Ways out

  async onclickReturn(): Promise<void> {
    await playerData.pratice.goHomeById();
  }

  onclickRooms(): void {
    this.viewManage.open('view/practice/rooms_view');
  }

  onclickLog(): void {
    this.viewManage.open('view/practice/log_view');
  }

  onclickShop(): void {
    this.viewManage.open('view/practice/shop_view');
  }

  onclickManager(): void {
    this.viewManage.open('view/practice/manager_view');
  }

  /**
   * The dress window gets a callback into this yard, so that what is chosen there is carried about
   * here.
   */
  onclickDress(): void {
    this.viewManage.open('view/practice/dress_view', view =>
      view.initData(id => this.yard.decoBeginToMove(id)),
    );
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.pratice);
  }

  async onClickKeep(): Promise<void> {
    const { pratice } = playerData;
    const { uid = 0 } = pratice.otherPraticeData ?? {};
    // The second argument is 2 for a room that is on the list already and 1 for one that isn't, in
    // step with the text on the button.
    const isDone = await pratice.keepPractise(uid, pratice.isInKeepList(uid) ? 2 : 1);
    if (isDone && this.valid) this.setData();
  }

  // Guide

  initGuide(): void {
    // The guide belongs to the player's own room. Its first step points at a free first point, and
    // tapping that passes GuideStep.begun; the window for choosing a halo goes on from there.
    if (isPast(GuideStep.finished) || playerData.pratice.nowInRoomType !== RoomKind.own) return;
    const first = this.yard.items[0];
    // A point that is taken, if only by a guest, ends the guide: the home screen would send him here again and again.
    if (first?.vo) pass(GuideStep.finished);
    else if (first && !isPast(GuideStep.begun))
      pointAt(first.node, { view: this, desId: GUIDE_TEXT, tapped: () => pass(GuideStep.begun) });
  }
}
