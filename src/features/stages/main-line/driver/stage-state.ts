import { GameRoute } from '#messages/game-route';
import type { PlayerInfo } from '#messages/records/player-info';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { ChapterRow } from '../rows';
import type { LevelBattle } from './level-battle';

/** Between the marks of the progress, and what its bar is longer. */
const SPACING = 36;
const MARGIN = 60;

/** As many as there is room for; no stage comes near them. */
const MOST_WAVES = 18;
const MOST_MONSTERS = 50;

/** Seconds until a question that the server has refused is asked again. */
const RETRY_DELAY = 3;

/** What the server says of the player's stage, and where the player reads it. */
export class StageState {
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

  constructor(readonly battle: LevelBattle) {}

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

  /** Without an answer the stage stays as it was. */
  getLevelInfo(callback: () => void = () => {}): void {
    gameApi.request(GameRoute.connector_mainlineHandler_getInfo, {}, ({ code, data }) => {
      if (!this.battle.valid) return;
      if (code === MsgCode.OK) this.#take(data);
      // What was lost with a connection is asked again when that is back.
      else if (code === MsgCode.ERROR) this.battle.scheduleOnce(this.#askAgain, RETRY_DELAY);
      this.initLevel();
      this.battle.updateBossBt();
      callback();
    });
  }

  #askAgain = (): void => this.getLevelInfo();

  #take(info: ReplyOf<'connector.mainlineHandler.getInfo'>): void {
    const { baseCamp: [total = 0, waves = 0, level = 1] = [], boss: [bossId = 0, bossLv = 0] = [] } = info;
    this.passTimes = Math.min(waves, MOST_WAVES);
    this.monsterLv = level;
    this.bossId = bossId;
    this.bossLv = bossLv;
    // An empty wave would never end.
    this.monsterCount = Math.min(Math.max(1, Math.ceil(total / Math.max(1, waves))), MOST_MONSTERS);
    this.add = info.add ?? 0;
    this.dropCounts = { ...info.dropCounts };
    this.battle.addNode.active = this.add > 0;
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
    const { levelProgress } = this.battle;
    const { passTimes } = this;
    levelProgress.levelName.text = sysData.sysLevel.getStageTitle(this.stageId);
    levelProgress.updateBarVisible(passTimes > 0);
    if (passTimes === 0) return;
    levelProgress.init(passTimes + 1, SPACING, MARGIN);
    levelProgress.setProgress(this.isBossDue ? passTimes + 1 : this.baseCampIndex);
  }

  /** Friends see the stage, and some offers depend on it. */
  keepLevelToWx(): void {
    cvSdk.updateCloudStorage('level', sysData.sysLevel.getLevelSort(this.stageId));
    tellRed(RedPointType.activity, RedPointType.fightSpeedUp);
    this.battle.setSpeedActive();
  }
}
