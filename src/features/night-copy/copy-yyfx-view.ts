/*
 * Shows the levels of the night copy and lets the player fight the chosen one or sweep a cleared
 * one. init finds the highest open level, chooses it and draws everything that hangs on it; later
 * taps and events redraw from curLevel and maxLevel. A fight goes from the ticket check through
 * visits to nightRules, and its end comes back to getReward. A sweep skips the fight and asks the
 * server for the end of the level at once.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec3 } from '#engine/vec3';
import { BossPortrait } from '#features/copies/bosses/boss-portrait';
import type { CopyEndReply } from '#features/copies/copy-api';
import { clearedLevel, hasTicket } from '#features/copies/copy-data';
import type { CopyHelper } from '#features/copies/fight/copy-fight';
import { CopyVisits } from '#features/copies/fight/copy-visits';
import { LevelRewards } from '#features/copies/levels/level-rewards';
import { type Ladder, LevelStrip } from '#features/copies/levels/level-strip';
import type { CopyLevelRow, CopyRow } from '#features/copies/rows';
import { gameApi, replyOf } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FbId, FubenType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setNodeGray, showCommonReward, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { setItemIcon } from '#ui/widgets/item-icon';
import { nightRules } from './night-fight';
import { distributeFruits, isSpecial } from './waves';

/**
 * Entries are [monster id, level, count]; a camp without monsters gives an empty list.
 */
const campOf = (id: number) => sysData.sysMonster.findCampById(id).Monstercamp ?? [];

/** The eternal night: a level to be fought or swept. */
export class CopyYyfxView extends FullScreenView {
  title = ref(Label);
  levels = ref(LevelStrip);
  rewards = ref(LevelRewards);
  boss = ref(BossPortrait);
  /** Explains the special buffs of the monsters. */
  gwtzNode = ref(Node);
  iconCost = ref(Sprite);
  txtCostNum = ref(Label);
  btnTicketAdd = ref(Node);
  btnSweep = ref(Node);
  txtSweep = ref(Label);
  readonly id = FubenType.yyfx;
  curLevel = 1;
  maxLevel = 1;
  /**
   * Must stay below id: fields are set from top to bottom, and CopyVisits is given this.id right
   * here.
   */
  readonly visits = new CopyVisits(this.id, (reply, fight, from) => this.getReward(reply, fight, from));

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.refreshCost, this);
    overallEventTarget.on('UpdateActivityRecharge', this.refreshCost, this);
    overallEventTarget.on('CycleTimeChange', this.refreshUI, this);
    overallEventTarget.on('CopyEndEvent', this.refreshUI, this);
  }

  get #copy(): CopyRow {
    return sysData.sysCopy.getCopyRefById(this.id)!;
  }

  /**
   * Levels count from 1 and rows from 0, so curLevel must stay between 1 and the number of rows.
   */
  get #level(): CopyLevelRow {
    return this.#copy.copyLevelRefs[this.curLevel - 1]!;
  }

  /**
   * Built anew on each reading, so that the strip gets the present maxLevel; call updateMaxLevel
   * first.
   */
  get #ladder(): Ladder {
    return { rows: this.#copy.copyLevelRefs, maxLevel: this.maxLevel, isNew: true };
  }

  /**
   * The order matters: the highest level must be known before it is chosen, and the choice must
   * stand before the strip and the details are drawn.
   */
  init(): void {
    this.title.text = this.#copy.name;
    this.levels.chosen = level => this.levelItemClick(level);
    this.updateMaxLevel();
    this.curLevel = this.maxLevel;
    this.levels.updateLevel(this.#ladder, this.curLevel);
    this.updateCurLevel();
    this.refreshCost();
  }

  // Levels

  /** A next level that waits for no day opens all the others with it. */
  updateMaxLevel(): void {
    const { copyLevelRefs: levels } = this.#copy;
    const cleared = clearedLevel(this.id);
    // The index is the cleared level, which makes it the row of the next one: with 2 cleared,
    // levels[2] is level 3. Past the last level there is no row, so nothing waits and maxLevel
    // becomes the full length.
    const waits = levels[cleared]?.unlockingConditions !== undefined;
    this.maxLevel = waits || cleared === 0 ? sysData.sysCopy.getMaxLevel(this.id, cleared, 0) : levels.length;
  }

  updateCurLevel(): void {
    this.rewards.setReward(this.#level, this.curLevel <= clearedLevel(this.id));
    // The portrait shows the first entry of the last camp, so the boss has to lead that camp in
    // the tables.
    const [boss] = campOf(this.#level.baseCamp.at(-1) ?? 0);
    if (boss) this.boss.init(boss[0]);
    this.gwtzNode.active = (this.#level.buff ?? []).length > 0;
    this.refreshSweep();
  }

  levelItemClick(level: number): void {
    this.curLevel = level;
    this.levels.flushLevelItems(this.#ladder, level);
    this.updateCurLevel();
  }

  /** A level has been cleared, or swept. */
  refreshUI = (): void => {
    // The choice jumps only when a further level has opened. Otherwise the player stays on the
    // level he picked, for example after a sweep.
    const before = this.maxLevel;
    this.updateMaxLevel();
    if (this.maxLevel > before) {
      this.curLevel = this.maxLevel;
      this.levels.updateLevel(this.#ladder, this.curLevel);
    }
    // Needed even if the choice stays, as the level may have become a cleared one and its rewards
    // are drawn differently then.
    this.updateCurLevel();
    this.refreshCost();
  };

  // Tickets

  refreshCost = (): void => {
    const { item = 0 } = this.#copy;
    this.txtCostNum.text = String(playerData.bag.getAmount(item));
    setItemIcon(this.iconCost, item);
    // The red dot tells of free tickets only, while the button also stays for those got by an ad.
    // With free 0 and ad 2 it is there without a dot.
    const { free, ad } = playerData.copyData.getCopyYyfxAddTicket();
    showRedPoint(this.btnTicketAdd, free > 0);
    this.btnTicketAdd.active = free > 0 || ad > 0;
  };

  btnTickClick(): void {
    this.viewManage.open('view/copyTeamTicketView', view => {
      view.fbType = FbId.yyfx;
      view.setData(this.refreshCost);
    });
  }

  /**
   * More than a question: without a ticket it shows a tip and opens the ticket view, so call it
   * only when the player is about to spend one.
   */
  #hasTicket(): boolean {
    if (hasTicket(this.id)) return true;
    this.viewManage.showTips(`${sysData.sysItem.getItemCfg(this.#copy.item ?? 0)?.name}不足`);
    this.btnTickClick();
    return false;
  }

  // Sweeping

  refreshSweep(): void {
    this.btnSweep.active = this.maxLevel > 1;
    this.txtSweep.text = this.curLevel < this.maxLevel ? '扫荡' : '扫荡上一层';
    // Being grey is not what stops a sweep; onSaoDang asks again whether the function is open.
    setNodeGray(this.btnSweep, !sysData.sysFuncOpen.IsOpenFunction(Functions.SWEEP));
  }

  /** The highest level that is cleared, whichever is chosen. */
  async onSaoDang(): Promise<void> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.SWEEP, true)) return;
    const cleared = clearedLevel(this.id);
    // Checked before the ticket, so that nobody is sent for tickets while there is no level to
    // sweep.
    if (cleared === 0) this.viewManage.showTips('还未通关无法进行扫荡');
    else if (this.#hasTicket()) await this.#sweep(cleared);
  }

  /**
   * Wrapped once for each view, as a field; a wrapper made on each tap would know nothing of the
   * call before it.
   */
  readonly #sweep = oneAtATime(async (level: number) => {
    const reply = replyOf(await gameApi.copyApi.copyEnd(this.id, level, 0, 1));
    // Without a reply no rewards are shown. Levels and tickets are left to the event handlers.
    if (reply) showCommonReward(reply.totalRewards ?? []);
  });

  // Fighting

  async onClickSLFight(): Promise<void> {
    if (!this.#hasTicket()) return;
    if (this.visits.isInWar) {
      this.viewManage.showTips('战斗中请稍后');
      return;
    }
    // Kept before the wait, since another level may be tapped meanwhile; the request and the rules
    // must name the same one.
    const level = this.curLevel;
    await this.visits.challenge(level, ({ fightDrops = [] }) =>
      nightRules(this.#copy, level, distributeFruits(fightDrops, this.getJyCount()), this.visits),
    );
  }

  /** Each special monster of the level has a bag. */
  getJyCount(): number {
    // Counts monsters, not entries, over all the camps in baseCamp; bosses have no bag. One elite
    // in the first camp, and an elite and a captain in the second, make 3, so the drops are shared
    // among three bags.
    const special = this.#level.baseCamp
      .flatMap(campOf)
      .filter(([id]) => isSpecial(sysData.sysMonster.findMonsterById(id)?.monsterType));
    return special.reduce((sum, [, , count]) => sum + count, 0);
  }

  async getReward({ totalRewards = [] }: CopyEndReply, fight: CopyHelper, _from: Vec3): Promise<void> {
    // The interface is hidden until then.
    fight.end();
    showCommonReward(totalRewards);
  }

  onclickBuffs(): void {
    this.viewManage.open('view/home/copy/copy_yyfx/copy_yyfx_buff_view', view => view.init());
  }
}
