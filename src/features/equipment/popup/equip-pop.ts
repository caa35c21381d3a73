import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Toggle } from '#engine/ui/toggle';
import type { Equip } from '#messages/records/equipment';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import { _ObjType } from '#ui/widgets/stats-item';
import { EquipSell } from '../../role/role-data';
import { partOf } from '../equip-data';
import { BetterDropGuide, NewDropGuide } from '../neighbours';
import type { BoxOpening, OpenedBoxes } from '../screen/box-opening';
import { CompareCard } from './compare-card';
import { EquipItemAny } from './equip-item-any';

/** Why the popup shows a drop: the first or the next one, after a sale, after a tap, or because an old piece came back. */
export const _InitView = { init: 'init', sell: 'sell', click: 'click', update: 'update' } as const;
export type _InitView = (typeof _InitView)[keyof typeof _InitView];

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
  newDropGuide = optional(NewDropGuide);
  betterDropGuide = optional(BetterDropGuide);

  /** Of the drop that is shown, and of the worn piece beside it. */
  newid = 0;
  id = 0;
  data: Equip | null = null;
  /** What wearing it would do to the fight score. */
  zlnum = 0;
  equipView!: BoxOpening;
  closeCallback: (() => void) | null = null;
  /** One request at a time: a second tap means the same drop. */
  #isAsking = false;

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

  #showDrop(drop: Equip): void {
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
    this.#levelCards();
  }

  /** They end level, and the buttons mostly stay where they are from one drop to the next. */
  #levelCards(): void {
    const cards = [this.worn, this.dropped].filter(({ node }) => node.active);
    const heights = cards.map(card => card.fitHeight());
    const height = Math.max(LEAST_HEIGHT, ...heights);
    for (const [i, card] of cards.entries()) card.fitHeight(height - heights[i]!);
  }

  #showCards(mode: _InitView): void {
    const { equip } = playerData;
    const drops = equip.getEquipSlot0();
    if (mode === _InitView.sell) this.equipView.initBosAni();
    this.content.node.active = drops.length > 1;
    this.content.showRows(drops.length > 1 ? drops : [], EquipItemAny, (card, drop) => {
      card.selectCallBack = id => this.init(_InitView.click, id);
      card.init(drop, equip.combatCompare(drop.id ?? 0).type, this.newid);
    });
  }

  /** Kind 1 tells of boxes opened while the player was away, any other of a lucky bag. */
  initOpenBoxDesc({ rewards = [], amount = 0 }: OpenedBoxes, kind = 1): void {
    if (rewards.length === 0) return;
    const part = (itemId: number) => {
      const sum = rewards
        .filter(reward => reward.itemId === itemId)
        .reduce((all, { amount = 0 }) => all + amount, 0);
      const icon = sysData.sysItem.getItemCfg(itemId)?.icon;
      return sum > 0 ? ` <img src='${icon}'/>*${changeNumToK(sum, 0)}` : '';
    };
    const what = kind === 1 ? '离线期间，已自动开启' : '开启幸运福袋，消耗';
    const { ItemIdCoin, ItemIdExp } = ItemIdStatic;
    this.descTips.text = `${what}*${changeNumToK(amount, 0)}个${part(ItemIdCoin)}${part(ItemIdExp)}`;
    this.descTips.node.active = true;
  }

  onclickWear(event: unknown): void {
    this.onclickUsed(event, this.id ? 'update' : 'new');
  }

  onclickUsed(_event: unknown, which: string): void {
    if (which === 'sell') this.#switchSell();
    else if (this.#isAsking) return;
    else if (which === 'new') {
      this.newDropGuide?.setGuide3();
      this.#wear(() => this.#goOn(_InitView.init));
    } else if (which === 'update') this.#replace();
  }

  onclickSell(): void {
    if (this.#isAsking) return;
    const { newid } = this;
    const sell = () => this.#sell([newid]);
    if (this.zlnum > 0) confirmByTips(SELLS_BETTER, sell);
    else sell();
  }

  override close(): void {
    const { closeCallback } = this;
    this.closeCallback = null;
    super.close();
    closeCallback?.();
  }

  #replace(): void {
    const { id: old } = this;
    if (playerData.role.getEquipSell() === EquipSell.keep) {
      this.#wear(() => {
        this.equipView.initBosAni();
        this.init(_InitView.update, old);
        this.betterDropGuide?.init1();
      });
      return;
    }
    const wear = () => this.#wear(() => this.#sell([old]));
    if (this.zlnum >= 0) {
      this.betterDropGuide?.nextGuide();
      wear();
    } else confirmByTips(SELLS_BETTER, wear);
  }

  #switchSell(): void {
    const { role } = playerData;
    role.setEquipSell(role.getEquipSell() === EquipSell.sell ? EquipSell.keep : EquipSell.sell);
    this.toggle.checked = role.getEquipSell() === EquipSell.sell;
  }

  #wear(done: () => void): void {
    this.#isAsking = true;
    const { newid, zlnum } = this;
    gameApi.boxApi.dress(newid, ({ code }) => {
      this.#isAsking = false;
      if (code !== MsgCode.OK) {
        void this.#reload();
        return;
      }
      void audioManage.playOneShot('sound/sound_11');
      playerData.equip.wearEquip(newid);
      playerData.attr.addOrreduce(zlnum);
      done();
    });
  }

  #sell(ids: readonly number[]): void {
    this.#isAsking = true;
    gameApi.boxApi.sell(JSON.stringify(ids), result => {
      this.#isAsking = false;
      if (result.code !== MsgCode.OK) {
        void this.#reload();
        return;
      }
      const { rewards } = result.data;
      void audioManage.playOneShot('sound/sound_7');
      playerData.equip.sellEquip(ids);
      if (rewards) {
        void playerData.bag.resultData(rewards, true);
        this.equipView.playDropItem(rewards);
      }
      this.#goOn(_InitView.sell);
    });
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
function compare(id: number, value: number, { attr = {} }: Equip): _ObjType {
  if (playerData.attr.getStatsData(id) === 0) return _ObjType.New;
  const change = value - (attr[id] ?? 0);
  return change > 0 ? _ObjType.Add : change < 0 ? _ObjType.Less : _ObjType.Null;
}
