import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { PlayerShow } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import { drawHead } from '#ui/common/players/common-head';

/** The head of somebody who waits on a road; nobody knows who the first ones of the other guild are. */
export class WarFace extends Component {
  icon = ref(Sprite);
  mystery = ref(Node);
  /** Marks the player's own head; other guilds' heads have none. */
  mine = optional(Node);
  nick = optional(Label);
  #shown: string | undefined;

  show(player: PlayerShow | null): void {
    const key = player ? `${player.id} ${player.head}` : '';
    if (key === this.#shown) return;
    this.#shown = key;
    this.mystery.active = !player;
    this.icon.node.active = !!player;
    const isOwn = player?.id === playerData.getPlayerId();
    if (this.mine) this.mine.active = isOwn;
    if (this.nick) this.nick.node.active = isOwn;
    if (this.nick && isOwn) this.nick.text = player?.name ?? '';
    if (player) drawHead(this.icon, Number.parseInt(player.head || '1', 10), player.role_type ?? 1);
  }
}
