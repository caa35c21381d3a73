import { guarded } from '#engine/errors';
import type { Node } from '#engine/node';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { answerOf } from '#state/dots';
import { playerData } from '#state/player-data';
import { type SideButton, sideButton } from '#state/slots/side-buttons';
import { getShortTimeTxt } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { worldLevel } from '../../widgets/world-level-view';
import type { HomeView } from '../home-view';
import { EntryCountdown } from './entry-countdown';
import { showEntryDot } from './entry-dot';
import { whileTrue } from './to-function';

/** Seconds in which a second press is taken for a slip. */
const SLIP = 0.1;

/** After a press of these codes the next one counts at once. */
const free: ReadonlySet<number> = new Set([1, 2, 3, 4, 5, 6, 7, 8, 21, 22, 23, 24, 25, 26, 30, 99]);
/** Using these keeps the row of further buttons unfolded. */
const keepsRow: ReadonlySet<number> = new Set([20, 22, 24, 25, 26, 29, 30, 31, 101, 102]);

function hasWildBoss(): boolean | undefined {
  const data = playerData.wildBossData;
  return (
    data?.checkSoloBossRedCondition() ||
    data?.checkWildBossFullAwardCount() ||
    data?.checkMaxLayerWildBossRed()
  );
}

/** The fixed buttons at the sides of the home screen. Those whose feature is missing stay hidden. */
export class SideButtons {
  menuDebounce = false;
  readonly #own: Readonly<Record<number, SideButton>>;

  constructor(readonly home: HomeView) {
    this.#own = {
      27: {
        press: () => home.onclickWildBoss(),
        timeLeft: () => whileTrue(home.wildBossSub?.isKnown ?? false),
        dot: hasWildBoss,
      },
      // It stands apart, and shows once the fight is there.
      28: { press: () => home._levelBattle?.onclickTimeScale(), timeLeft: () => whileTrue(true) },
      99: { press: () => viewManage.showTips('敬请期待'), timeLeft: () => whileTrue(true) },
      103: {
        press: () => {
          home.rightNode.unfold(false);
          home.worldLevelView?.init();
        },
        timeLeft: () => whileTrue(worldLevel().effect !== 0),
      },
    };
  }

  press(text: string): void {
    if (this.menuDebounce) return;
    this.menuDebounce = true;
    this.home.scheduleOnce(this.#endDebounce, SLIP);
    const code = Number.parseInt(text, 10);
    const button = this.#button(code);
    button?.press();
    if (free.has(code)) this.menuDebounce = false;
    if (keepsRow.has(code)) this.home.activityList.resetCloseExEnterTimer();
  }

  #endDebounce = (): void => {
    this.menuDebounce = false;
  };

  #button = (code: number): SideButton | undefined => this.#own[code] ?? sideButton(code);

  /** At both sides, those that have a code. */
  get #entries(): (readonly [entry: Node, button: SideButton | undefined, code: number])[] {
    const { activityList, rightNode } = this.home;
    return [...activityList.entries, ...rightNode.entries].flatMap(entry => {
      const code = Number(entry.getComponent(Button)?.clicks[0]?.data);
      return code ? [[entry, this.#button(code), code] as const] : [];
    });
  }

  /** Offers end, and functions open. */
  update = (): void => {
    // After a restart the next home screen begins anew.
    if (!playerData.role) return;
    for (const [entry, button] of this.#entries) {
      let left = 0;
      guarded('side button', () => {
        left = button?.timeLeft() ?? 0;
      });
      this.#show(entry, left > 0);
      if (left <= 0) continue;
      const title = button?.title?.();
      if (title) captionOf(entry).text = title;
      const time = entry.getComponentInChildren(EntryCountdown)?.node;
      if (!time) continue;
      time.active = Number.isFinite(left);
      if (time.active) time.getComponent(Label)!.text = getShortTimeTxt(left);
    }
  };

  #show(entry: Node, isShown: boolean): void {
    if (entry.active === isShown) return;
    const { activityList } = this.home;
    if (activityList.entries.includes(entry)) activityList.controlHVStayEnter(entry, isShown);
    else entry.active = isShown;
  }

  updateDots = (): void => {
    for (const [entry, button] of this.#entries)
      if (button?.dot) showEntryDot(entry, answerOf(button.dot) ?? false);
    this.home.activityList.updateExEnterRedPoint();
  };
}

/** Below its picture. */
const captionOf = (entry: Node): Label => entry.children.flatMap(part => part.getComponent(Label) ?? [])[0]!;
