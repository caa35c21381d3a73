import type { FF } from '#battle/field/ff';
import { BossHpView } from '#battle/ui/boss-hp-view';
import { BossTipsView } from '#battle/ui/boss-tips-view';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import type { PlayerInfo } from '#messages/records/player-info';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { StageDriver } from '#ui/home/neighbours';
import { holders } from '../neighbours';
import type { ChapterRow } from '../rows';
import { BattleSuccess } from '../strip/battle-success';
import { LevelBossCountDown } from '../strip/level-boss-count-down';
import type { LevelInHome } from '../strip/level-in-home';
import { LevelProgress } from '../strip/level-progress';

/** Kinds of fights on the field. */
export const FightType = { waves: 0, boss: 1 } as const;

/** Activity whose dot follows the stages. */
const THOUSAND_DRAWS = 300_001;

/** Between the marks of the progress, and what its bar is longer. */
const SPACING = 36;
const MARGIN = 60;

/** As many as there is room for; no stage comes near them. */
const MOST_WAVES = 18;
const MOST_MONSTERS = 50;

/** What the server says of the player's stage, and where the player reads it. */
export abstract class StageInfo extends StageDriver {
  levelProgress = ref(LevelProgress);
  levelBossCountDown = ref(LevelBossCountDown);
  battleSuc = ref(BattleSuccess);
  bossTips = ref(BossTipsView);
  bossHpView = ref(BossHpView);
  /** Darkens the field. */
  swapMask = ref(Node);
  /** Tells that monsters are stronger than usual. */
  addNode = ref(Node);
  goHome = ref(Node);
  levelUpParitclePrefab = ref(Prefab);
  dropItemPrefab = ref(Prefab);
  doorBlue = ref(Prefab);
  doorRed = ref(Prefab);

  ff!: FF;
  /** The hero is in the field. */
  isFight = false;

  /** Monsters of a wave, waves of the stage, and the level of the monsters. */
  monsterCount = 10;
  passTimes = 3;
  monsterLv = 1;
  /** What the monsters have above the usual, in units of 100,000. */
  add = 0;
  bossId = 0;
  bossLv = 0;
  dropCounts: Record<number, number> = {};
  /** Waves that are cleared. */
  baseCampIndex = 0;

  get _levelInHome(): LevelInHome {
    return this.levelInHome as LevelInHome;
  }

  get role(): PlayerInfo {
    return playerData.role._roleData;
  }

  get stageId(): number {
    return this.role.stageId ?? 0;
  }

  get isBossDue(): boolean {
    return this.role.stageBoss === 1;
  }

  get __chapter(): ChapterRow {
    const { sysLevel } = sysData;
    return sysLevel.getlordLevelChapterRef(sysLevel.getChapterId(this.stageId));
  }

  get bossBt(): Node {
    return this._levelInHome.bossbtNode;
  }

  /** Without an answer the stage stays as it was. */
  getLevelInfo(callback: () => void = () => {}): void {
    gameApi.request(GameRoute.connector_mainlineHandler_getInfo, {}, ({ code, data }) => {
      if (!this.valid) return;
      if (code === MsgCode.OK) this.#take(data);
      this.initLevel();
      this.updateBossBt();
      callback();
    });
  }

  #take(info: ReplyOf<'connector.mainlineHandler.getInfo'>): void {
    const { baseCamp: [total = 0, waves = 0, level = 1] = [], boss: [bossId = 0, bossLv = 0] = [] } = info;
    Object.assign(this, { passTimes: Math.min(waves, MOST_WAVES), monsterLv: level, bossId, bossLv });
    // An empty wave would never end.
    this.monsterCount = Math.min(Math.max(1, Math.ceil(total / Math.max(1, waves))), MOST_MONSTERS);
    this.add = info.add ?? 0;
    this.dropCounts = { ...info.dropCounts };
    this.addNode.active = this.add > 0;
    this.reach(info.stageId ?? this.stageId, info.stageBoss ?? 0, info.passTimes ?? 0);
  }

  /** The player has come so far. */
  reach(stageId: number, stageBoss: number, wavesPassed: number): void {
    const isNew = stageId !== this.stageId;
    Object.assign(this.role, { stageId, stageBoss });
    this.baseCampIndex = wavesPassed;
    this.initLevel();
    if (!isNew) return;
    const { isnew, currentArea } = playerData;
    cvSdk.reportEvent('level', { id: stageId, isnew, server_id: currentArea?.serverId });
    cvSdk.pxGetClickData('depth_action', '2', String(stageId));
    this.keepLevelToWx();
  }

  initLevel(): void {
    const { levelProgress, passTimes } = this;
    levelProgress.levelName.text = sysData.sysLevel.getStageTitle(this.stageId);
    levelProgress.updateBarVisible(passTimes > 0);
    if (passTimes === 0) return;
    levelProgress.init(passTimes + 1, SPACING, MARGIN);
    levelProgress.setProgress(this.isBossDue ? passTimes + 1 : this.baseCampIndex);
  }

  setTitleShow(isShown: boolean): void {
    this.levelProgress.node.active = isShown;
  }

  /** In the field the boss can be challenged at any time, once all waves have been cleared. */
  updateBossBt(): void {
    const mayChoose = this.ff.node.active && this.ff.fType !== FightType.boss;
    this.bossBt.active = mayChoose && this.isBossDue;
    this._levelInHome.autoNode.active = mayChoose && !this.isBossDue;
  }

  /** Friends see the stage, and some offers depend on it. */
  keepLevelToWx(): void {
    cvSdk.updateCloudStorage('level', sysData.sysLevel.getLevelSort(this.stageId));
    const red = holders().actThousand?.getRed() ?? false;
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.activity, red, actId: THOUSAND_DRAWS });
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: FunctionOpenId.openid_190014 });
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.fightSpeedUp });
    this.setSpeedActive();
  }
}
