/*
 * Shows the day's ranking by damage, and beside it the rewards for each band of places with the
 * one the player would get now. The view fills the preview at once as if the player had no place,
 * asks the server for the list, and then fills the preview again with the player's own rank.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { CommonRankItem } from '#ui/common/ranks/common-rank-item';
import { RankRewardItem } from '#ui/common/ranks/rank-reward-item';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

/** What the places of a day bring, and which reward the player would get now. */
export class CopyAbyssRewardPreview extends Component {
  rows = ref(RowList);
  title = ref(Label);
  txt_rank = ref(Label);
  /** The player has no place that is rewarded. */
  noRank = ref(Node);
  items = ref(Node);

  initView(place = 0): void {
    const bands = sysData.sysCopy.getRankRewardByOpenServer(getServerOpenDay());
    this.rows.showRows(bands, RankRewardItem, (item, band, i) => item.setData(i, band));
    // Both ends of a band count: with bands 1 to 1 and 2 to 5, place 3 finds the second. No match,
    // as for a player without a rank, leaves `own` undefined and switches to the text for no
    // reward.
    const own = bands.findLast(({ section: [first, last] }) => first <= place && place <= last);
    this.noRank.active = !own;
    this.txt_rank.node.active = !!own;
    this.txt_rank.text = `第${place}名`;
    this.title.text = own ? '保持当前排名可获得以下奖励' : '暂无奖励';
    this.items.active = !!own;
    PropItem.showItems(this.items, own?.reward ?? []);
  }
}

/** Places that are shown. */
const PLACES = 50;

/** Who has dealt the most damage today. */
export class CopyAbyssRankView extends FullScreenView {
  ranking = ref(RowList);
  nobody = ref(Node);
  rewards = ref(CopyAbyssRewardPreview);

  override async onLoad(): Promise<void> {
    this.rewards.initView();
    const body = { startPos: 0, endPos: PLACES - 1 };
    const reply = await gameApi.ask(GameRoute.area_areaCopyHandler_bossCopyDamageList, body);
    // The view may have been closed while the answer was on its way, and its nodes must not be
    // touched then.
    if (!reply || !this.valid) return;
    const { list = [], selfRank } = reply;
    this.ranking.showRows(list, CommonRankItem, (item, entry, i) => item.setData(i, entry, '伤害：'));
    this.nobody.active = list.length === 0;
    this.rewards.initView(selfRank);
  }
}
