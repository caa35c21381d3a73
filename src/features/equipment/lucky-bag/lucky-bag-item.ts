/*
 * Shows a bag, has the player confirm its opening and passes the result on. #request turns back
 * when too many drops wait or too few boxes are held, and only then asks the server. An opened bag
 * is noted in playerData.lucky_box_map and announced by OpenLuckyBox; its card turns when the
 * listener calls setHasGet. Drops lead to the equipment popup, a reply without drops to the tips.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { PrizeCard } from '#ui/kit/prize-card';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import type { BoxOpening } from '../screen/box-opening';
import { type OpenedBoxes, OpenedBy } from '../screen/opened-boxes';

const { ItemIdBox } = ItemIdStatic;

/** `type` of the request. */
const LUCKY_BAG = 2;
/** Row of the window-tips table: whether so many boxes may be opened. */
const OPEN = 30_020;
/** With so many drops that wait, the player has to decide first. */
const MOST_WAITING = 10;

const Tap = { opened: 1, closed: 2 } as const;

/** A bag that opens some boxes at once. It lies face down until then. */
export class LuckyBagItem extends Component {
  card = ref(PrizeCard);
  button = ref(Node);
  buttonText = ref(Label);
  opened = ref(Node);
  #position = 0;
  #boxes = 0;
  #equipView!: BoxOpening;
  #open = oneAtATime((type: number, boxes: number) => this.#request(type, boxes));

  setData(position: number, boxes: number, equipView: BoxOpening): void {
    this.#position = position;
    this.#boxes = boxes;
    this.#equipView = equipView;
    this.card.count.text = `x${boxes}`;
    this.buttonText.text = `开启${boxes}个`;
    // The map lists opened positions under luckyTimes: with [2, 5] stored, bags 2 and 5 show as
    // opened when the list is built again.
    this.setHasGet(playerData.lucky_box_map[playerData.luckyTimes]?.includes(position) ?? false);
  }

  /**
   * The card turns with an animation only when a closed one opens in view. Otherwise its side is
   * set directly, so a repeated call does not turn it again.
   */
  setHasGet(isOpened = true): void {
    const wasClosed = this.card.closed;
    if (isOpened && wasClosed && this.node.activeInScene) this.card.turn();
    else this.card.closed = !isOpened;
    this.opened.active = isOpened;
    this.button.active = !isOpened;
  }

  onclickButton(_event: unknown, tap: string): void {
    if (Number(tap) === Tap.opened) {
      viewManage.showTips('福袋已开启');
      return;
    }
    // Read once, so the number in the question is also the one requested, even if the item gets
    // other data before the answer.
    const boxes = this.#boxes;
    confirmByTips(OPEN, () => void this.requestOpenLuckBox(LUCKY_BAG, boxes), { values: [boxes] });
  }

  requestOpenLuckBox(type: number, boxes: number): Promise<void> {
    return this.#open(type, boxes);
  }

  async #request(type: number, boxes: number): Promise<void> {
    // luckyTimes is taken before the request, so the bag is marked under the value it was opened
    // with, even if that changes meanwhile.
    const { bag, equip, luckyTimes, role } = playerData;
    // With 10 or more drops waiting, the popup opens without a summary and no box is spent.
    if (equip.getEquipSlot0().length >= MOST_WAITING) {
      this.toequipPopAny();
      return;
    }
    const held = bag.getAmount(ItemIdBox);
    if (held < boxes) {
      viewManage.showTips('圣光石不足开启福袋');
      return;
    }
    const reply = await gameApi.ask(GameRoute.connector_equipHandler_openBoxMulti, { type });
    if (!reply) {
      // The amount must be read after this wait. For a bag of 30 with 50 held before, 20 left
      // means it was opened, while 50 left means it was not and can be tried again.
      await equip.updateEquip();
      // It has been opened all the same: a new login has told that the boxes are gone.
      if (held - bag.getAmount(ItemIdBox) >= boxes) this.#markOpened(luckyTimes);
      return;
    }
    // The server's count is deducted, not the one on the card; a missing count deducts nothing.
    bag.reducePopNum(ItemIdBox, reply.amount ?? 0);
    void bag.resultData(reply.rewards);
    // Comes before the branches below, so a bag without drops is marked too.
    this.#markOpened(luckyTimes);
    if (!reply.equips?.length) {
      this.showLuckyBagTips(reply);
      return;
    }
    equip.drawEquip(reply.equips);
    this.#equipView.showWaiting();
    // With autoType set, the summary is kept in lucky_box_record and no popup opens from here.
    if (role.getAutoData().autoType) playerData.lucky_box_record = reply;
    else this.toequipPopAny(reply);
  }

  /**
   * The map is changed before the event goes out, so listeners that read it find this position.
   */
  #markOpened(luckyTimes: number): void {
    const { lucky_box_map } = playerData;
    lucky_box_map[luckyTimes] = [...(lucky_box_map[luckyTimes] ?? []), this.#position];
    overallEventTarget.emit('OpenLuckyBox', this.#position);
  }

  showLuckyBagTips(reply: OpenedBoxes): void {
    // With neither drops nor rewards there is nothing to tell, and no view opens.
    if (!reply.rewards?.length) return;
    viewManage.open(DRD.viewObject.luckyBagTips, view => view.initOpenBoxDesc(reply, OpenedBy.luckyBag));
  }

  /** Over the bags, unlike drops of the home screen. */
  toequipPopAny(summary?: OpenedBoxes): void {
    // A popup that already has a parent is filled anew but not shown a second time.
    viewManage.shortLoad(DRD.viewObject.equipPop, view => {
      view.equipView = this.#equipView;
      view.init('init');
      if (summary) view.initOpenBoxDesc(summary, OpenedBy.luckyBag);
      if (!view.node.parent) view.show();
    });
  }
}
