/*
 * Draws one building in the field of the manor and keeps it current. `init` reads level and end
 * time from the data of the field's owner and shows bar and scaffold while that time lies ahead.
 * The countdown calls `init` again at its end, with the field and building remembered from the
 * first call. A tap only hands the id to the owner.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { formatMinute } from '#startup/c-util';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite, showRedPoint } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { getBuildData, MILL } from '../manor';
import type { Building } from '../rows';
import type { ManorField } from '../screen/manor-field';

/** A house of the manor, with the time that its next level still takes. */
export class BuildNodeItem extends Component {
  picture = ref(Sprite);
  /** Of the mill. */
  sails = ref(Node);
  scaffold = ref(Node);
  /** Beside the level: it can be raised. */
  dot = ref(Node);
  lvLabel = ref(Label);
  downProgress = ref(Node);
  bar = ref(ProgressBar);
  downLabel = ref(Label);
  #field!: ManorField;
  #buildData!: Building;

  init(field: ManorField, building: Building): void {
    this.#field = field;
    this.#buildData = building;
    void setSprite(this.picture, building.picture);
    this.sails.active = building.id === MILL;
    // Must come before the read below, so that the level and time shown are those that it leaves
    // behind.
    playerData.manorData.finishBuildings(field.owner.s_manorData);
    const { lv = 1, time = 0 } = getBuildData(field.owner.s_manorData, building.id) ?? {};
    const isGrowing = time > getSecond();
    this.lvLabel.text = `Lv.${lv}`;
    this.downProgress.active = isGrowing;
    this.scaffold.active = isGrowing;
    this.#showDot();
    // `list` begins with level 1, so index `lv` is the next level: at level 3, `list[3]` is the
    // row of level 4, and its `time` is the full length of the bar.
    if (isGrowing) this.#countDown(time, building.list[lv]?.time ?? 1);
    else stopClock(this.downLabel);
  }

  #countDown(end: number, whole: number): void {
    const text = (left: number) => {
      // The bar shows what is left, not what is done: 300 of 600 seconds give 0.5, and it runs
      // empty.
      this.bar.progress = left / whole;
      return formatMinute(left);
    };
    countDown(
      this.downLabel,
      () => end - getSecond(),
      text,
      () => this.init(this.#field, this.#buildData),
    );
  }

  #showDot(): void {
    const { owner } = this.#field;
    // For a visitor the check is skipped and the dot stays off.
    const canRise =
      !owner.isVisitor && sysData.sysHome.checkManorBuildUpgrage(this.#buildData.id, owner.s_manorData);
    showRedPoint(this.dot, canRise, 1, undefined, true);
  }

  onclick(): void {
    this.#field.owner.onclickOpenBuild(this.#buildData.id);
  }
}
