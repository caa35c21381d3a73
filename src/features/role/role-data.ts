import type { PlayerInfo } from '#messages/records/player-info';
import { CCError } from '#startup/cc-log';
import { overallEventTarget } from '#state/overall-event-target';
import { type Lent, lend } from '#state/parts';
import { sysData } from '#state/sys-data';
import { decoded } from '#state/utils';
import { CareerLooks } from './career-looks';
import { levelState } from './level-up/title-cap';
import { RoleBox } from './role-box';
import { RoleLooks } from './role-looks';
import { RoleRedPoints } from './role-red-points';
import { RoleSettings } from './role-settings';
import { RoleTasks } from './role-tasks';

declare module '#state/player-data' {
  interface PlayerData {
    role: RoleData;
  }
}

type Parts = Lent<RoleTasks> &
  Lent<RoleLooks> &
  Lent<CareerLooks> &
  Lent<RoleRedPoints> &
  Lent<RoleBox> &
  Lent<RoleSettings>;

export interface RoleData extends Parts {}

/** The player's role. The server's record stays as it came; replies change single fields of it. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: `lend` brings what the parts have
export class RoleData {
  areaName = '';
  /** When the player's area opened: seconds, whatever the name says. */
  openDtMill = 0;
  /** By `PlayerDetailExtendKey`. */
  detailExtend: Record<number, number> = {};
  /** One for each career left behind. */
  zhuanzhiList: { iCareer: number; iTime: number }[] = [];
  resetStauts = 0;
  readonly levelState = levelState;

  readonly tasks: RoleTasks;
  readonly looks: RoleLooks;
  readonly box: RoleBox;

  constructor(readonly _roleData: PlayerInfo = {}) {
    this.tasks = new RoleTasks(_roleData);
    this.looks = new RoleLooks(_roleData);
    this.box = new RoleBox(_roleData);
    const careers = new CareerLooks(_roleData, this.looks);
    const redPoints = new RoleRedPoints(_roleData, this.tasks, this.looks);
    lend(this, this.tasks, this.looks, careers, redPoints, this.box, new RoleSettings(_roleData));
  }

  /** After a broken connection, with which replies may have been lost. */
  replaceAll(playerInfo: PlayerInfo): void {
    const role = this._roleData;
    const { level } = role;
    // What is empty does not travel.
    for (const name of Object.keys(role) as (keyof PlayerInfo)[]) delete role[name];
    Object.assign(role, playerInfo);
    Object.assign(this.equipSkin, decoded(playerInfo.equipSkin, {}));
    if (role.level !== level) overallEventTarget.emit('LevelUp');
    for (const event of ['BoxUpgrades', 'BoxSkinSetChange', 'TaskUpdate', 'RED_TITLE_CHANGE'] as const) {
      overallEventTarget.emit(event);
    }
    sysData.sysSet.updateSkinTime();
  }

  setLv(level: number): void {
    this._roleData.level = level;
    overallEventTarget.emit('LevelUp');
  }

  /** For draws of skills, 1, and of pets, 2. True when the level has changed. */
  setExtract(kind: number, level: number, experience: number): boolean {
    if (!kind || !level) {
      CCError('设置抽卡数据-参数错误');
      return false;
    }
    const role = this._roleData;
    if (kind === 1) {
      const hasChanged = role.extractSkillLv !== level;
      Object.assign(role, { extractSkillLv: level, extractSkillExp: experience });
      return hasChanged;
    }
    if (kind !== 2) return false;
    const hasChanged = role.extractCompanionLv !== level;
    Object.assign(role, { extractCompanionLv: level, extractCompanionExp: experience });
    return hasChanged;
  }
}
