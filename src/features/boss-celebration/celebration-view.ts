/*
 * Shows the shared boss of the present floor, starts fights against him and reports the damage
 * dealt. Boss states come in by push or in the reply to a report, and both end in #showBoss, which
 * keeps the state that the next fight starts from. _isFighting spans the time from the tap until
 * the report is answered, so that neither a second fight nor a push gets in between. The ranking
 * is fetched on its own and handed to the fight as it was last known.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { winByOption } from '#features/activities/records';
import { BossPortrait } from '#features/copies/bosses/boss-portrait';
import type { PushOf } from '#messages/pushes';
import { gameApi } from '#startup/game-api';
import { secondsLeftIn } from '#state/activities';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ToplistType } from '#state/public-def/ranks';
import { sysData } from '#state/sys-data';
import {
  changeNumToK,
  generateChineseNumber,
  getTimeTxt,
  openHelpWindow,
  setSprite,
  showRedPoint,
} from '#state/utils';
import { AggSubActivityView } from '#ui/activities/agg-sub-activity-view';
import { countDown } from '#ui/kit/count-down';
import { viewManage } from '#ui/views/view-manage';
import { floorsOf } from './celebration-data';
import { fightBoss } from './celebration-fight';
import { askRanking, type DamageRanking } from './damage-rank';
import type { BossState, CelebrationFloor } from './rows';

const PLENTY = '#fff3dd';
const FEWER = '#f65c4b';
/** Seconds in which the own place slides in. */
const SLIDE = 0.3;

/** A boss that all players of the server fight, floor by floor. */
export class ActivityMSCelebrationClgView extends AggSubActivityView {
  bossName = ref(Label);
  bossHp = ref(Label);
  bossHpPb = ref(ProgressBar);
  bossIcon = ref(Sprite);
  bossModel = ref(BossPortrait);
  clgCount = ref(RichText);
  selfRank = ref(Label);
  selfDamage = ref(Label);
  openSelfRankBtn = ref(Node);
  closeSelfRankBtn = ref(Node);
  selfRankNode = ref(Node);
  countdown = ref(RichText);
  clgBtn = ref(Node);
  rewardBtn = ref(Node);
  _rankData: DamageRanking | null = null;
  _currLevelConfig: CelebrationFloor | null = null;
  _bossData: BossState | null = null;
  _isFighting = false;
  _isMoveSelfRank = false;

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    this.closeSelfRankBtn.active = false;
    // The boss comes with the answer.
    this.bossName.text = '';
    this.bossHp.text = '';
    this.bossHpPb.progress = 0;
    this.bossIcon.frame = null;
    overallEventTarget.on('PushActivityDetail', this.updateBossLevel, this);
    watchDots(this, this.updateRedPoint);
    void this.getDamageRankData();
    // The view around the page closes it at the end.
    const words = (left: number) =>
      `<outline color=#4D3526 width=2><color=#FFFEEA>剩余时间：</color><color=#FFF6B2>${getTimeTxt(left)}</color></outline>`;
    // The words are built anew from the seconds left, so the markup has to stay whole in each of
    // them.
    countDown(this.countdown, () => secondsLeftIn(actId), words);
  }

  get actId(): number {
    return this._actId;
  }

  get #data() {
    return playerData.actMSCelebrationClgData;
  }

  #reload(): void {
    void gameApi.activityApi.requestActivityData(this._actId);
  }

  override refresh(): void {
    const { challengeNum } = sysData.sysActGeneric.activityCelebrationConfigRef;
    const left = this.#data.getCurrMSCelebrationClgCount(this._actId);
    // Only an untouched count gets the light colour: with 3 challenges, 3 left is PLENTY and 2
    // left is already FEWER.
    const color = left >= challengeNum ? PLENTY : FEWER;
    this.clgCount.text = `<b><outline color=#24221f width=2>剩余次数:<color=${color}>${left}</color>/${challengeNum}</outline></b>`;
    this.updateRedPoint();
  }

  /**
   * An arrow function, because watchDots gets it as a bare callback and it still needs this page.
   */
  updateRedPoint = (): void => {
    showRedPoint(this.clgBtn, this.#data.checkMSCelebrationClgRed(this._actId));
    showRedPoint(this.rewardBtn, this.#data.checkMSCelebrationClgRewardRed(this._actId));
  };

  // The boss

  updateBossLevel = ({ activityId, msg = '' }: PushOf<'pushActivityDetail'>): void => {
    // Pushes for other activities are dropped, and so are those during a fight; the answer to the
    // report brings the state afterwards.
    if (activityId === this._actId && !this._isFighting) this.#showBoss(JSON.parse(msg));
  };

  /** The server may leave out what is 0. */
  #showBoss({ bossLv = 0, curTotalHurt = 0, bossHp = 0 }: Partial<BossState>): void {
    const boss = { bossLv, curTotalHurt, bossHp };
    // A boss whose floor is not in the table changes nothing: the page keeps the boss it showed
    // before.
    const floor = floorsOf(this._actId).find(({ lv }) => lv === boss.bossLv);
    if (!floor) return;
    const [monsterId] = floor.monsterCamp;
    const monster = sysData.sysMonster.findMonsterById(monsterId);
    // Floors are compared as objects, which works because floorsOf hands out the rows of the table
    // itself. It has to be asked before _currLevelConfig is overwritten below.
    const isNew = this._currLevelConfig !== floor;
    this._bossData = boss;
    this._currLevelConfig = floor;
    this.bossName.text = `第${generateChineseNumber(floor.lv)}层 ${monster?.name ?? ''}`;
    // Damage may exceed the health, hence the floor at 0. With 89000 health and 23000 dealt, 66000
    // is left and the bar stands at about 0.74.
    const left = Math.max(0, boss.bossHp - boss.curTotalHurt);
    this.bossHp.text = `当前剩余血量：${changeNumToK(left, 1)}/${changeNumToK(boss.bossHp, 1)}`;
    this.bossHpPb.progress = boss.bossHp > 0 ? left / boss.bossHp : 0;
    this.refresh();
    // Mere damage to the same boss ends here, so his icon and model are set up once per floor and
    // not at each push.
    if (!isNew) return;
    if (monster) void setSprite(this.bossIcon, DRD.icon.bossIcon + monster.icon);
    this.bossModel.init(monsterId);
  }

  // The fight

  async onclickClgBtn(): Promise<void> {
    if (this.#data.getCurrMSCelebrationClgCount(this._actId) <= 0) {
      viewManage.showTips('今天挑战次数已不足');
      return;
    }
    // Set before the fight loads, so the reminder goes away even if loading fails. The count
    // itself changes only with the server's reply.
    this.#data.isChallenge = true;
    this.updateRedPoint();
    await this.loadPvb();
  }

  async loadPvb(): Promise<void> {
    // Taken before the ranking is asked for again: the fight shows the places known at the tap,
    // and the new answer serves the page.
    const { _currLevelConfig: floor, _bossData: boss, _rankData: ranking } = this;
    if (!floor || !boss || this._isFighting) return;
    // Has to be set before the first await, or a second tap during loading would open another
    // fight.
    this._isFighting = true;
    void this.getDamageRankData();
    const fight = await fightBoss({
      floor,
      boss,
      ranking,
      seconds: sysData.sysActGeneric.activityCelebrationConfigRef.challengeTime,
      isUnwanted: () => !this.valid,
      ended: damage => void this.#report(damage),
    });
    // Only a fight that never came about is cleared here. One that did start is cleared by #report
    // when it ends.
    if (!fight) this._isFighting = false;
  }

  /** Whatever comes of it, the page is free again, and shows what the server knows. */
  async #report(damage: number): Promise<void> {
    // No damage means no request and thus no challenge used; reply is then false and the page
    // reloads as after a failed request. Fractions are rounded up, so 0.2 is reported as 1.
    const reply = damage > 0 && (await winByOption(this._actId, { opt: 1, hurt: Math.ceil(damage) }));
    // Comes before each way out below, and before the reload, whose pushes would otherwise still
    // be ignored.
    this._isFighting = false;
    if (!this.valid) return;
    if (!reply) {
      this.#reload();
      return;
    }
    const { count, totalHurt, bossLv, curTotalHurt = 0, bossHp = 0 } = reply;
    // The reply's fields go through Number, since #showBoss compares the floor strictly with lv
    // and a text would match no row.
    const boss = { bossLv: Number(bossLv), curTotalHurt: Number(curTotalHurt), bossHp: Number(bossHp) };
    const record = this.#data.getCelebrationClgData(this._actId);
    // Merged into the existing record, so the claimed floors in lvRecord stay.
    if (record) Object.assign(record, { count: Number(count), totalHurt: Number(totalHurt) });
    // Must precede #showBoss, which refreshes the red points: the reward check reads the floor
    // stored here, and a boss just beaten would otherwise not light it.
    this.#data.takeBoss(this._actId, boss);
    this.#showBoss(boss);
    void this.getDamageRankData();
  }

  // Ranking

  async getDamageRankData(): Promise<void> {
    const ranking = await askRanking(this._actId);
    // A failed request leaves the former ranking and its labels in place.
    if (!ranking || !this.valid) return;
    this._rankData = ranking;
    const { rank, totalDamage } = ranking.selfRank;
    this.selfRank.text = rank > 0 ? `第${rank}名` : '未上榜';
    this.selfDamage.text = changeNumToK(totalDamage, 1);
  }

  openSelfRankInfo(): void {
    this.#slide(true);
  }

  closeSelfRankInfo(): void {
    this.#slide(false);
  }

  #slide(isOpening: boolean): void {
    // The move is relative to the present position, so a second slide begun halfway would leave
    // the panel in the wrong place for good.
    if (this._isMoveSelfRank) return;
    this._isMoveSelfRank = true;
    const { selfRankNode } = this;
    // Switched on for closing as well, so the panel is visible while it moves; the callback hides
    // it only at the end.
    selfRankNode.active = true;
    tween(selfRankNode)
      .by(SLIDE, { x: isOpening ? selfRankNode.width : -selfRankNode.width })
      .call(() => {
        this._isMoveSelfRank = false;
        selfRankNode.active = isOpening;
        this.openSelfRankBtn.active = !isOpening;
        this.closeSelfRankBtn.active = isOpening;
      })
      .start();
  }

  onclickPlayerRank(): void {
    viewManage.open(DRD.viewObject.commonRank, view => {
      view.actId = this._actId;
      view.type = ToplistType.activity_type_37_rank;
    });
  }

  // Further windows

  onclickRewardPreview(): void {
    viewManage.shortLoad(DRD.viewObject.activityMergeServersCelebrationRewardView, view => {
      view.show();
      // The window gets the page too, because it reads the activity's id from there for its
      // claims.
      view.init(floorsOf(this._actId), this);
    });
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.activity_chongban);
  }
}
