import { Component, type Reshaped } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { PlayerData, playerData } from '#state/player-data';
import { loadUIRole } from '#state/utils';

/** What the seats in front of the hero take of the height, and the least that he needs himself. */
const SEATS = 232;
const LEAST = 240;

/** The hero among his companions. Low screens have no room for him. */
export class SpritesHero extends Component {
  figure = ref(Node);

  override onLoad(): void {
    const { role_type = 1, skins } = playerData.getPlayerShow();
    void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), this.figure);
    this.reshaped('parent');
  }

  override reshaped(what: Reshaped): void {
    const { node } = this;
    if (what !== 'parent' || !node.parent) return;
    const room = node.parent.height - SEATS;
    node.setScale(room < LEAST ? 0 : Math.min(1, room / node.height));
  }
}
