/*
 * Draws the sprite screen from `playerData.soulSpriteData` and passes the player's taps and drops
 * on to it. The view keeps no copy of the seats: data methods change the lists and emit events,
 * and the handlers set in `onLoad` answer with `updateInfo`, which refills the seats from those
 * lists, or with the lighter `updateCalls`, which touches only call buttons and red points. Seats
 * get a reference back to this view, so that a carried sprite can find the seat under it. Bag
 * seats live in one of two containers, chosen by their number, and are reached through `#bag`.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { ScrollView } from '#engine/ui/scroll-view';
import { getSecondsUntilEndOfDay } from '#startup/c-util';
import { groupOf } from '#state/activities';
import { audioManage } from '#state/audio-manage';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { EquipButton, Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { openHelpWindow, revealNum, showRedPoint, timeConvert } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { Price } from '#ui/kit/price';
import { RowList, showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { SoulCall } from '../rows';
import { emptySeat, FIGHT_SEATS } from '../seats';
import { SoulSpriteSeatType } from '../sys-soul-sprite';
import { SoulSpriteSeatItem } from './soul-sprite-seat-item';

/** The group of sprints that pay for the use of sprites' things. */
const SPRINT = 1009;

/** Seats of the bag that the screen has room for; more of them scroll. */
const IN_SIGHT = 15;

/**
 * The position in this list is also the index into `callButtons`, `ownCunts` and `freeNodes`, so
 * its order has to match the order of the nodes there.
 */
const CALLS = [SoulCall.plain, SoulCall.fine, SoulCall.great] as const;

/** The hero's companions: those that fight, those in the bag, and the calls for more. */
export class SoulSpriteMainView extends FullScreenView {
  quatity1 = ref(QuantityItem);
  quatity2 = ref(QuantityItem);
  fightItems = refs(SoulSpriteSeatItem);
  bagNode = ref(Node);
  /** Takes the place of `bagNode` if there are more seats than fit. */
  bagList = ref(RowList);
  /** Until the next free calls. */
  timeNode = ref(Node);
  txtTime = ref(Label);
  callButtons = refs(Price);
  /** Free calls that are left, by type. */
  ownCunts = refs(Label);
  freeNodes = refs(Node);
  btnCollect = ref(Node);
  /** Leads to the gifts of the sprites' sprint, while it runs. */
  libaoNode = ref(Node);
  /** What the sprites in the fight give the hero. */
  tips = ref(Label);

  /** For the guide: a sprite has been dropped on that seat; on any seat. */
  hcFinishCallback: ((slot: number) => void) | null = null;
  szFinishCallback: (() => void) | null = null;

  #call = oneAtATime((type: number) => playerData.soulSpriteData.onCallSoulSprite(type));

  override onLoad(): void {
    const { levelUpItem } = sysData.sysSoulSprite.soulSpriteParametersRef;
    this.quatity1.init(ItemIdStatic.ItemIdGold);
    this.quatity2.init(levelUpItem);
    const on = overallEventTarget.onFor(this);
    // The redraw has to come before the effect: `initData` resets the seat and switches its effect
    // nodes off, so an effect started first would vanish at once.
    on('SoulSpriteCallNew', slot => {
      this.updateInfo();
      void audioManage.playOneShot('sound/sound_6');
      this.seatAt(slot)?.playCallEffect();
    });
    // The slot is that of the seat which keeps the merged sprite, not of the one that has been
    // emptied.
    on('SoulSpriteMerge', slot => {
      this.updateInfo();
      void audioManage.playOneShot('sound/sound_7');
      this.seatAt(slot)?.playEffect();
      this.seatAt(slot)?.scaleModel();
    });
    for (const event of [
      'SoulSpriteUpLv',
      'SoulSpretUnlock',
      'ActiveSoulSpriteCollect',
      'ChangeFuncIcon',
    ] as const)
      on(event, () => this.updateInfo());
    // Items and free calls change prices, counts and red points but not who sits where, so the
    // seats are not filled anew.
    for (const event of ['BagItemChange', 'UpdateFuncEntranceRed'] as const)
      on(event, () => this.scheduleOnce(this.updateCalls));
  }

  override onDestroy(): void {
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.wuhun);
  }

  /**
   * Draws what is already known, then asks the server. Its answer comes back as 'ChangeFuncIcon',
   * which `onLoad` has tied to `updateInfo`, so the promise needs no handling here.
   */
  override start(): void {
    this.updateInfo();
    countDown(this.txtTime, getSecondsUntilEndOfDay, left => `${timeConvert(left)}后获得免费召唤`);
    void playerData.soulSpriteData.getSoulSpriteInfo();
  }

  /**
   * Tells the container by which node is active. `updateInfo` therefore sets both `active` flags
   * before it fills the seats.
   */
  get #bag(): Node {
    return this.bagList.node.active ? this.bagList.content : this.bagNode;
  }

  /** One for each seat that can be had. */
  get bagItems(): SoulSpriteSeatItem[] {
    return this.#bag.children.map(node => node.getComponent(SoulSpriteSeatItem)!);
  }

  /**
   * One search covers both kinds, because fight seats have negative slots and bag seats positive
   * ones.
   */
  seatAt(slot: number): SoulSpriteSeatItem | undefined {
    return [...this.fightItems, ...this.bagItems].find(seat => seat.slot === slot);
  }

  updateInfo(): void {
    const { soulSpriteData } = playerData;
    for (const [i, seat] of this.fightItems.entries()) {
      seat.soulMainView = this;
      seat.initData(i, soulSpriteData.seatAt(FIGHT_SEATS[i]!), SoulSpriteSeatType.Fight);
    }
    const { packNumbers, packUnlock } = sysData.sysSoulSprite.soulSpriteParametersRef;
    // Seats still to be bought get a place too. With 10 open at first and 4 prices there are slots
    // 1 to 14, which fit; with 6 prices there are 16, more than `IN_SIGHT`, and the scrolling list
    // takes over.
    const slots = Array.from({ length: packNumbers + packUnlock.length }, (_, i) => i + 1);
    const areInSight = slots.length <= IN_SIGHT;
    this.bagNode.active = areInSight;
    this.bagList.node.active = !areInSight;
    showRows(this.#bag, this.bagList.row, slots, SoulSpriteSeatItem, (seat, slot, i) => {
      const entry = soulSpriteData.bagSlotList.find(each => each.slot === slot);
      seat.soulMainView = this;
      seat.list = areInSight ? null : this.bagList.getComponent(ScrollView);
      // A seat without an entry is passed on with slot 0. It still shows its number, taken from
      // the index, but `dropOn` refuses it as a target because of that 0.
      seat.initData(i, entry ?? emptySeat(0), SoulSpriteSeatType.Bag);
    });
    const attrs = soulSpriteData.getFightOnAttrs();
    const texts = attrs.map(({ id, num }) => `${sysData.sysEquip.attrName(id)}+${revealNum(id, num)}`);
    this.tips.text = texts.join('  ') || '把魂灵拖到上方的席位，让它陪伴战斗';
    showRedPoint(this.btnCollect, soulSpriteData.getAllCollectRedPoint());
    this.libaoNode.active = this.#sprint !== undefined;
    this.updateCalls();
  }

  /**
   * Also run on its own between redraws, so it reads the counts and the bag afresh. It is an arrow
   * field because it is handed to `scheduleOnce` without its object.
   */
  updateCalls = (): void => {
    const { soulSpriteData } = playerData;
    for (const [i, type] of CALLS.entries()) {
      const row = sysData.sysSoulSprite.getSoulSpriteSummonCfg(type);
      const button = this.callButtons[i];
      if (!row || !button) continue;
      // The great call always takes its item.
      const free = type === SoulCall.great ? 0 : (soulSpriteData.getCallSoulInfo(type)?.count ?? 0);
      const hasItem = playerData.bag.getAmount(row.costItem) > 0;
      // Free calls come before items, and items before gold. With 2 free calls left the button
      // shows free even if the item is in the bag; with none left, no item and a `cost` of 0, it
      // shows one item as the price, since gold is not accepted there.
      if (free > 0) button.showFree();
      else if (hasItem || row.cost === 0) button.show(row.costItem, 1);
      else button.show(ItemIdStatic.ItemIdGold, row.cost, false);
      this.ownCunts[i]!.text = `免费${free}次`;
      this.freeNodes[i]!.active = free > 0;
      showRedPoint(button.node, soulSpriteData.getCallRed(type));
    }
    // Whether a level can be paid for depends on the bag as well, so the fight seats' red points
    // follow here.
    for (const seat of this.fightItems) seat.updateRedPoint();
  };

  /**
   * Undefined while no such sprint runs, which also hides `libaoNode`, the way to `onclickGift`.
   */
  get #sprint(): number | undefined {
    const running = [...playerData.activityData.activityMap.values()];
    const isOurs = ({ actId, actType }: (typeof running)[number]) =>
      actType === ACTIVITY_MODE_TYPE.RANK && groupOf(actId) === SPRINT;
    return running.find(isOurs)?.actId;
  }

  // Buttons

  onclickGift(): void {
    sysData.sysFuncOpen.goHome(Functions.ACTIVITY, this.#sprint);
  }

  onclickShop(): void {
    sysData.sysFuncOpen.goHome(Functions.GOODS_SHOP);
  }

  /**
   * The button hands over its type as text, while the tables and the server request use numbers.
   */
  onclickCall(_event: ClickEvent, type: string): Promise<void> {
    return this.#call(Number(type));
  }

  onclickCollect(): void {
    this.viewManage.shortLoad('view/soul/soul_collect', view => void view.show(this));
  }

  onclickProbability(): void {
    this.viewManage.open('view/soul/soul_probability');
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.soulSprite);
  }
}
