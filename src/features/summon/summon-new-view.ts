/*
 * Runs the screen with one tab for each listed pool and a single shared panel that shows the
 * chosen one. Opening, tapping a tab and the end of a pool all lead to `#choose`, which fills the
 * panel, hands the highlighted button to the right guide and redraws the tabs. The order of
 * `#pools` ties pools to toggles, and the panel's own `pool` serves as the current choice.
 */
import { refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { GuideGetSkill1, GuideGetYs1 } from '#features/guide/guide-first-draw';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { tellEnd } from '#ui/activities/activity-page';
import { PET_POOL } from '#ui/home/info/weak-guides';
import { FullScreenView } from '#ui/views/full-screen-view';
import type { PoolRow } from './rows';
import { SummonSysView } from './summon-sys-view';

/** Pools that this screen lists. */
const SCREEN = 1;

export const SKILL_POOL = 1001;

/** Weak guides that end at a draw, by its pool. */
const weakGuides: Readonly<Record<number, number>> = { [SKILL_POOL]: 4, [PET_POOL]: 10 };

const isOpen = ({ gamePlayType }: PoolRow): boolean => sysData.sysFuncOpen.IsOpenFunction(gamePlayType);

/** The screen of summons, with a tab for each pool. */
export class SummonNewView extends FullScreenView {
  toggles = refs(Toggle);
  #pools: readonly PoolRow[] = [];

  override onLoad(): void {
    watchDots(this, () => this.#showTabs());
    overallEventTarget.on('HomeEnterUpdate', this.#leaveClosed, this);
    this.#panel.tapped = () => this.#guideOf(this.#panel.pool.type)?.nextGuide();
  }

  /** Without a pool, it opens where a guide leads, or with the first one. */
  init(type = 0): void {
    this.#pools = sysData.sysSummon.callpropTypeRef.filter(({ openType }) => openType === SCREEN);
    const open = this.#pools.filter(isOpen);
    const wanted = type || playerData.guideSummonType;
    // Cleared as soon as it is read, even when `type` took precedence, so that a later opening is
    // not led to the same pool again.
    playerData.guideSummonType = 0;
    // A wanted pool that is closed gives way to the first open one. If none is open, the first
    // listed pool is shown all the same, so the table must list at least one for this screen.
    this.#choose(open.find(pool => pool.type === wanted) ?? open[0] ?? this.#pools[0]!);
    this.scheduleOnce(() => this.#guide());
  }

  /** A pool ends with the activity that it belongs to. */
  #leaveClosed = (): void => {
    const next = this.#pools.find(isOpen);
    // Stays put while the current pool is open, and also when no other could take its place.
    if (!next || isOpen(this.#panel.pool)) return;
    tellEnd();
    this.#choose(next);
  };

  onclickTab(_event: unknown, data: string): void {
    // `data` is the index of the tab as text and counts in the order of `#pools`, closed ones
    // included.
    this.#choose(this.#pools[Number(data)]!);
  }

  #choose(pool: PoolRow): void {
    // The panel comes first, because `#showTabs` compares each tab with the panel's pool.
    this.#panel.init(pool, this);
    const draw = this.#panel.summon1Btn.node;
    for (const { type } of this.#pools) {
      const guide = this.#guideOf(type);
      // Only the guide of the chosen pool may light the draw button; the other loses it, since
      // both pools share the same button.
      if (guide) guide.nodeLight = type === pool.type ? draw : null;
    }
    this.#showTabs();
  }

  #showTabs(): void {
    for (const [i, toggle] of this.toggles.entries()) {
      const pool = this.#pools[i];
      // Toggles beyond the last pool have no pool and are hidden.
      toggle.node.active = !!pool && isOpen(pool);
      toggle.checked = pool === this.#panel.pool;
      showRedPoint(toggle.node, !!pool && playerData.summonData.checkSummonRed(pool.type));
    }
  }

  /** Points at the greatest draw that the tickets suffice for, when a task has led here. */
  #guide(): void {
    const { pool, summon1Btn, summon10Btn } = this.#panel;
    if (playerData.curGuideId !== weakGuides[pool.type] || guideMask()?.isGuide) return;
    const [, [ticket, many]] = pool.itemCost;
    const hasMany = playerData.bag.getAmount(ticket) >= many;
    const tapped = () => {
      // The guide ends with the tap, not with the pointing, so a player who leaves without tapping
      // is pointed there again next time.
      playerData.curGuideId = 0;
    };
    pointAt((hasMany ? summon10Btn : summon1Btn).node, { force: false, tapped });
  }

  #guideOf(pool: number): GuideGetSkill1 | GuideGetYs1 | null {
    if (pool === SKILL_POOL) return this.getComponent(GuideGetSkill1);
    return pool === PET_POOL ? this.getComponent(GuideGetYs1) : null;
  }

  override canBeRefilled(): boolean {
    return true;
  }

  get #panel(): SummonSysView {
    return this.getComponent(SummonSysView)!;
  }
}
