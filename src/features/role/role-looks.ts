import type { PlayerInfo } from '#messages/records/player-info';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DeviceSetting } from '#state/device-setting';
import { tellRed } from '#state/dots';
import { PlayDataKey } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { decoded } from '#state/utils';
import { shownFashions } from './fashion-model';

type LooksByType = Record<number, number[]>;

/** Their pages show no dots. */
const UNMARKED: ReadonlySet<number> = new Set([
  SkinType.clothEx,
  SkinType.weaponEx,
  SkinType.box,
  SkinType.hat,
]);
/** What the hero owns and wears. */
export class RoleLooks {
  /** Owned looks by `SkinType`. */
  readonly equipSkin: LooksByType;
  /** Items that were turned into equipment. */
  skinTool: number[] = [];
  /** Looks that the player has not seen yet, by `SkinType`. */
  skinredData: LooksByType;
  readonly #role: PlayerInfo;
  #newLooks: DeviceSetting<LooksByType>;
  #aspectSeries: number | undefined;

  constructor(role: PlayerInfo) {
    this.#role = role;
    this.equipSkin = decoded<LooksByType>(role.equipSkin, {});
    this.#newLooks = new DeviceSetting(PlayDataKey.skinredData, role.playerId ?? 0);
    this.skinredData = this.#newLooks.load() ?? {};
  }

  getIsUnlock(type: number, id: number): boolean {
    return this.equipSkin[type]?.includes(id) ?? false;
  }

  unlockSkin(type: number, id: number): void {
    if (this.getIsUnlock(type, id)) return;
    this.equipSkin[type] = [...(this.equipSkin[type] ?? []), id];
    this.addSkinRed(type, id);
  }

  /** Looks that come with the careers up to now and need no unlocking. */
  isLockByType(type: number, sort: number): boolean {
    const { sysHero, sysEquip } = sysData;
    const { roleType = 0 } = this.#role;
    const { weapon, cloth } = sysHero.getSkinByType(roleType);
    if (type === SkinType.weapon) return weapon.includes(sort);
    if (type === SkinType.cloth) return cloth.includes(sort);
    const hat = sysHero.findByIdList(roleType)?.clothes[SkinType.hat - 1];
    return type === SkinType.hat && sysEquip.findExteriorRefById(hat ?? 0)?.sort === sort;
  }

  /** 0 stands for the usual look. */
  setSkillType(worn: Record<number, number>): void {
    this.#role.equipSkinSet = { ...this.#role.equipSkinSet, ...worn };
  }

  /** For `role` the stage whose look is worn, which is never above the career's own. */
  getSkillIdByType(type: number): number {
    const worn = this.#role.equipSkinSet?.[type] ?? 0;
    if (type !== SkinType.role) return worn;
    const stage = sysData.sysHero.findByIdList(this.#role.roleType ?? 0)?.stage ?? 0;
    return worn === 0 ? stage : Math.min(worn, stage);
  }

  /** Server seconds; nothing for a look that is owned for good. */
  getSkinTime(id: number): number | undefined {
    return this.#role.skinTime?.[id];
  }

  skinExpired(type: SkinType, id: number, done?: () => void): void {
    this.equipSkin[type] = (this.equipSkin[type] ?? []).filter(owned => owned !== id);
    delete this.#role.skinTime?.[id];
    if (this.#role.equipSkinSet?.[type] === id) this.#takeOff(type, done);
    overallEventTarget.emit('SkinExpired', { type, id });
  }

  #takeOff(type: SkinType, done?: () => void): void {
    const worn = { [type]: 0 };
    gameApi.boxApi.skinSortSet(worn, result => {
      if (result.code !== MsgCode.OK) {
        CCError('boxApi.skinSortSet:', worn, result);
        return;
      }
      this.setSkillType(worn);
      if (type === SkinType.box) overallEventTarget.emit('BoxSkinSetChange');
      done?.();
    });
  }

  setSkinTool(itemId: number): void {
    if (!this.skinTool.includes(itemId)) this.skinTool.push(itemId);
  }

  getInSkinTool(itemId: number): boolean {
    return this.skinTool.includes(itemId);
  }

  /** The look of the career, while the player has that career. */
  get aspectSeries(): number {
    this.#aspectSeries ??= sysData.sysHero.findByIdList(this.#role.roleType ?? 0)?.aspectSeries ?? 0;
    return this.#aspectSeries;
  }

  /** After a change of career. */
  updateAspectSeries(): void {
    this.#aspectSeries = undefined;
  }

  // Marks of new looks

  addSkinRed(type: number, id: number): void {
    const { sysEquip, sysSet } = sysData;
    if (UNMARKED.has(type) || this.isRed(type, id)) return;
    // Everybody has the first chat bubble.
    if (type === SkinType.chat && sysSet.getDressSum(type)[0]?.id === id) return;
    if (sysEquip.exteriorRef.some(row => row.type === type && row.sort === id && row.show === false)) return;
    this.skinredData[type] = [...(this.skinredData[type] ?? []), id];
    this.#tellNewLooks();
  }

  removeSkinRed(type: number, id: number): void {
    if (!this.isRed(type, id)) return;
    this.skinredData[type] = this.skinredData[type]!.filter(marked => marked !== id);
    this.#tellNewLooks();
  }

  isRed(type: number, id: number): boolean {
    return this.skinredData[type]?.includes(id) ?? false;
  }

  isRedByType(type: number): boolean {
    return (this.skinredData[type]?.length ?? 0) > 0;
  }

  /** Heads are not chosen in the wardrobe. */
  isSkinRedTitle(isWardrobe = false): boolean {
    return Object.entries(this.skinredData).some(
      ([type, looks]) => looks.length > 0 && !(isWardrobe && Number(type) === SkinType.head),
    );
  }

  /** The player has the item for a look that he does not own. */
  canUnlock({ type, id, default: cost }: DressRow): boolean {
    return !!cost && !this.getIsUnlock(type, id) && playerData.bag.getAmount(cost[0]) >= cost[1];
  }

  /** Of the page with fashions, as soon as the player can go there. */
  getfadSkinRed(): boolean {
    const { sysFuncOpen } = sysData;
    const page = Functions.LOOKS;
    if (!sysFuncOpen.IsOpenFunction(page) || !sysFuncOpen.hasScreen(page)) return false;
    return shownFashions().some(look => this.canUnlock(look));
  }

  #tellNewLooks(): void {
    this.#newLooks.save(this.skinredData);
    tellRed(RedPointType.skin);
  }
}
