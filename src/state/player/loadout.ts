/*
 * Gathers from the player's holders and the config tables what others see of the player and what a
 * fight needs of the hero. A card from getPlayerShow can go through asFighter, which turns its
 * head into a number. Holders that are absent give defaults or empty results.
 */
import type { FighterRecord } from '#messages/records/fight-record';
import type { PlayerShow } from '#messages/records/player-show';
import type { PlayerData } from '../player-data';
import { sysData } from '../sys-data';
import { WHOLE } from '../utils/number-texts';
import { ownLooks } from './looks';

/** The player's own card, as ranks, teams and other servers show it. */
export function getPlayerShow(player: PlayerData): PlayerShow {
  const { role, guild } = player;
  const { name, level, equipSkinSet, roleType, serverId, head } = role?._roleData ?? {};
  return {
    id: player.getPlayerId(),
    name,
    level,
    skins: ownLooks(player, equipSkinSet),
    role_type: roleType,
    serverId,
    serverName: role?.areaName ?? '',
    head,
    fightScore: String(player.attr?.getFightScore() ?? 0),
    guildFlag1: guild?.guilddata?.flag1 ?? 0,
    guildFlag2: guild?.guilddata?.flag2 ?? 0,
    guildName: guild?.guilddata?.name ?? '',
  };
}

/** Whoever is shown as a fighter without having fought. */
export const asFighter = ({ head, ...player }: PlayerShow): FighterRecord => ({
  ...player,
  head: Number(head) || undefined,
});

/** The rows from which the fight makes skills: attacks, then those of the group in use, then the career's own. */
export function getHeroSkill(player: PlayerData) {
  const { sysHero, sysSkill } = sysData;
  const { skill: holder } = player;
  const hero = sysHero?.findByIdList(player.getRoleId());
  if (!hero || !sysSkill) return [];
  const atLevel1 = (id: number) => ({
    skill: sysSkill.findById(id),
    level: sysSkill.findByIdSkilllV(id, 1),
    star: undefined,
  });
  // The assertions on holder hold because only ids of the group come here, and without a holder
  // the group is empty.
  const grown = (id: number) => {
    const star = holder!.getSkillStar(id);
    return {
      skill: sysSkill.findById(id),
      level: sysSkill.findByIdSkilllV(id, holder!.getSkillLV(id), star),
      star: sysSkill.findSkillStarById(id, star),
    };
  };
  const group = holder?.getSkillGroup(holder.skilldata.skillGroupId ?? 0) ?? [];
  const entries = [
    ...hero.attack.map(atLevel1),
    ...group.flatMap(id => (id ? [grown(id)] : [])),
    atLevel1(hero.careerSkill),
  ];
  // An entry needs both its skill and its level row; a missing star row does not drop it.
  return entries.flatMap(({ skill, level, star }) => (skill && level ? [{ skill, level, star }] : []));
}

/** The pet that fights beside the hero. */
export function getHeroPet(player: PlayerData): { id: number; usednum: number; atkSpd: number } | undefined {
  const { pet } = player;
  const id = pet?.getIScheme().find(({ iPos }) => iPos === 1)?.id;
  if (!pet || !id) return undefined;
  const star = sysData.sysPet?.getPetUpgradeStarInfo(pet.getPetLv(id), id);
  // Without a star row changed stays undefined, and the attack speed below falls back to WHOLE.
  const changed =
    star && pet.getNewAttrByCwsxBuff(id, star.injuryCoefficient[1] ?? 0, star.attackSpeed[1] ?? 0, true);
  return { id, usednum: pet.getNowAnyAttr(id), atkSpd: changed?.outAttackSpeed ?? WHOLE };
}
