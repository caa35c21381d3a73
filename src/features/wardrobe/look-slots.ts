import { LookItemType, lookKinds } from '#features/advanced-looks/looks';
import type { ExteriorRow } from '#features/equipment/rows';
import type { HeroRow } from '#features/role/sys-hero';
import { wearLook } from '#features/role/wear-look';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import type { ModelLook } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { wornLook } from '#state/slots/worn-looks';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';

/** What the player can do with the chosen look. */
export const __ImageBtnType = { use: 1, used: 2, unused: 3, lock: 4, tille: 5 } as const;
export type __ImageBtnType = (typeof __ImageBtnType)[keyof typeof __ImageBtnType];

/** A look, whatever table it comes from. */
export interface Look {
  id: number;
  name: string;
  icon: string;
  quality: number;
  /** What the hero has on with it. Titles, frames and bubbles show as pictures. */
  wears: Partial<ModelLook>;
  dress?: DressRow;
  exterior?: ExteriorRow;
}

/** A kind of looks in the wardrobe. */
export interface LookSlot {
  /** Those for the player's career, lowest quality first. */
  looks(): Look[];
  /** 0 for none. */
  worn(): number;
  /** The look that is chosen first while none is worn; usually that of the first cell. */
  first?(): number;
  isAvailable(look: Look): boolean;
  /** 0 takes it off. False when the server refuses. */
  wear(id: number): Promise<boolean>;
  /** What can be done with the worn look, and with one that the player lacks. */
  whenWorn: __ImageBtnType;
  whenMissing: __ImageBtnType;
  /** How the hero looks without any of them; only equipment has a usual look to choose. */
  usual?(): Partial<ModelLook>;
  /** Whether holding their item is enough to unlock them. */
  unlocksItself?: boolean;
  /** Whether its cells are broad enough for names. */
  isWide?: boolean;
}

const { used, unused, lock, tille } = __ImageBtnType;

const byQuality = (looks: readonly Look[]) => looks.toSorted((a, b) => a.quality - b.quality);

const worn = (type: SkinType) => () => playerData.role.getSkillIdByType(type);

// Equipment

const isForCareer = ({ roleRefid, show }: ExteriorRow): boolean =>
  show !== false && (roleRefid[0] === 0 || roleRefid.includes(playerData.role.aspectSeries));

function exteriorLook(row: ExteriorRow): Look {
  const { type, sort: id, name, icon, quality, model } = row;
  const wears = type === SkinType.weapon ? { weapon: model } : type === SkinType.cloth ? { model } : {};
  return { id, name, icon, quality, wears, exterior: row };
}

function usualLook(type: SkinType): Partial<ModelLook> {
  const { model, weapon } = playerData.getNewModel(playerData.getRoleId());
  return type === SkinType.weapon ? { weapon } : type === SkinType.cloth ? { model } : {};
}

const equipment = (type: SkinType): LookSlot => ({
  looks: () => byQuality(sysData.sysEquip.getSkillListByType(type).filter(isForCareer).map(exteriorLook)),
  worn: worn(type),
  isAvailable: ({ id }) => playerData.role.getIsUnlock(type, id) || playerData.role.isLockByType(type, id),
  wear: id => wearLook(type, id),
  whenWorn: used,
  whenMissing: lock,
  usual: () => usualLook(type),
});

// Fashions, titles, frames and bubbles

function dressLook(row: DressRow): Look {
  const { id, type, name, icon, quality, model } = row;
  const wears = type === SkinType.weaponEx ? { weapon: model } : type === SkinType.clothEx ? { model } : {};
  return { id, name, icon, quality, wears, dress: row };
}

/** The player has the item that unlocks the look. */
export function holdsItem({ default: cost }: DressRow): boolean {
  return !!cost && playerData.bag.getAmount(cost[0]) >= cost[1];
}

function dressLooks(type: SkinType): Look[] {
  const family = sysData.sysHero.getRoleCareerById(playerData.getRoleId());
  const rows = sysData.sysSet.getDressSum(type).filter(({ role }) => !role || role === family);
  return byQuality(rows.map(dressLook));
}

const fashion = (type: SkinType): LookSlot => ({
  looks: () => dressLooks(type),
  worn: worn(type),
  isAvailable: ({ id }) => playerData.role.getIsUnlock(type, id),
  wear: id => wearLook(type, id),
  whenWorn: used,
  whenMissing: lock,
});

/** They come by an item or with the hero's title. */
const badge = (type: SkinType): LookSlot => ({
  ...fashion(type),
  isAvailable({ id, dress }) {
    const { role } = playerData;
    const title = dress?.taskUnlock?.[1];
    if (title !== undefined) return (role._roleData.titleLevel ?? 1) >= title;
    return role.getIsUnlock(type, id) || (!!dress && holdsItem(dress));
  },
  whenWorn: unused,
  whenMissing: tille,
  unlocksItself: true,
});

// What has a screen of its own

const isOpen = (functionId: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(functionId);

/** Their features know how they are put on. */
async function wearGear(kind: number, id: number): Promise<boolean> {
  const isWorn = !!(await lookKinds.get(kind)?.wear(id));
  if (isWorn) overallEventTarget.emit('SkinSetChange');
  return isWorn;
}

/** `part` is what the hero has on with it. */
function gear(
  type: typeof SkinType.godEquip | typeof SkinType.mount,
  part: 'god' | 'mount',
  functionId: FunctionOpenId,
  kind: number,
): LookSlot {
  const own = () => wornLook(type);
  return {
    looks: () =>
      byQuality((own()?.all?.() ?? []).map(row => ({ ...row, wears: { [part]: own()?.modelOf(row.id) } }))),
    worn: () => own()?.worn() ?? 0,
    isAvailable: ({ id }) => isOpen(functionId) && !!own()?.has?.(id),
    wear: id => wearGear(kind, id),
    whenWorn: unused,
    whenMissing: lock,
  };
}

const artifacts = gear(SkinType.godEquip, 'god', Functions.ARTIFACTS, LookItemType.artifact);
const halos = gear(SkinType.mount, 'mount', Functions.HALOS, LookItemType.halo);

function careerLook({ name, icon, stage: id, clothes }: HeroRow): Look {
  const [weapon, , body] = clothes.map(exterior => sysData.sysEquip.findExteriorRefById(exterior));
  const wears = { model: body?.model ?? '', weapon: weapon?.model ?? '' };
  return { id, name, icon, quality: body?.quality ?? 1, wears };
}

const careers: LookSlot = {
  looks() {
    const { sysHero } = sysData;
    const chain = sysHero.findByIdList(playerData.getRoleId())?.showCareer ?? [];
    return chain.flatMap(id => sysHero.findByIdList(id) ?? []).map(careerLook);
  },
  // Until one is chosen, equipment decides how the hero looks.
  worn: () => (playerData.role._roleData.equipSkinSet?.[SkinType.role] ? worn(SkinType.role)() : 0),
  first: worn(SkinType.role),
  isAvailable: () => true,
  wear: id => wearLook(SkinType.role, id),
  whenWorn: used,
  whenMissing: lock,
  isWide: true,
};

export const slots: { readonly [Type in SkinType]?: LookSlot } = {
  [SkinType.weapon]: equipment(SkinType.weapon),
  [SkinType.hat]: equipment(SkinType.hat),
  [SkinType.cloth]: equipment(SkinType.cloth),
  [SkinType.weaponEx]: fashion(SkinType.weaponEx),
  [SkinType.hatEx]: fashion(SkinType.hatEx),
  [SkinType.clothEx]: fashion(SkinType.clothEx),
  [SkinType.title]: { ...badge(SkinType.title), isWide: true },
  [SkinType.broder]: badge(SkinType.broder),
  // Nobody speaks without a bubble.
  [SkinType.chat]: { ...badge(SkinType.chat), whenWorn: used, isWide: true },
  [SkinType.godEquip]: artifacts,
  [SkinType.mount]: halos,
  [SkinType.role]: careers,
};

/** The picture of a look. */
export function pictureOf(type: SkinType, { icon, dress }: Look): string {
  const { aspect, equipIcon, itemPath } = DRD.icon;
  const isGear = type === SkinType.godEquip || type === SkinType.mount;
  return (dress || type === SkinType.role ? aspect : isGear ? itemPath : equipIcon) + icon;
}

/** What the player can do with a look of the slot; with the usual one when there is none. */
export function stateOf(type: SkinType, look: Look | null): __ImageBtnType {
  const slot = slots[type]!;
  if (look && !slot.isAvailable(look)) return slot.whenMissing;
  // An item that is still held has not unlocked the title yet.
  if (look && type === SkinType.title && !playerData.role.getIsUnlock(type, look.id)) return tille;
  return slot.worn() === (look?.id ?? 0) ? slot.whenWorn : __ImageBtnType.use;
}
