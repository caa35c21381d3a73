import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { RankEntry } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { changeNumToK } from '#state/utils';
import { PropItem } from '../../widgets/prop-item';
import { CommonHead } from '../players/common-head';
import { GuildFlag } from '../slots';
import { rankText, VACANT } from './rank-values';

export const CommonDRankType = { GUILD: 1, SELF: 2, AWARD: 3 } as const;
export type CommonDRankType = (typeof CommonDRankType)[keyof typeof CommonDRankType];

export interface RankRow {
  type: CommonDRankType;
  /** One rank, or the first and last of a band; -1 for none. */
  rank: number[];
  /** Absent for a place that nobody holds, and for bands. */
  playerShow?: RankEntry;
  score?: number;
  server?: string;
  items?: readonly ItemPair[];
}

/** A guild or player with the score, or what a band of ranks is rewarded with. */
export class CommonDRankItem extends Component {
  txt_rank = ref(Label);
  playerNode = ref(Node);
  head = ref(CommonHead);
  flag = optional(GuildFlag);
  txt_name = ref(Label);
  txt_server = ref(Label);
  txt_score = ref(Label);
  /** Holds the rewards, which may be more than fit. */
  itemNode = ref(Node);
  itemParent = ref(Node);

  init({ type, rank, playerShow, score = 0, server = '', items = [] }: RankRow, condition = ''): void {
    const isAward = type === CommonDRankType.AWARD;
    this.txt_rank.text = rank.length > 1 ? rank.join('-') : rankText(rank[0]);
    this.playerNode.active = !isAward;
    this.itemNode.active = isAward && items.length > 0;
    PropItem.showItems(this.itemParent, items);
    const isGuild = type === CommonDRankType.GUILD;
    const isPlaceholder = !!playerShow && (playerShow.id ?? 0) < 0;
    const player = isPlaceholder ? undefined : playerShow;
    this.head.node.active = !!player && !isGuild;
    if (this.flag) this.flag.node.active = !!player && isGuild;
    this.txt_score.text = player ? changeNumToK(score, 1) : '';
    this.txt_server.node.active = !!player && server !== '';
    this.txt_server.text = `[${server}]`;
    if (!player) {
      const value = playerShow?.value ?? 0;
      // The condition is written in two lines, for the podium.
      this.txt_name.text = value > 0 ? condition.replace('\n', '').replace('#{1}', String(value)) : VACANT;
      return;
    }
    const { id, head, role_type, serverId, skins = {} } = player;
    this.txt_name.text = plainText((isGuild ? player.guildName : player.name) ?? '');
    if (isGuild) this.flag?.init(player.guildFlag1 ?? 0, player.guildFlag2 ?? 0);
    else this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
  }
}
