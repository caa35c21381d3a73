/*
 * Shows one boss as a row that counts down to his return and follows an arc while the list
 * scrolls. init must come first: it brings the data, the middle of the arc and the panel, and
 * until then the other methods do nothing much. Clicks and a finished countdown go to the panel,
 * which answers with new lines through init.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCWarn } from '#startup/cc-log';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { getSecond, setSprite, showRedPoint, timeConvert } from '#state/utils';

/** Of the arc on which they stand, in design units. */
const RADIUS = 1120;

export interface BossLine {
  id: number;
  lv: number;
  name: string;
  /** When it is back, in server seconds; 0 while it is there. */
  revive: number;
  isSelect: boolean;
  banner: string;
}

/** What the rows need of their panel. */
export interface BossList {
  selectBossBanner(bossId: number): void;
  dayAlarmClockHandler(): void;
}

/** A boss of the chosen layer. */
export class WildBossMainItem extends Component {
  monsterLv = ref(Label);
  monsterName = ref(Label);
  reviveTime = ref(Label);
  reviveMask = ref(Node);
  selectFrame = ref(Node);
  banner = ref(Sprite);
  #line: BossLine | null = null;
  #middle: Node | null = null;
  #panel: BossList | null = null;

  override onLoad(): void {
    watchDots(this, this.updateRedPoint);
    this.schedule(this.#count, 1);
  }

  init(line: BossLine, middle: Node, panel: BossList): void {
    this.#line = line;
    this.#middle = middle;
    this.#panel = panel;
    this.monsterLv.text = `Lv.${line.lv}`;
    this.monsterName.text = line.name;
    this.selectFrame.active = line.isSelect;
    // Emptied first, so that a row used again does not show the former boss while the picture
    // loads.
    this.banner.frame = null;
    void setSprite(this.banner, DRD.icon.wildboss + line.banner);
    this.#count();
    this.updateRedPoint();
  }

  /** All rows are asked whenever another one is chosen. */
  select(bossId: number): void {
    if (!this.#line) return;
    this.#line.isSelect = this.#line.id === bossId;
    this.selectFrame.active = this.#line.isSelect;
  }

  updateRedPoint = (): void => {
    if (!this.#line) return;
    const { id } = this.#line;
    const { wildBossData } = playerData;
    if (!wildBossData.serverBossMap.has(id)) CCWarn('no news of the boss', id);
    showRedPoint(this.node, wildBossData.isWaiting(id));
  };

  /**
   * A revive of 0 hides the mask and asks nothing. A time that has passed calls the panel every
   * second until a new line arrives; the panel itself limits how often it asks the server.
   */
  #count = (): void => {
    const { revive = 0 } = this.#line ?? {};
    const left = revive - getSecond();
    this.reviveMask.active = left > 0;
    if (left > 0) this.reviveTime.text = timeConvert(left);
    else if (revive > 0) this.#panel?.dayAlarmClockHandler();
  };

  override update(): void {
    const { node } = this;
    if (!this.#middle || !node.parent) return;
    const middle = this.#middle.worldPosition;
    const { y } = node.worldPosition;
    // The circle solved for x, in world units. Level with the middle a row stands 1120 to the
    // right; 672 above or below it, the root of 1120² - 672² gives 896. The height must not differ
    // by more than RADIUS, or there is no root.
    const x = middle.x + Math.sqrt(RADIUS ** 2 - (middle.y - y) ** 2);
    node.x = node.parent.fromWorld({ x, y }).x;
  }

  onclickSelect(): void {
    if (this.#line) this.#panel?.selectBossBanner(this.#line.id);
  }
}
