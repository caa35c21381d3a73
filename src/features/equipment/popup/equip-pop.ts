import { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { Widget } from '#engine/ui/widget';
import type { EquipRecord } from '#messages/records/equipment';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import { _ObjType } from '#ui/widgets/stats-item';
import { EquipSell } from '../auto/settings';
import { partOf } from '../equip-data';
import type { BoxOpening } from '../screen/box-opening';
import { amountWon, type OpenedBoxes, OpenedBy, openedByText } from '../screen/opened-boxes';
import { BetterDropGuide, NewDropGuide } from '../slots';
import { CompareCard } from './compare-card';
import { EquipItemAny } from './equip-item-any';

/** Why the popup shows a drop: the first or the next one, after a sale, after a tap, or because an old piece came back. */
export const _InitView = { init: 'init', sell: 'sell', click: 'click', update: 'update' } as const;
export type _InitView = (typeof _InitView)[keyof typeof _InitView];

/** From the middle of the screen down to the lower edge, so that the buttons stay in place from drop to drop. */
const FOOT = 585;
/** That edge from the one of a low screen, and how far the title stands out above the window. */
const MARGIN = 20;
const HEAD = 38;

/** Of a card: that of a piece with four attributes. */
const LEAST_HEIGHT = 500;

/** Row of the window-tips table: the better piece would be sold. */
const SELLS_BETTER = 30_001;

/** What has dropped, beside the worn piece: to be worn or sold. */
export class EquipPop extends ViewObject {
  worn = ref(CompareCard);
  dropped = ref(CompareCard);
  /** Whether a replaced piece is sold. */
  toggle = ref(Toggle);
  price = ref(Label);
  /** All drops, when there are several. */
  content = ref(RowList);
  descTips = ref(RichText);
  /** Grounds of the buttons. The wiser choice is golden. */
  sellGround = ref(Sprite);
  wearGround = ref(Sprite);
  gold = ref(SpriteFrame);
  blue = ref(SpriteFrame);
  newDropGuide = optional(NewDropGuide);
  betterDropGuide = optional(BetterDropGuide);

  /** Of the drop that is shown, and of the worn piece beside it. */
  newid = 0;
  id = 0;
  data: EquipRecord | null = null;
  /** What wearing it would do to the fight score. */
  zlnum = 0;
  equipView!: BoxOpening;
  closeCallback: (() => void) | null = null;
  /** All buttons mean the same drop: the first one tapped decides. */
  #decide = oneAtATime((how: () => Promise<void>) => how());
  /** What a sale brings flies behind the window, and covers neither the next drop's values nor its buttons. */
  #behind = new Node('behind');

  override onLoad(): void {
    this.node.insertChild(this.#behind, this.node.child('dialog')?.siblingIndex ?? 0);
  }

  override onEnable(): void {
    this.node.child('dialog')?.on('size-changed', this.#place);
    this.#place();
  }

  /** With many attributes it stands lower, so that its title can be seen. */
  #place = (): void => {
    const dialog = this.node.child('dialog');
    const place = dialog?.getComponent(Widget);
    if (!dialog || !place) return;
    const { visibleHeight } = screen;
    const usual = Math.max(MARGIN, visibleHeight / 2 - FOOT);
    place.centerY = null;
    place.bottom = Math.max(0, Math.min(usual, visibleHeight - HEAD - dialog.height));
  };

  override onDisable(): void {
    this.node.child('dialog')?.off('size-changed', this.#place);
    this.#behind.destroyAllChildren();
  }

  override isInstance(): boolean {
    return true;
  }

  override getViewName(): string {
    return 'EquipPop';
  }

  /** Without an id it shows the first drop that waits. */
  init(mode: _InitView, id = 0): void {
    const { equip } = playerData;
    this.descTips.node.active = false;
    this.equipView.nextOpenBox = false;
    this.newid = id || (equip.getEquipSlot0Id()[0] ?? 0);
    this.data = equip.findById(this.newid) ?? null;
    if (!this.data) return;
    this.#showDrop(this.data);
    this.#showCards(mode);
  }

  #showDrop(drop: EquipRecord): void {
    const worn = playerData.equip.getBuyType(partOf(drop));
    this.zlnum = playerData.equip.combatCompare(this.newid).num;
    this.id = worn?.id ?? 0;
    this.worn.node.active = worn !== undefined;
    this.toggle.node.active = worn !== undefined;
    this.toggle.checked = playerData.role.getEquipSell() === EquipSell.sell;
    const coins = sysData.sysEquip.getSalePrice(drop).find(([itemId]) => itemId === ItemIdStatic.ItemIdCoin);
    this.price.text = changeNumToK(coins?.[1] ?? 0, 1);
    if (worn) {
      this.worn.show(worn, '当前装备');
      this.dropped.show(drop, '新掉落', (attribute, value) => compare(attribute, value, worn));
      if (this.zlnum >= 0) this.scheduleOnce(() => this.betterDropGuide?.init(), 0.1);
    } else {
      this.dropped.show(drop, '新掉落', () => _ObjType.Add);
      this.newDropGuide?.init();
    }
    this.dropped.showChange(this.zlnum);
    const isBetter = this.zlnum > 0;
    this.wearGround.frame = isBetter ? this.gold : this.blue;
    this.sellGround.frame = isBetter ? this.blue : this.gold;
    this.#levelCards();
  }

  /** They end level. */
  #levelCards(): void {
    const cards = [this.worn, this.dropped].filter(({ node }) => node.active);
    const heights = cards.map(card => card.fitHeight());
    const height = Math.max(LEAST_HEIGHT, ...heights);
    for (const [i, card] of cards.entries()) card.fitHeight(height - heights[i]!);
  }

  #showCards(mode: _InitView): void {
    const { equip } = playerData;
    const drops = equip.getEquipSlot0();
    equip.lookThrough();
    if (mode === _InitView.sell) this.equipView.initBosAni();
    this.content.node.active = drops.length > 1;
    this.content.showRows(drops.length > 1 ? drops : [], EquipItemAny, (card, drop) => {
      card.selectCallBack = id => this.init(_InitView.click, id);
      card.init(drop, equip.combatCompare(drop.id ?? 0).type, this.newid);
    });
  }

  /** `kind` is one of `OpenedBy`. */
  initOpenBoxDesc(opened: OpenedBoxes, kind: number = OpenedBy.absence): void {
    const { rewards = [], amount = 0 } = opened;
    if (rewards.length === 0) return;
    const part = (itemId: number) => {
      const sum = amountWon(opened, itemId);
      const icon = sysData.sysItem.getItemCfg(itemId)?.icon;
      return sum > 0 ? ` <img src='${icon}'/>*${changeNumToK(sum, 0)}` : '';
    };
    const { ItemIdCoin, ItemIdExp } = ItemIdStatic;
    this.descTips.text = `${openedByText(kind)}*${changeNumToK(amount, 0)}个${part(ItemIdCoin)}${part(ItemIdExp)}`;
    this.descTips.node.active = true;
  }

  onclickWear(event: unknown): Promise<void> | undefined {
    return this.onclickUsed(event, this.id ? 'update' : 'new');
  }

  onclickUsed(_event: unknown, which: string): Promise<void> | undefined {
    if (which === 'sell') this.#switchSell();
    else if (which === 'new') {
      this.newDropGuide?.setGuide3();
      return this.#wear(() => this.#goOn(_InitView.init));
    } else if (which === 'update') return this.#replace();
    return undefined;
  }

  onclickSell(): Promise<void> | undefined {
    const { newid } = this;
    const sell = () =>
      this.#decide(async () => {
        // It may have been put on before the player confirmed.
        if (playerData.equip.getEquipSlot0Id().includes(newid)) await this.#sell([newid]);
      });
    if (this.zlnum <= 0) return sell();
    confirmByTips(SELLS_BETTER, sell);
    return undefined;
  }

  override close(): void {
    const { closeCallback } = this;
    this.closeCallback = null;
    super.close();
    closeCallback?.();
  }

  #replace(): Promise<void> | undefined {
    const { id: old } = this;
    if (playerData.role.getEquipSell() === EquipSell.keep) {
      return this.#wear(() => {
        this.equipView.initBosAni();
        this.init(_InitView.update, old);
        this.betterDropGuide?.init1();
      });
    }
    // The next drop need not wait for the price of the old piece.
    const wear = () =>
      this.#wear(() => {
        void this.#sell([old], true);
      });
    if (this.zlnum >= 0) {
      this.betterDropGuide?.nextGuide();
      return wear();
    }
    confirmByTips(SELLS_BETTER, wear);
    return undefined;
  }

  #switchSell(): void {
    const { role } = playerData;
    role.setEquipSell(role.getEquipSell() === EquipSell.sell ? EquipSell.keep : EquipSell.sell);
    this.toggle.checked = role.getEquipSell() === EquipSell.sell;
  }

  #wear(done: () => unknown): Promise<void> {
    return this.#decide(async () => {
      const { newid, zlnum } = this;
      const { code } = await gameApi.boxApi.dress(newid);
      if (code !== MsgCode.OK) {
        await this.#reload();
        return;
      }
      void audioManage.playOneShot('sound/sound_11');
      playerData.equip.wearEquip(newid);
      playerData.attr.addOrreduce(zlnum);
      await done();
    });
  }

  async #sell(ids: readonly number[], isSure = false): Promise<void> {
    const take = () => {
      playerData.equip.sellEquip(ids);
      this.#goOn(_InitView.sell);
    };
    const selling = gameApi.boxApi.sell(JSON.stringify(ids));
    if (isSure) take();
    const result = await selling;
    if (result.code !== MsgCode.OK) {
      await this.#reload();
      return;
    }
    const { rewards } = result.data;
    void audioManage.playOneShot('sound/sound_7');
    if (!isSure) take();
    if (rewards) {
      void playerData.bag.resultData(rewards, true);
      this.equipView.playDropItem(rewards, this.node.parent ? this.#behind : undefined);
    }
  }

  /** To the next drop, if there is one. */
  #goOn(mode: _InitView): void {
    if (playerData.equip.getEquipSlot0().length > 0) {
      this.init(mode);
      return;
    }
    this.equipView.initBosAni();
    this.close();
  }

  /** After a failed request nobody knows what was done: the server does. */
  async #reload(): Promise<void> {
    await playerData.equip.updateEquip();
    if (!this.valid) return;
    this.equipView.initBosAni();
    this.close();
  }
}

/** An attribute that the player lacks altogether is new. */
function compare(id: number, value: number, { attr = {} }: EquipRecord): _ObjType {
  if (playerData.attr.getStatsData(id) === 0) return _ObjType.New;
  const change = value - (attr[id] ?? 0);
  return change > 0 ? _ObjType.Add : change < 0 ? _ObjType.Less : _ObjType.Null;
}
