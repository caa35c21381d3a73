import type { CObject } from '#battle/units/c-object';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { ProgressBar } from '#engine/ui/progress-bar';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { CopyFightView } from '#features/copies/fight/copy-fight-view';
import { GameRoute } from '#messages/game-route';
import type { ClashFighter } from '#messages/records/guild-boss';
import { formatMinute } from '#startup/c-util';
import { CCLog, CCWarn } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { PtyDataUtil } from '../pty-data-util';
import type { ClashState, MemberState } from '../simulation';
import { PtyFightRank } from './pty-fight-rank';

/** Of the monster table. */
const BOSS = 4007;
/** Of his health. */
const BARS = 5;

/** Seconds of the fight after which the player counts as there. */
const REPORT = 30;

/** Shows the player's hero in the fight of his guild. How it goes is worked out; nothing here has a say in it. */
export class PtyFight extends Component {
  ptyFightRank = ref(PtyFightRank);
  timeProgressBar = ref(ProgressBar);
  ptyDataUtil!: PtyDataUtil;
  calculateResult!: ClashState;
  /** The hero's health when he last showed a loss. */
  lastMyHp = 0;
  isReport = false;
  /** Index of the boss's level that is shown. */
  level = 0;
  /** What the hero has dealt while he was watched. */
  hp = 0;
  #boss: CObject | null = null;
  #fight: CopyHelper | null = null;
  #startTime = 0;
  #isOver = false;

  /** Nobody can leave before the boss is there. */
  override onLoad(): void {
    this.node.parent!.getComponentInChildren(CopyFightView)!.setCanLeave(false);
  }

  /** Before the boss comes. */
  setData(util: PtyDataUtil, fight: CopyHelper): void {
    this.ptyDataUtil = util;
    this.#fight = fight;
    this.#startTime = fight.paramFight.seconds;
    this.calculateResult = util.calculate();
    this.level = this.calculateResult.bossLevel;
    playerData.isFightInPty = true;
    fight.copyFightView.timeOverCb = () => void this.timeOverCb();
    fight.copyFightView.jumpCb = () => this.fightEnd();
    fight.ff.finishCallback = () => this.fightEnd();
    // Who loses his guild meanwhile has no part in it any more.
    for (const event of ['KickOutGuild', 'DissolveGuild'] as const)
      overallEventTarget.on(event, () => this.fightEnd(), this);
    fight.copyFightView.clockText = formatMinute;
    fight.copyFightView.setMaxTime(this.#startTime);
    this.#lendStrength(fight.ff.main);
    this.ptyFightRank.updateList(this.calculateResult);
    this.schedule(this.#follow, 1);
  }

  getMySim(): MemberState | undefined {
    return this.calculateResult.sims.find(({ player }) => player.uid === playerData.getPlayerId());
  }

  /**
   * He has the looks and skills with which the guild's fight began, and the attributes that he has now. Each blow that he
   * takes shows what the fight has cost him since the last one, and not what it would cost him here.
   */
  #lendStrength(hero: CObject | null): void {
    const own = this.getMySim();
    if (!hero || !own) return;
    const { roleType, roleCareerRfid } = hero._attr;
    hero.attr = { ...playerData.getAttr(), roleType, roleCareerRfid };
    hero.setHealth(own.player.hp ?? own.hp, own.hp);
    this.lastMyHp = own.hp;
    hero.dedHp = (_damage, icon, hitBack = 0) => {
      if (hero.hp <= 0) return 0;
      const now = Math.max(0, this.getMySim()?.hp ?? 0);
      const loss = this.lastMyHp - now;
      this.lastMyHp = now;
      hero.hp = now;
      hero.floatNum(loss, icon);
      if (now <= 0) hero.die(hitBack);
      hero.flushHp();
      return loss;
    };
  }

  /** In the same way the hero's blows show what he has dealt since the last one. */
  meet(boss: CObject): void {
    this.#boss = boss;
    this.#strengthen(boss);
    this.#fight?.copyFightView.setCanLeave(true);
    let shown = this.getMySim()?.rhp ?? 0;
    boss.dedHp = (_damage, icon) => {
      const dealt = (this.getMySim()?.rhp ?? 0) - shown;
      shown += dealt;
      this.hp += dealt;
      boss.floatNum(dealt, icon);
      return dealt;
    };
  }

  #strengthen(boss: CObject): void {
    const { bossLevel, bossHp } = this.calculateResult;
    const { monsterHp, monsterAtk } = sysData.sysGuild.guildConquersRefs[bossLevel]!;
    this.level = bossLevel;
    boss.attr = { ...boss._attr, atk: monsterAtk, bloodReservoir: BARS, level: bossLevel + 1 };
    boss.setHealth(monsterHp, Math.max(1, bossHp));
  }

  /** All members take from his health; the next level takes his place at once. */
  #followBoss(boss: CObject): void {
    const { bossLevel, bossHp } = this.calculateResult;
    if (bossLevel === this.level) {
      boss.hp = Math.max(1, bossHp);
      boss.flushHp();
      return;
    }
    this.#strengthen(boss);
    const { ff, copyFightView: view } = this.#fight!;
    ff.bindHpView(boss, view.bossHpView, false);
  }

  #follow = (): void => {
    const fight = this.#fight;
    if (!fight?.valid || fight.ff.pause) return;
    const { bossLevel, bossHp } = this.calculateResult;
    this.calculateResult = this.ptyDataUtil.calculate();
    // Beaten at his last level, the boss begins that one anew. Nobody needs to watch it.
    if (this.calculateResult.bossLevel === bossLevel && this.calculateResult.bossHp > bossHp) {
      this.fightEnd();
      return;
    }
    if (this.#boss) this.#followBoss(this.#boss);
    this.ptyFightRank.updateList(this.calculateResult);
    this.timeProgressBar.progress = fight.chanllengeTime / this.#startTime;
    if (!this.isReport && this.#startTime - fight.chanllengeTime >= REPORT) void this.#report();
    // Should no blow have struck him down, he falls now.
    if (this.ptyDataUtil._isDie) fight.ff.main?.dedHp(0);
    // The clock of the fight stands still while the device sleeps.
    if (getSecond() >= (this.ptyDataUtil.data?.fightEnd ?? 0)) void this.timeOverCb();
  };

  async #report(): Promise<void> {
    this.isReport = true;
    const route = GameRoute.area_guildChallengeHandler_onReport;
    const reply = await gameApi.ask(route, {});
    if (reply) CCLog('工会讨伐上报成功:', reply);
    else CCWarn(`工会讨伐上报失败:${route}`);
  }

  async timeOverCb(): Promise<void> {
    if (this.#isOver) return;
    this.fightEnd();
    const reply = await gameApi.ask(GameRoute.area_guildChallengeHandler_onHurtRank, {});
    if (!reply) return;
    CCLog('胖头鱼排行榜', reply);
    viewManage.shortLoad(DRD.viewObject.guildPtyRankView, view => {
      view.show();
      view.initView(reply.list ?? [], reply.bossLv || 1);
    });
  }

  fightEnd(): void {
    if (this.#isOver) return;
    this.#isOver = true;
    playerData.isFightInPty = false;
    CCLog('伤害:', this.hp);
    this.#fight?.settle();
    this.#fight?.end();
  }
}

/** False when the fight cannot be loaded. `own` is the player as he signed up; no other member is shown. */
export async function showClash(seconds: number, util: PtyDataUtil, own: ClashFighter): Promise<boolean> {
  const { uid: id, name, roleType: role_type, skins, skills } = own;
  let shown: PtyFight | null = null;
  const fight = await openCopyFight({
    title: '公会讨伐',
    tips: '退出后英雄会继续战斗',
    seconds,
    monsterGroups: [[[BOSS, 1, 1]]],
    hasEntrances: false,
    scenePath: 'fight/guild_pty_fight',
    // Never faster: it lasts as long as the fight of the guild.
    team: [{ id, name, role_type, skins, skills }],
    prepare(battle) {
      shown = battle.ff.node.getComponentInChildren(PtyFight);
      shown?.setData(util, battle);
    },
    joined: boss => shown?.meet(boss),
    fallen: () => {},
  });
  return fight !== null;
}
