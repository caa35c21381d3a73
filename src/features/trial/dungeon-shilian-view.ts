/*
 * Shows the floor of the trial that comes next and starts it, either as a fight or as a pass
 * without one. Each redraw derives the floor, its lock and the buttons anew from what the player
 * has cleared, so events and clicks need no bookkeeping of their own. A fight goes through
 * `visits`, which comes back to `getReward`; a crushed floor returns its reply directly. Both end
 * in the view of the victory, whose button leads into the next floor by the same checked
 * entrances.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { Vec3 } from '#engine/vec3';
import { BossPortrait } from '#features/copies/bosses/boss-portrait';
import type { CopyEndReply } from '#features/copies/copy-api';
import { clearedLevel } from '#features/copies/copy-data';
import type { CopyHelper } from '#features/copies/fight/copy-fight';
import { CopyVisits } from '#features/copies/fight/copy-visits';
import { DungeonPage } from '#features/copies/hub/dungeon-page';
import type { CopyLevelRow, CopyRow } from '#features/copies/rows';
import { hasDot, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage, setNodeGray, showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { floorName, hasChapterReward, lockOf } from './floors';
import { trialRules } from './trial-fight';

const { CopyTypeTrial } = CopyType;

/** On the device: "1" while one floor after the other is fought, and once the player has seen the page. */
const AUTO_FIGHT = 'sl_auto_fight';
/**
 * Also read by the dot of the trial, which stays lit until the page has been opened once on this
 * device.
 */
export const SEEN = 'shilian_fuben_open_red_point';

/** Seconds until the next floor is fought by itself. */
const PAUSE = 5;

/** The page of the trial: the next floor, its boss and what it brings. */
export class DungeonShilianView extends DungeonPage {
  sl_name = ref(Label);
  reward_cont = ref(Node);
  item = ref(Prefab);
  btn_reward = ref(Node);
  btn_challenge = ref(Node);
  btn_crush = ref(Node);
  portrait = ref(BossPortrait);
  txt_tips = ref(Label);
  /** The way to the bonuses. */
  node_attr = ref(Node);
  autoToggle = ref(Toggle);

  readonly __copyId = CopyTypeTrial;
  /** The next floor, and the one that shows. */
  maxLevel = 1;
  /**
   * Differs from `maxLevel` once all is cleared: then it stays on the last floor, while `maxLevel`
   * is one beyond it.
   */
  curLevel = 1;
  /** Every floor is passed. */
  isMax = false;
  /** The main line lets the player fight there. */
  isCanFight = false;
  /**
   * Created with the view, so it can tell in `#mayFight` whether a visit is still running.
   */
  readonly visits = new CopyVisits(CopyTypeTrial, (reply, fight, from) => this.getReward(reply, fight, from));

  override onLoad(): void {
    watchDots(this, this.updateRedPoint);
    for (const event of ['CopyEndEvent', 'ReceivedShilianReward', 'AttrChange'] as const)
      overallEventTarget.on(event, this.#changed, this);
  }

  get __copyRef(): CopyRow {
    return sysData.sysCopy.getCopyRefById(CopyTypeTrial)!;
  }

  /**
   * Floors count from 1 and the rows from 0. `curLevel` must therefore lie between 1 and the
   * number of rows, which `#showFloor` sees to.
   */
  get #row(): CopyLevelRow {
    return this.__copyRef.copyLevelRefs[this.curLevel - 1]!;
  }

  get _autoFight(): boolean {
    return getLocalStorage(AUTO_FIGHT) === '1';
  }

  // What shows

  initView(): void {
    // The way to the bonuses stays hidden while `isReview` is set.
    this.node_attr.active = !playerData.isReview;
    setLocalStorage(SEEN, '1');
    this.autoToggle.checked = this._autoFight;
    // Not waited for: the floor shows at once, and the dot of the bonuses follows when the answer
    // is there.
    void this.requestAttrMsg();
    this.#showFloor();
  }

  /**
   * Leaves the redraw to the scheduler rather than doing it in the middle of the event, when other
   * listeners may still have to run.
   */
  #changed = (): void => this.scheduleOnce(this.#showFloor);

  #showFloor = (): void => {
    const { copyLevelRefs: floors } = this.__copyRef;
    const cleared = clearedLevel(CopyTypeTrial);
    this.maxLevel = cleared + 1;
    // With 150 floors and all cleared, `maxLevel` is 151 and `curLevel` stays at 150; with 12
    // cleared both are 13.
    this.isMax = cleared >= floors.length;
    this.curLevel = Math.min(this.maxLevel, floors.length);
    const row = this.#row;
    // A finished trial has no lock, so `isCanFight` is true there too. That is why `isMax` is
    // tested beside it wherever a fight could start.
    const lock = this.isMax ? '' : lockOf(row);
    this.isCanFight = !lock;
    this.txt_tips.text = lock;
    setNodeGray(this.btn_challenge, this.isMax || !this.isCanFight);
    this.sl_name.text = floorName(this.__copyRef, row);
    showRows(this.reward_cont, this.item, row.award, PropItem, (cell, reward) => cell.setData(reward));
    // The boss stands last in the last wave. The tables keep this order, and the fight reports its
    // boss by the same rule.
    const boss = sysData.sysMonster.findCampById(row.baseCamp.at(-1) ?? 0)?.Monstercamp?.at(-1)?.[0];
    if (boss) this.portrait.init(boss);
    // Crushing takes the place of the challenge, so exactly one of the two buttons shows. On a
    // finished trial that is the challenge, in gray.
    const canCrush = this.isCanFight && !this.isMax && this.visits.checkCurrLevelCanCursh(this.curLevel);
    this.btn_crush.active = canCrush;
    this.btn_challenge.active = !canCrush;
    this.updateRedPoint();
  };

  updateRedPoint = (): void => {
    showRedPoint(this.btn_reward, hasChapterReward());
    this.updateRedAttr();
  };

  updateRedAttr(): void {
    showRedPoint(this.node_attr, hasDot(Functions.TRIAL_BONUSES));
  }

  async requestAttrMsg(): Promise<void> {
    const { dungenAttrData } = playerData;
    // An `effectTime` of 0 is taken to mean that nothing has been fetched yet; otherwise the data
    // at hand will do.
    if (dungenAttrData.effectTime === 0) await dungenAttrData.requestAttrInfo();
    // The page may have been closed while the answer was on its way.
    if (this.valid) this.updateRedAttr();
  }

  // Fighting

  /** The next floor, also from the view that tells of the last one. */
  async onClickSLFight(): Promise<void> {
    if (!this.#mayFight()) return;
    // Read after `#mayFight`, which may just have moved `curLevel` on. The constant then keeps
    // this fight on its floor, even if the page is redrawn before the rules are made.
    const row = this.#row;
    await this.visits.challenge(this.curLevel, () => trialRules(this.__copyRef, row, this.visits));
  }

  async onclickSLCursh(): Promise<void> {
    if (!this.#mayFight()) return;
    const reply = await this.visits.crush(this.curLevel);
    // Without a reply there is no victory to show, and the page stays as it is.
    if (reply) this.#showPassed(reply);
  }

  #mayFight(): boolean {
    // Comes first, so that a second tap neither starts another fight nor redraws the page under
    // the one that runs.
    if (this.visits.isInWar) return false;
    // What was won has been stored, and may not show yet.
    this.#showFloor();
    // The two refusals differ: a finished trial says so, and a locked floor repeats the stage it
    // waits for.
    if (this.isMax) viewManage.showTips('已通关所有关卡');
    else if (!this.isCanFight) viewManage.showTips(this.txt_tips.text);
    return !this.isMax && this.isCanFight;
  }

  async getReward(reply: CopyEndReply, fight: CopyHelper, from: Vec3): Promise<void> {
    // The order counts: rewards drop inside the fight, so it can end only after they have landed,
    // and the victory opens over the page.
    await fight.dropRewards(reply.totalRewards ?? [], from);
    // The interface is hidden until then.
    fight.end();
    this.#showPassed(reply);
  }

  /**
   * Here `maxLevel` is the number of the floor just cleared, not the next one as in the field. As
   * rows count from 0, `floors[maxLevel]` is already the next: after floor 9 it is the row of
   * floor 10.
   */
  #showPassed({ maxLevel = 0, baseRewards = [] }: CopyEndReply): void {
    const { copyLevelRefs: floors } = this.__copyRef;
    const next = floors[maxLevel];
    const hasNext = next !== undefined && !lockOf(next);
    const canCrush = this.visits.checkCurrLevelCanCursh(maxLevel + 1);
    // Fields that are missing from the reply become 0, as the view takes complete pairs.
    const rewards = baseRewards.map(({ itemId = 0, amount = 0 }) => ({ itemId, amount }));
    viewManage.open(DRD.viewObject.commonPassSuccess, view => {
      // Where there is no way on, it leads to the tip that says why.
      const totalTime = this._autoFight ? PAUSE : 0;
      // Called from another view, perhaps after this page is gone. Both ways on pass through
      // `#mayFight`, so the state is checked again at that moment and not taken from this reply.
      view.init({ rewards, totalTime, maxLevel }, () => {
        if (this.valid) void (canCrush ? this.onclickSLCursh() : this.onClickSLFight());
      });
      // With a `maxLevel` of 0 this looks up -1 and finds nothing, and the title stays empty.
      const passed = floors[maxLevel - 1];
      const name = passed && floorName(this.__copyRef, passed);
      view.passTxt.text = name ? `通关${name}` : '';
      view.txtNextBtn.text = canCrush ? '碾压下一层' : '下一层';
      if (!hasNext) view.hideNext();
    });
    overallEventTarget.emit('HomeEnterUpdate');
  }

  onclickAuto(): void {
    // Read again at each victory, so a change counts from the next one on.
    setLocalStorage(AUTO_FIGHT, this.autoToggle.checked ? '1' : '0');
  }

  // Further views

  onclickReward(): void {
    viewManage.open('view/trial/chapter_rewards', view => view.initView(CopyTypeTrial));
  }

  onclickAttr(): void {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.TRIAL_BONUSES, true)) return;
    viewManage.open('view/trial/bonuses');
  }
}
