/*
 * Draws one line of the ranking in one of three forms: a guild with its flag, a player with a
 * head, or a range of places with its rewards. `init` takes a plain `RankRow`, shows the place
 * first, then switches nodes on and off by `type`. A reward row ends there, while the other two go
 * on to fill in name, server and score.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import type { MapRankEntry } from '#messages/records/guild-map';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { CommonHead } from '#ui/common/players/common-head';
import { PropItem } from '#ui/widgets/prop-item';

/** What a row shows. */
export const GvgRankType = { GUILD: 0, SELF: 1, AWARD: 2 } as const;

export interface RankRow {
  /** One of `GvgRankType`. */
  type: number;
  /** One place, or the first and the last. */
  rank: number | readonly [first: number, last: number];
  /**
   * Missing for a place nobody holds, and for reward rows.
   */
  playerShow?: MapRankEntry;
  score?: number;
  server?: string;
  items?: readonly ItemPair[];
}

/** A guild, a player, or what some places bring. */
export class GvgRankItem extends Component {
  commonHead = ref(CommonHead);
  flag = ref(GuildFlagItem);
  rankIcons = refs(Node);
  rank = ref(Label);
  score = ref(Label);
  server = ref(Label);
  nick = ref(Label);
  awardNode = ref(Node);
  awardDisableNode = refs(Node);

  init(row: RankRow): void {
    const { type, rank, playerShow, score = 0, server = '', items = [] } = row;
    this.#showRank(rank);
    const isAward = type === GvgRankType.AWARD;
    // These nodes make no sense beside rewards. Both states are set, so that an item used before
    // for another type comes out right.
    for (const node of this.awardDisableNode) node.active = !isAward;
    this.awardNode.active = isAward;
    this.commonHead.node.active = type === GvgRankType.SELF;
    this.flag.node.active = type === GvgRankType.GUILD;
    if (isAward) {
      for (const [i, node] of this.awardNode.children.entries()) {
        const item = items[i];
        node.active = !!item;
        if (item) node.getComponent(PropItem)?.setData(item);
      }
      // Labels and head keep their old contents for a reward row.
      return;
    }
    const {
      id,
      head,
      skins = {},
      role_type,
      serverId,
      name,
      guildName,
      guildFlag1,
      guildFlag2,
    } = playerShow ?? {};
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.flag.init(guildFlag1 ?? 0, guildFlag2 ?? 0);
    this.score.text = `积分：${score}`;
    this.nick.text = (type === GvgRankType.GUILD ? guildName : name) ?? '';
    this.server.text = server;
  }

  /**
   * Takes a single place or a range. Place 2 shows the second icon, place 12 with three icons
   * shows "12", and [4, 10] shows "4-10". A place of 0 or below reads as not ranked.
   */
  #showRank(rank: RankRow['rank']): void {
    // A range becomes 0, which matches no icon, so it falls through to the text.
    const place = typeof rank === 'number' ? rank : 0;
    const hasIcon = place >= 1 && place <= this.rankIcons.length;
    for (const [i, node] of this.rankIcons.entries()) node.active = i === place - 1;
    this.rank.node.active = !hasIcon;
    this.rank.text = typeof rank === 'number' ? (rank > 0 ? String(rank) : '未上榜') : rank.join('-');
  }
}
