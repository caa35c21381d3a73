import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { CCLog } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { ViewObject } from '../../views/view-object';
import { WorldLevelView } from '../../widgets/world-level-view';
import type { StageDriver, WildBossEntry } from '../neighbours';
import { EntryRail, SideList } from './entry-rail';
import { type Press, presses } from './presses';

/** Seconds in which a second press is taken for a slip. */
const SLIP = 0.1;

/** How far the folded panel of the simplified mode lies to the left, and the seconds until it folds by itself. */
const FOLDED = -162;
const PANEL_TIME = 10;

/** The buttons at the sides of the home screen. Those whose feature is missing stay hidden. */
export abstract class SideButtons extends ViewObject {
  activityList = ref(SideList);
  rightNode = ref(EntryRail);
  kaifuBtn = optional(Node);
  dailyDealBtn = optional(Node);
  shouchongBtn = optional(Node);
  shouchongTimeLabel = optional(Label);
  shouchongExBtn = optional(Node);
  shouchongExTimeLabel = optional(Label);
  sevenDayBtn = optional(Node);
  sevenDayLb = optional(Label);
  xianshiBtn = optional(Node);
  xianshiTimeLabel = optional(Label);
  dianfengBtn = optional(Node);
  dianfengTimeLabel = optional(Label);
  zhigouBtn = optional(Node);
  functionPreviewBtn = optional(Node);
  sequenceBtn = optional(Node);
  outboardItem = optional(Node);
  rechargeBtn = optional(Node);
  sailBtn = optional(Node);
  lb_sail = optional(Label);
  sailLb = optional(Label);
  speedUpBtn = optional(Node);
  wildBossBtn = optional(Node);
  occupationPVPBtn = optional(Node);
  worldLevelBtn = optional(Node);
  worldLevelView = optional(WorldLevelView);
  /** The panel of the simplified mode, its frame and the arrow that moves it. */
  jjmsNode = optional(Node);
  jjdiKuang = optional(Node);
  ssBtn = optional(Node);

  _levelBattle: StageDriver | null = null;
  wildBossSub: WildBossEntry | null = null;
  menuDebounce = false;
  isExpland = false;
  isExplanding = false;

  // Pressing

  onclickOther(_event: unknown, code: string): void {
    if (this.menuDebounce) return;
    this.menuDebounce = true;
    this.scheduleOnce(this.#endDebounce, SLIP);
    const press = presses[Number.parseInt(code, 10)];
    if (!press) return;
    press.run(this);
    if (press.isFree) this.menuDebounce = false;
    if (press.keepsRow) this.activityList.resetCloseExEnterTimer();
  }

  #endDebounce = (): void => {
    this.menuDebounce = false;
  };

  onclickWildBoss(): void {
    this.wildBossSub?.onclickWildBoss();
  }

  // Showing

  /** All buttons at both sides. */
  get sideEntries(): Node[] {
    return [...this.activityList.entries, ...this.rightNode.entries];
  }

  showSide(entry: Node | null, isShown: boolean): void {
    if (!entry) return;
    const shown = isShown && (pressOf(entry)?.leadsSomewhere() ?? true);
    if (entry.active === shown) return;
    if (this.activityList.entries.includes(entry)) this.activityList.controlHVStayEnter(entry, shown);
    else entry.active = shown;
  }

  /** Those that are there whenever their function is open. */
  protected showOpenFunctions(): void {
    for (const entry of this.sideEntries) {
      const id = pressOf(entry)?.functionId;
      if (id) this.showSide(entry, sysData.sysFuncOpen.IsOpenFunction(id));
    }
  }

  // Simplified mode

  onClickExpland = (): void => {
    const { jjmsNode, jjdiKuang } = this;
    if (this.isExplanding || !jjmsNode) return;
    CCLog('onClickExpland');
    this.isExplanding = true;
    if (!this.isExpland && jjdiKuang) jjdiKuang.active = true;
    tween(jjmsNode)
      .to(0.4, { x: this.isExpland ? FOLDED : 0, y: 0 })
      .call(() => {
        this.isExpland = !this.isExpland;
        this.isExplanding = false;
        if (jjdiKuang) jjdiKuang.active = this.isExpland;
        this.ssBtn?.setScale(0.75, this.isExpland ? -0.75 : 0.75);
        this.unschedule(this.onClickExpland);
        if (this.isExpland) this.scheduleOnce(this.onClickExpland, PANEL_TIME);
      })
      .start();
  };
}

/** The markup gives each button its code. */
function pressOf(entry: Node): Press | undefined {
  return presses[Number(entry.getComponent(Button)?.clicks[0]?.data)];
}
