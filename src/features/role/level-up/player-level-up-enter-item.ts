/*
 * Keeps the entrance in step with the player's level, title and experience. At the start it
 * subscribes to level, attribute, title and bag events and to the dots, sets the hint moving and
 * draws once. After that updateUI redraws the whole state from levelState, the bag and the role.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { levelState } from './title-cap';

/** Seconds and height of the hint's way up. */
const BOB = { time: 1.5, height: 15 };

/** On the home screen: the way to the next level, or to the next title. */
export class PlayerLevelUpEnterItem extends Component {
  txtTitle = ref(Label);
  nodeRP = ref(Node);
  nodeUpgradeTips = ref(Node);

  override start(): void {
    for (const event of ['LevelUp', 'AttrChange', 'RED_TITLE_CHANGE'] as const) {
      overallEventTarget.on(event, this.updateUI, this);
    }
    overallEventTarget.on('BagItemChange', this.#bagChanged, this);
    watchDots(this, this.updateUI);
    // 15 one way and 15 back cancel out, so the endless repeat does not drift.
    tween(this.nodeUpgradeTips)
      .by(BOB.time, { y: BOB.height }, 'sineInOut')
      .by(BOB.time, { y: -BOB.height }, 'sineInOut')
      .repeatForever()
      .start();
    this.updateUI();
  }

  updateUI = (): void => {
    const { isCapped, need } = levelState();
    this.txtTitle.text = isCapped ? '可晋升' : '晋升';
    // Shown when experience would pay for a level and the title's cap alone holds it back.
    this.nodeUpgradeTips.active = isCapped && playerData.bag.getAmount(ItemIdStatic.ItemIdExp) >= need;
    this.nodeRP.active = playerData.role.getTittleRed();
  };

  #bagChanged = ({ id }: { id: number }): void => {
    if (id === ItemIdStatic.ItemIdExp) this.updateUI();
  };
}
