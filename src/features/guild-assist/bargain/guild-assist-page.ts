import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { ScrollView } from '#engine/ui/scroll-view';
import type { BargainHelp } from '#messages/records/guild-assist';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { GuildAssistState } from '#state/public-def/guild';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getSecond, showPropSourceView } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import type { GuildAssistView } from './guild-assist-view';
import { showPack } from './pack-slots';

/** Seconds that an invitation to bargain stands. */
const INVITATION = 300;

/** Share of the full price from which on a help counts as great. */
const GREAT = 0.05;

/** The pack of the day over its falling price. */
export class GuildAssistPage extends Component {
  label_assist = ref(Label);
  /** The price now, and the full one. */
  label_price2 = ref(Label);
  label_origin = ref(Label);
  label_help = ref(Label);
  btn_buy = ref(Node);
  /** Shown in place of the buttons once the player has done it. */
  node_buy = ref(Node);
  btn_assist = ref(Node);
  node_assist = ref(Node);
  /** Others have brought the price down before him. */
  node_full = ref(Node);
  /** Nobody has bargained yet. */
  node_tips = ref(Node);
  list_item = refs(PropItem);
  scr = ref(ScrollView);
  item = ref(Prefab);
  view!: GuildAssistView;
  #list: XScrollView | null = null;
  #shown = 0;

  refresh(): void {
    const { guildAssist } = playerData;
    const info = guildAssist.assistHelpInfo;
    if (!this.valid) return;
    showPack(this.list_item);
    if (!info) return;
    const { totalPrice, curPrice, helpNum, helpMax, buy, help, totalScore } = info;
    this.label_price2.text = String(curPrice);
    this.label_origin.text = `原价${totalPrice}`;
    this.label_help.text = `已砍${helpNum}/${helpMax}刀`;
    this.label_assist.text = this.#scoreText(totalScore);
    const isFull = helpNum >= helpMax;
    this.btn_assist.active = help === 0 && !isFull;
    this.node_assist.active = help !== 0;
    this.node_full.active = help === 0 && isFull;
    this.btn_buy.active = buy === 0;
    this.node_buy.active = buy !== 0;
    this.#showHelps(guildAssist.helpList, totalPrice);
  }

  /** How active the guild has to be for more in tomorrow's pack. */
  #scoreText(score: number): string {
    const next = sysData.sysGuild.getGuildActiveRewardUnlockRR().find(needed => needed > score);
    return next ? `昨日公会活跃${score}，达到${next}礼包再加1件` : `昨日公会活跃${score}，礼包已装满`;
  }

  #showHelps(helps: readonly BargainHelp[], totalPrice: number): void {
    this.node_tips.active = helps.length === 0;
    this.#list ??= new XScrollView(this.scr);
    this.#list.showRows([...helps], this.item, GuildAssistLogItem, (row, { name = '', cut = 0 }) =>
      row.setData(name, cut, cut >= totalPrice * GREAT),
    );
    // The latest stands last.
    if (helps.length > this.#shown) this.scheduleOnce(() => this.scr.scrollToBottom());
    this.#shown = helps.length;
  }

  async onClickAssist(): Promise<void> {
    await playerData.guildAssist.requestAssistHelp();
    this.#tell(GuildAssistState.helped);
  }

  async onClickBuy(): Promise<void> {
    const { guildAssist, bag } = playerData;
    if (bag.getAmount(ItemIdStatic.ItemIdGold) < guildAssist.getGuildAssistPrice()) {
      showPropSourceView(ItemIdStatic.ItemIdGold);
      return;
    }
    await guildAssist.requestAssistBuyGoods();
    this.#tell(GuildAssistState.bought);
  }

  #tell(state: number): void {
    overallEventTarget.emit('GuildAssistStateChange', { state });
    if (this.valid) this.refresh();
  }

  onClickInvite(): void {
    invite();
  }

  onClickLog(): void {
    openLog(0);
  }
}

/** 0: who bargains today, 1: how active everybody was yesterday. */
export function openLog(page: number): void {
  viewManage.open('view/guildLogView', view => view.initPage(page));
}

/** The other members are asked to bargain, too. */
export function invite(): void {
  const data = { expireTime: getSecond() + INVITATION };
  sysData.sysChat.openShareModeChatView(ChatMsgType.GUILD_ASSIST, { data });
}

/** Who has taken how much off the price. */
export class GuildAssistLogItem extends Component {
  text = ref(RichText);

  setData(name: string, amount: number, isGreat: boolean): void {
    const wording = isGreat ? '<color=#c7712c>劲爆优惠</color>' : '优惠';
    const who = `<color=#c7712c>${escapeRichText(name)}</color>`;
    this.text.text = `<b>${who}砍价成功,带来${wording}<img src='emoji/gem-stone'/>${amount}</b>`;
  }
}
