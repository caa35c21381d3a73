import type { PlayerInfo } from '#messages/records/player-info';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { RoleLooks } from './role-looks';

const { cloth, clothEx, role, weapon, weaponEx } = SkinType;

/** What a change of career makes of the hero. */
export class CareerLooks {
  readonly #role: PlayerInfo;
  readonly #looks: RoleLooks;

  constructor(role: PlayerInfo, looks: RoleLooks) {
    this.#role = role;
    this.#looks = looks;
  }

  /** What the career is worth in a fight. */
  addFight(career: number): number {
    return sysData.sysHero.findByIdList(career)?.ComatRef ?? 0;
  }

  /** Dresses the hero for the career; what he wears he keeps only when asked to, and where it fits. */
  requestEvolve(career: number, keepsLooks: boolean): void {
    const row = sysData.sysHero.findByIdList(career);
    const worn = this.#role.equipSkinSet ?? {};
    const kept = (type: SkinType) => {
      const look = worn[type] ?? 0;
      // What came with the last career alone goes with it.
      const isAvailable = this.#looks.getIsUnlock(type, look) || this.#looks.isLockByType(type, look);
      const fits = isAvailable && this.checkSkinRoleSupport(row?.aspectSeries ?? 0, type);
      return keepsLooks && fits ? look : 0;
    };
    const family = row?.roleCareerRfid ?? 0;
    const same = (type: SkinType) => {
      const look = keepsLooks ? sysData.sysSet.getDressSumById(worn[type] ?? 0) : undefined;
      if (!look) return 0;
      const fits = look.role === 0 || look.role === family;
      return fits ? look.id : (sysData.sysSet.getSameSetDressSum(look.id, type, family)?.id ?? 0);
    };
    const looks = {
      [role]: row?.stage ?? 0,
      [weapon]: kept(weapon),
      [cloth]: kept(cloth),
      [weaponEx]: same(weaponEx),
      [clothEx]: same(clothEx),
    };
    gameApi.boxApi.skinSortSet(looks, ({ code, msg }) => {
      if (code !== MsgCode.OK) {
        CCError('boxApi.skinSortSet:', looks, msg);
        return;
      }
      this.#looks.setSkillType(looks);
      // The home screen has drawn him for the new career already, in his old clothes.
      overallEventTarget.emit('SkinSetChange');
    });
  }

  /** Whether the worn weapon or body suits careers of another series too. */
  checkSkinRoleSupport(series: number, type: SkinType): boolean {
    const { sysEquip } = sysData;
    const sort = this.#role.equipSkinSet?.[type];
    if (!sort || (type !== weapon && type !== cloth)) return false;
    const look = sysEquip.findExteriorRefBySort(
      this.#looks.aspectSeries,
      sort,
      sysEquip.getSkillListByType(type),
    );
    return look?.roleRefid.includes(series) ?? false;
  }
}
