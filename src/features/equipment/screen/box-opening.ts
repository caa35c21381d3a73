import { tween, tweens } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { scatter } from '#features/drops/drop-item';
import type { EquipRecord } from '#messages/records/equipment';
import type { ItemChange } from '#messages/records/item-change';
import { CCWarn } from '#startup/cc-log';
import { gameApi, replyOf } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { counterOf, showPropSourceView } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { EquipScreen } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { drawPiece } from '../piece-picture';
import type { EquipPop } from '../popup/equip-pop';
import { type OpenedBoxes, OpenedBy } from './opened-boxes';

const { ItemIdBox } = ItemIdStatic;

/** Seconds after which a popup that cannot be loaded is given up. */
const PATIENCE = 5;

/** The lowest quality that is heard. */
const RARE = 4;

/** From the tap on the box to the decision about what dropped. */
export abstract class BoxOpening extends EquipScreen {
  boxnum = ref(Label);
  /** The box. */
  ske = ref(Node);
  /** What comes out of it: a piece on the plate of its quality. */
  diaoluoNode = ref(Node);
  skeicon = ref(Sprite);
  skeiconbg = ref(Sprite);
  /** Behind it, in the colour of its quality. */
  shine = ref(Sprite);
  dropItem = ref(Prefab);
  /** How many drops wait for a decision. */
  stayEquipsCount = ref(Label);
  /** The box may be opened. */
  openType = true;
  /** A request runs, or a drop is on its way to the player. */
  _inOpenningBox = false;
  /** The player has tapped the box while boxes open by themselves. */
  nextOpenBox = false;
  /** Seconds from the reply to the popup. */
  readonly anitime = 2;
  /** The piece that comes out is worth a sound of its own. */
  #isRare = false;

  async openBox(amount: number): Promise<void> {
    this.openType = false;
    this.nextOpenBox = false;
    if (playerData.equip.getEquipSlot0().length > 0) {
      this.toequipPopAny();
      return;
    }
    this._inOpenningBox = true;
    const reply = replyOf(await gameApi.boxApi.openBox(amount));
    if (!reply) {
      await this.#recover();
      return;
    }
    const { equips = [], newAmount, rewards } = reply;
    this.#takeDrops(amount, equips, newAmount);
    if (equips.length > 0) this.scheduleOnce(this.#showDrop, this.anitime);
    else this.#beReady();
    void playerData.bag.resultData(rewards, true);
  }

  /** Boxes have been opened: what was in them comes out. */
  #takeDrops(amount: number, equips: readonly EquipRecord[], newAmount?: number): void {
    const { bag, equip } = playerData;
    void audioManage.playOneShot('sound/sound_6');
    if (equips.length > 0) bag.reducePopNum(ItemIdBox, amount);
    this.checkBoxAmount(newAmount);
    if (equips.length === 0) return;
    equip.drawEquip(equips);
    this.showWaiting();
    this.initSkeIcon(equips[0]?.id ?? 0);
    this.playBoxAni();
    this.skeIconTween();
  }

  /** The server's count holds. */
  checkBoxAmount(amount: number | undefined): void {
    const { bag } = playerData;
    if (amount === undefined || amount === bag.getAmount(ItemIdBox)) return;
    CCWarn('boxes:', bag.getAmount(ItemIdBox), 'server:', amount);
    bag.setPopNum(ItemIdBox, amount);
  }

  #showDrop = (): void => {
    this.#beReady();
    this.offerDrops(null, Greeting.drawn);
  };

  /** Shows the first drop that waits, unless something else is open: then it comes later. */
  toequipPopAny(
    summary: OpenedBoxes | null = null,
    closed: (() => void) | null = null,
    opened: (() => void) | null = null,
  ): void {
    const open = (view: EquipPop) => {
      const isShown = view.node.parent !== null;
      const others = viewManage.getViewCount() - 1 - Number(isShown);
      // Another call may have been faster, and the player has decided.
      const isDecided = playerData.equip.getEquipSlot0().length === 0;
      if (isDecided || others > 0 || viewManage.shortLoadView.node.active) {
        this.#beReady();
        this.offerDrops(summary);
        return;
      }
      view.equipView = this;
      view.init('init');
      const bag = playerData.lucky_box_record;
      if (summary) view.initOpenBoxDesc(summary, OpenedBy.absence);
      else if (bag) view.initOpenBoxDesc(bag, OpenedBy.luckyBag);
      view.closeCallback = closed;
      if (!isShown) {
        view.setEventCallback(event => event === ViewEvent.open && opened?.());
        view.show();
      }
      this.scheduleOnce(this.#beReady, 0.1);
    };
    // Nothing else shall come before it.
    this._inOpenningBox = true;
    this.scheduleOnce(this.#beReady, PATIENCE);
    viewManage.shortLoad(DRD.viewObject.equipPop, open, false);
  }

  /** Drops come up by themselves once, when nothing else wants the player. Then they wait until he asks for them. */
  offerDrops(
    summary: OpenedBoxes | null = null,
    greeting: Greeting = summary ? Greeting.drops : Greeting.finds,
  ): void {
    const { equip } = playerData;
    const show = () => equip.hasNewDrops && this.presentDrop(equip.getEquipSlot0Id()[0], summary);
    if (equip.hasNewDrops) greetings.add(greeting, show);
  }

  presentDrop(equipId = 0, summary: OpenedBoxes | null = null): void {
    this.initSkeIcon(equipId);
    this.toequipPopAny(summary);
    this.skeIconTween();
  }

  showWaiting(): void {
    const count = playerData.equip.getEquipSlot0().length;
    this.stayEquipsCount.text = String(count);
    const badge = this.stayEquipsCount.node.parent;
    if (badge) badge.active = count > 0;
    if (count > 0) return;
    this.diaoluoNode.active = false;
    playerData.lucky_box_record = null;
  }

  // What one sees of it

  /** Puts a piece on the drop's plate. */
  initSkeIcon(id: number): void {
    const equip = playerData.equip.findById(id);
    if (!equip) return;
    const { quality = 0 } = equip;
    drawPiece(equip, this.skeicon, this.skeiconbg);
    this.shine.color = sysData.sysEquip.fingColorId(quality)?.dark.split(',')[0] ?? '';
    this.#isRare = quality >= RARE;
  }

  playBoxAni(): void {
    this.initBosAni();
    tween(this.ske)
      .sequence(shake => shake.to(0.06, { angle: 7 }).to(0.12, { angle: -7 }).to(0.06, { angle: 0 }))
      .repeat(3)
      .to(0.1, { scale: { x: 1.12, y: 0.9 } }, 'quadOut')
      .to(0.15, { scale: 1 }, 'cubicOut')
      .start();
  }

  /** Out of the box, and up over the hero's attributes. */
  skeIconTween(): void {
    const node = this.diaoluoNode;
    tweens.stop(node);
    node.y = 0;
    node.setScale(0.2);
    tween(node)
      .delay(0.8)
      .call(() => {
        node.active = true;
        if (this.#isRare) void audioManage.playOneShot('sound/rare');
      })
      .to(0.45, { y: 176, scale: 1 }, 'cubicOut')
      .start();
  }

  /** The box rests. */
  initBosAni(): void {
    for (const node of [this.ske, this.diaoluoNode]) tweens.stop(node);
    this.ske.angle = 0;
    this.ske.setScale(1);
    this.diaoluoNode.active = false;
    this.showWaiting();
  }

  /** Money and experience fall out of the box and fly to their counters. */
  playDropItem(rewards: readonly ItemChange[] = [], holder = viewManage.layer1): void {
    const middle = holder.fromWorld(this.ske.worldPosition);
    scatter(rewards, holder, this.dropItem, itemId => counterOf(itemId)?.worldPosition, middle);
  }

  #beReady = (): void => {
    this.openType = true;
    this._inOpenningBox = false;
  };

  /** The server may have opened boxes although its answer is lost, or have none where the client saw some. */
  async #recover(): Promise<void> {
    this.#beReady();
    const { bag, equip } = playerData;
    await equip.updateEquip();
    if (!this.valid) return;
    if (equip.getEquipSlot0().length > 0) this.toequipPopAny();
    else if (bag.getAmount(ItemIdBox) < 1) showPropSourceView(ItemIdBox);
  }
}
