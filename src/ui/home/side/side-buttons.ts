import { guarded } from '#engine/errors';
import type { Node } from '#engine/node';
import { Button } from '#engine/ui/button';
import { hasDot } from '#state/dots';
import { sysData } from '#state/sys-data';
import type { HomeView } from '../home-view';
import { buttonDots } from './button-dots';
import { showEntryDot } from './entry-dot';
import { presses } from './presses';

/** Seconds in which a second press is taken for a slip. */
const SLIP = 0.1;

/** The fixed buttons at the sides of the home screen. Those whose feature is missing stay hidden. */
export class SideButtons {
  menuDebounce = false;

  constructor(readonly home: HomeView) {}

  press(code: string): void {
    if (this.menuDebounce) return;
    this.menuDebounce = true;
    this.home.scheduleOnce(this.#endDebounce, SLIP);
    const press = presses[Number.parseInt(code, 10)];
    if (!press) return;
    press.run(this.home);
    if (press.isFree) this.menuDebounce = false;
    if (press.keepsRow) this.home.activityList.resetCloseExEnterTimer();
  }

  #endDebounce = (): void => {
    this.menuDebounce = false;
  };

  /** At both sides. */
  get #entries(): Node[] {
    return [...this.home.activityList.entries, ...this.home.rightNode.entries];
  }

  show(entry: Node | null, isShown: boolean): void {
    if (!entry) return;
    const shown = isShown && (presses[codeOf(entry)]?.leadsSomewhere() ?? true);
    if (entry.active === shown) return;
    const { activityList } = this.home;
    if (activityList.entries.includes(entry)) activityList.controlHVStayEnter(entry, shown);
    else entry.active = shown;
  }

  /** Those that are there whenever their function is open. */
  showOpenFunctions(): void {
    for (const entry of this.#entries) {
      const { functionId, isLasting } = presses[codeOf(entry)] ?? {};
      if (functionId && isLasting) this.show(entry, sysData.sysFuncOpen.IsOpenFunction(functionId));
    }
  }

  updateDots = (): void => {
    for (const entry of this.#entries) {
      const code = codeOf(entry);
      const { functionId } = presses[code] ?? {};
      const own = buttonDots[code];
      if (own) guarded('red point', () => showEntryDot(entry, !!own()));
      else if (functionId) {
        showEntryDot(entry, sysData.sysFuncOpen.IsOpenFunction(functionId) && hasDot(functionId));
      }
    }
    this.home.activityList.updateExEnterRedPoint();
  };
}

/** The markup gives each button its code. */
function codeOf(entry: Node): number {
  return Number(entry.getComponent(Button)?.clicks[0]?.data);
}
