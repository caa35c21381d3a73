/*
 * Shows two rankings, by weight and by count, loaded page by page as the player scrolls down. The
 * entries gather in ranks, whose length decides which page is asked for next, so it must be
 * emptied before the other ranking is loaded. Replies pass a check that they still belong to the
 * latest load before they touch the list.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import type { FishRank } from '#messages/cross/cross-fishing-handler';
import { gameApi, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { FishingPropItem } from './fishing-prop-item';

/**
 * These are the numbers that the tabs send; the server counts its types from 1, which typeOf
 * allows for.
 */
const RankTab = { Weight: 0, Count: 1 } as const;
type RankTab = (typeof RankTab)[keyof typeof RankTab];

const typeOf = (tab: RankTab) => (tab === RankTab.Weight ? 1 : 2);

/** Entries that are asked for at once. */
const PAGE = 10;

export class FishingRankItem extends Component {
  comItem = ref(FishingPropItem);
  comHead = ref(CommonHead);
  txtPlace = ref(Label);
  txtName = ref(Label);
  txtValue = ref(Label);
  txtPlayer = ref(Label);

  setData({ fishId = 0, playerInfo = {} }: FishRank, index: number, type: number): void {
    const { id, head, skins, role_type, serverId, name = '', valueStr = '' } = playerInfo;
    // The weight is passed as 0 to hide it in the cell, since the value has a label of its own.
    this.comItem.setData4Rank({ fishId, fishCount: 1, fishWeight: 0 });
    this.comHead.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    // Pages are joined into one list, so the first entry of the second page has index 10 and place
    // 11.
    this.txtPlace.text = String(index + 1);
    this.txtName.text = sysData.sysFishing.fish.get(fishId)?.name ?? '';
    this.txtValue.text =
      type === 1 ? sysData.sysFishing.txtWeightUnit(Number.parseInt(valueStr, 10) || 0) : `${valueStr}次`;
    this.txtPlayer.text = plainText(name);
  }
}

/** Who has caught the heaviest fish, and the most. */
export class FishingRankView extends ViewObject {
  toggleContainer = refs(Toggle);
  svList = ref(ScrollView);
  pfRank = ref(Prefab);
  nodeEmpty = ref(Node);
  curTab: RankTab = RankTab.Weight;
  ranks: FishRank[] = [];
  /** Of all that there are. */
  total = 0;
  startPos = 0;
  #list!: XScrollView;
  /** A page is on its way. */
  #isPaging = false;

  override onLoad(): void {
    this.#list = new XScrollView(this.svList);
    // Further pages hang on this event; the first one is asked for in start.
    this.svList.node.on('scroll-to-bottom', this.onScrollToBottom, this);
  }

  override start(): void {
    void this.reqRank();
  }

  /** The first page may have been lost. */
  override refresh(): void {
    if (this.ranks.length === 0) void this.reqRank(this.curTab);
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  /** A page that comes when the player is at the other list is of no use any more. */
  async reqRank(tab: RankTab = RankTab.Weight): Promise<void> {
    this.curTab = tab;
    this.#isPaging = true;
    const isWanted = beginLoad(this);
    // Places start at 1 and include both ends: with nothing loaded this asks for 1 to 10, with 10
    // loaded for 11 to 20.
    const from = this.ranks.length;
    const result = await gameApi.fishingApi.reqOnRankGet(typeOf(tab), from + 1, from + PAGE);
    // An outdated reply leaves before the flag is cleared, because the flag now belongs to the
    // newer load.
    if (!this.valid || !isWanted()) return;
    // Cleared before the reply is examined, so that after a refusal scrolling can ask for the page
    // again.
    this.#isPaging = false;
    const reply = replyOf(result);
    if (!reply) return;
    this.startPos = from;
    this.total = reply.totalLen ?? 0;
    this.ranks.push(...(reply.list ?? []));
    this.#show();
  }

  #show(): void {
    this.nodeEmpty.active = this.ranks.length === 0;
    this.#list.showRows(this.ranks, this.pfRank, FishingRankItem, (row, rank, index) =>
      row.setData(rank, index, typeOf(this.curTab)),
    );
  }

  onScrollToBottom(): void {
    // With 20 of 35 loaded, the next page is wanted; with 35 of 35, or while a page is under way,
    // nothing happens.
    if (!this.#isPaging && this.ranks.length < this.total) void this.reqRank(this.curTab);
  }

  toggleClick(_event: unknown, tab: string): void {
    const chosen = Number(tab) as RankTab;
    if (chosen === this.curTab) return;
    // Emptied before reqRank, which counts its first place from the length of ranks. With total at
    // 0 as well, a scroll event in between asks for nothing.
    this.ranks = [];
    this.total = 0;
    this.startPos = 0;
    this.#list.clear();
    this.svList.scrollToTop();
    void this.reqRank(chosen);
  }
}
