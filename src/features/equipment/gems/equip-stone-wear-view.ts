/*
 * Lets the player put a gem from the bag into one socket, swap it or take it out. setData comes
 * first: it fixes part and socket, remembers the present gem and chooses the highest level.
 * Tapping a row changes only the choice; the two buttons send it through #change to a single
 * request, in which item id 0 means taking out. The reply updates playerData before other views
 * are told, and then the view closes.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { EquipStoneItem, type HeldGem } from './equip-stone-item';
import { attrNameAndValue, openTips } from './gem-texts';

/** A gem in the bag that fits the socket. */
export class EquipStoneBagItem extends Component {
  item = ref(EquipStoneItem);
  gemName = ref(Label);
  attr = ref(RichText);
  chosen = ref(Node);
  selectCallBack: ((gem: HeldGem) => void) | null = null;
  #gem: HeldGem | null = null;

  setData(_index: number, gem: HeldGem, part: number, socket: number, isSelected = false): void {
    this.#gem = gem;
    this.item.initData(gem);
    const row = sysData.sysEquip.getGemCfgById(gem.refId);
    this.gemName.text = row?.name ?? '';
    const [name, value] = row ? attrNameAndValue(row.attr) : ['', ''];
    this.attr.text = `${name}<color=#BB6C2C>+${value}</color>`;
    this.setSelect(isSelected);
    const { equipUpgrades } = playerData;
    // The first check does not depend on this gem, so when it holds every row gets a red point.
    // The second compares by level and can differ from row to row.
    const isBetter =
      equipUpgrades.getEquipGemCanTakeRed(part, socket) ||
      equipUpgrades.getEquipGemCanReplaceRedByLv(part, socket, gem.lv);
    showRedPoint(this.node, isBetter);
  }

  setSelect(isSelected: boolean): void {
    this.chosen.active = isSelected;
  }

  onClickSelect(): void {
    if (this.#gem) this.selectCallBack?.(this.#gem);
  }
}

/** The gems that fit a socket, the best first. */
export class EquipStoneWearView extends HalfFullScreenView {
  list = ref(RowList);
  empty = ref(Node);
  /** What is in the socket now. */
  inlaid = ref(Node);
  inlaidItem = ref(EquipStoneItem);
  inlaidName = ref(Label);
  inlaidAttr = ref(RichText);
  inlayButton = ref(Node);
  #part = 0;
  #socket = 0;
  /**
   * Its refId, or 0 when the bag has no fitting gem.
   */
  #chosen = 0;
  /** The gem that the socket had when it was opened. */
  #before = 0;
  /**
   * Inlaying and taking out share this wrapper, so both are held to one request at a time
   * together.
   */
  #change = oneAtATime((itemId: number) => this.#request(itemId));

  setData(part: number, socket: number): void {
    this.#part = part;
    this.#socket = socket;
    // Read after part and socket are set, because the getter looks up the gem by them.
    this.#before = this.#gem;
    this.#showInlaid();
    // toSorted makes a new array, so the bag's own list keeps its order. Levels 3, 7, 5 become 7,
    // 5, 3, and the gem of level 7 is chosen at the start.
    const gems = (playerData.bag.getEquipGemListByType(part) ?? []).toSorted((a, b) => b.lv - a.lv);
    this.#chosen = gems[0]?.refId ?? 0;
    this.empty.active = gems.length === 0;
    // Hidden without gems, since the choice is then 0 and the request would take that as taking
    // out.
    this.inlayButton.active = gems.length > 0;
    this.#showGems(gems);
  }

  get #gem(): number {
    return playerData.equipUpgrades.getEquipedGemId(this.#part, this.#socket);
  }

  /**
   * Closes the view once the socket holds another gem than at the opening, as its list and choice
   * were made for the old one.
   */
  override refresh(): void {
    if (this.#gem !== this.#before) this.close();
  }

  #showInlaid(): void {
    const gem = sysData.sysEquip.getGemCfgById(this.#gem);
    this.inlaid.active = gem !== undefined;
    if (!gem) return;
    // A count of 1 hides the number; the last argument marks the gem as worn, also for its tips.
    this.inlaidItem.setData(gem.type, gem.lv, 1, true);
    this.inlaidName.text = gem.name;
    const [name, value] = attrNameAndValue(gem.attr);
    this.inlaidAttr.text = `${name}<color=#BB6C2C>+${value}</color>`;
  }

  /**
   * Draws the whole list again on each tap, so that the row chosen before loses its mark. The same
   * sorted array is passed on, which keeps the order.
   */
  #showGems(gems: readonly HeldGem[]): void {
    this.list.showRows(gems, EquipStoneBagItem, (row, gem, index) => {
      row.selectCallBack = ({ refId }) => {
        this.#chosen = refId;
        this.#showGems(gems);
      };
      row.setData(index, gem, this.#part, this.#socket, gem.refId === this.#chosen);
    });
  }

  /**
   * An identical gem is turned down first, then a closed socket. Neither sends a request.
   */
  onClickInlay(): Promise<void> {
    const { equipUpgrades } = playerData;
    const isSame = this.#chosen === this.#gem;
    if (isSame) this.viewManage.showTips('已镶嵌相同的宝石');
    else if (equipUpgrades.isSocketOpen(this.#part, this.#socket)) return this.#change(this.#chosen);
    else this.viewManage.showTips(`装备${openTips[this.#socket] ?? ''}`);
    return Promise.resolve();
  }

  onClickTakeOut(): Promise<void> {
    // There is no check for an open socket here: a gem can be taken out of one that has closed
    // again.
    return this.#change(0);
  }

  async #request(itemId: number): Promise<void> {
    // Kept in a local, because the view could be given another part while the reply is awaited.
    const part = this.#part;
    const body = { equipType: part, pos: this.#socket, itemId };
    const reply = await gameApi.askOnce(GameRoute.connector_equipHandler_gemSlot, body);
    // Without new part data nothing is changed and the view stays open for another try.
    if (!reply?.info) return;
    const { attr, bag, equipUpgrades } = playerData;
    // Must be read before the update below. The difference goes to the player's total: from 1200
    // to 1350 adds 150, and taking a gem out can make it negative.
    const before = equipUpgrades.getEquipUpgradeFight(part);
    void bag.resultData(reply.consumeItems);
    void bag.resultData(reply.rewards);
    equipUpgrades.updateEquipUpgradeInfo(part, reply.info);
    attr.addOrreduce(equipUpgrades.getEquipUpgradeFight(part) - before);
    // Sent after the update, since listeners such as the inlay panel draw from playerData.
    overallEventTarget.emit('ChangeEquipGemWear', part);
    tellRed(RedPointType.equip);
    void audioManage.playOneShot('sound/sound_11');
    // The view may have gone during the request, for instance closed by refresh.
    if (this.valid) this.close();
  }
}
