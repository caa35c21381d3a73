import type { PlayerInfo } from '#messages/records/player-info';
import { CCError } from '#startup/cc-log';
import { DeviceSetting } from '#state/device-setting';
import { PlayDataKey } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { decoded } from '#state/utils/json-texts';
import { type AutoSettings, usualAutoSettings } from './auto-settings';
import { RoleBox } from './role-box';

declare module '#state/player-data' {
  interface PlayerData {
    role: RoleData;
  }
}

/** What becomes of a piece of equipment when a better one takes its place. */
export const EquipSell = { sell: 1, keep: 2 } as const;
export type EquipSell = (typeof EquipSell)[keyof typeof EquipSell];

/** The player's role. The server's record stays as it came; replies change single fields of it. */
export class RoleData extends RoleBox {
  areaName = '';
  /** When the player's area opened: seconds, whatever the name says. */
  openDtMill = 0;
  /** By `PlayerDetailExtendKey`. */
  detailExtend: Record<number, number> = {};
  /** One for each career left behind. */
  zhuanzhiList: { iCareer: number; iTime: number }[] = [];
  resetStauts = 0;

  autoData: AutoSettings;
  equipSell: EquipSell;
  /** The day on which the player wanted no more questions before draws. */
  extractShop: { id: number; year: number; month: number; date: number } | null;

  #autoSetting: DeviceSetting<AutoSettings>;
  #sellSetting: DeviceSetting<EquipSell>;

  constructor(playerInfo?: PlayerInfo) {
    super(playerInfo);
    const { playerId = 0 } = this._roleData;
    this.#autoSetting = new DeviceSetting(PlayDataKey.equioAuto, playerId);
    this.#sellSetting = new DeviceSetting(PlayDataKey.equipSell, playerId);
    this.autoData = { ...usualAutoSettings(), ...this.#autoSetting.load() };
    this.equipSell = this.#sellSetting.load() ?? EquipSell.sell;
    this.extractShop = new DeviceSetting<NonNullable<RoleData['extractShop']>>(
      PlayDataKey.extractShop,
      playerId,
    ).load();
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
    for (const event of ['BoxUpgrades', 'TaskUpdate', 'RED_TITLE_CHANGE'] as const) {
      overallEventTarget.emit(event);
    }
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

  // Settings kept on the device

  getAutoData(): AutoSettings {
    return this.autoData;
  }

  saveAutoData(): void {
    this.#autoSetting.save(this.autoData);
  }

  getEquipSell(): EquipSell {
    return this.equipSell;
  }

  setEquipSell(choice: EquipSell): void {
    this.equipSell = choice;
    this.#sellSetting.save(choice);
  }
}
