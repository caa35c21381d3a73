import { application } from '#engine/application';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { calendarTime } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { changeNumToK, fillNumber, getSecond } from '#state/utils';

const { ItemIdBox, ItemIdCoin } = ItemIdStatic;

/** Pictures a second: the fight below goes on at its own pace. */
const SLOW = 15;
/** Seconds from one look at the clock to the next. */
const PACE = 5;

/** A dark screen that draws seldom, while the player looks away. A tap ends it. */
export class SystemStandby extends Component {
  time = ref(Label);
  level = ref(Label);
  coins = ref(Label);
  boxes = ref(Label);
  #usualRate = application.frameRate;

  override onLoad(): void {
    this.#usualRate = application.frameRate;
    application.frameRate = SLOW;
    this.schedule(() => this.updateInfo(), PACE);
  }

  override onDestroy(): void {
    application.frameRate = this.#usualRate;
  }

  updateInfo(): void {
    const { hour, minute } = calendarTime(getSecond());
    const { bag, role } = playerData;
    this.time.text = `${fillNumber(hour)}:${fillNumber(minute)}`;
    this.level.text = `${role._roleData.level ?? 1}级`;
    this.coins.text = changeNumToK(bag.getAmount(ItemIdCoin), 1);
    this.boxes.text = changeNumToK(bag.getAmount(ItemIdBox), 1);
  }

  onclickWake(): void {
    this.node.destroy();
  }
}
