import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import { __GuildPosType } from '#state/public-def/guild';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { GuildWarStateEnum, Side } from '../kinds';

/** A member has been moved: to which place from which, both from 1, and who it is. */
export type Move = (target: number, own: number, member: PlayerShow) => void;

/** Who leads the guild may change the order as long as members still come and go. */
function canReorder(side: Side): boolean {
  const { phase } = playerData.guildWar;
  const isOpen = phase === GuildWarStateEnum.Sign || phase === GuildWarStateEnum.Adjust;
  return side === Side.own && isOpen && playerData.guild.getSelfPos() === __GuildPosType.hz;
}

/** Somebody who stands on a road. */
export class GuildRoadItem extends Component {
  place = ref(Label);
  head = ref(CommonHead);
  player_name = ref(Label);
  fight = ref(Label);
  moves = ref(Node);
  up = ref(Node);
  down = ref(Node);
  onClickCallBack: Move | null = null;
  #index = 0;
  #member: PlayerShow = {};

  setData(side: Side, index: number, member: PlayerShow, count: number): void {
    const { id, name = '', head, skins, role_type, serverId, fightScore } = member;
    this.#index = index;
    this.#member = member;
    // The first ones of the other guild are not on the list.
    this.place.text = String(index + (side === Side.own ? 1 : 4));
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.player_name.text = name;
    this.fight.text = scoreText(fightScore);
    this.moves.active = canReorder(side);
    this.up.opacity = index > 0 ? 255 : 70;
    this.down.opacity = index < count - 1 ? 255 : 70;
    this.#last = count;
  }

  #last = 0;

  onClickMove(_event: unknown, by: string): void {
    const own = this.#index + 1;
    const target = own + Number(by);
    if (target >= 1 && target <= this.#last) this.onClickCallBack?.(target, own, this.#member);
  }
}
