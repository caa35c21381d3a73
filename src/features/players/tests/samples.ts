/*
 * Supplies the views of other players with sample content, under the path of each view. One set of
 * details, built from the game's tables, also feeds the pets, the skills and the comparison. The
 * builders are functions, so tables and playerData are read when a sample is shown and not when
 * the module loads.
 */
import type { Samples } from '#debug/samples';
import type { AttrCompareView } from '#features/players/compare/attr-value-compare';
import type { PlayerDetailInfo } from '#features/players/player-detail-info';
import type { PlayerDuelResult } from '#features/players/player-duel-result';
import type { PlayerPetInfo } from '#features/players/player-pet-info';
import type { PlayerSkillInfo } from '#features/players/player-skill-info';
import type { ReportPlayerView } from '#features/players/report/report-player-view';
import type { FighterRecord } from '#messages/records/fight-record';
import { asFighter } from '#state/player/loadout';
import { playerData } from '#state/player-data';
import type { PlayerDetails } from '#state/slots/player-blocks';
import { sysData } from '#state/sys-data';

const showInfo = {
  id: 123_456_789,
  name: '冒险者小星星',
  level: 128,
  role_type: 11,
  head: '2',
  sex: 2,
  fightScore: '98765432',
  serverId: 1,
  serverName: '晨曦平原',
  guildName: '星辰守望者',
  skins: { 8: 8003, 7: 7001 },
};

/**
 * Takes the places 0, 8, 16, 24 and 32 of the table, so at most five pets.
 */
const pets = () =>
  sysData.sysPet
    .getRefList()
    .slice(0, 40)
    .filter((_, i) => i % 8 === 0);
const skills = () => sysData.sysSkill.skilllist.slice(0, 6);

/**
 * The server is replaced by the player's own, so that the buttons for the same area can show. The
 * formulas vary the pieces: i = 6 gives equip_id 702, quality 7 and skin_sort 2. Attributes repeat
 * by id % 7, so id 7 has 0 and id 8 has 98,765.
 */
const details = (): PlayerDetails => ({
  showInfo: { ...showInfo, serverId: playerData.role._roleData.serverId },
  equips: sysData.sysEquip.partRef.slice(0, 8).map((_, i) => ({
    id: i + 1,
    equip_id: (i + 1) * 100 + 1 + (i % 5),
    quality: 1 + i,
    level: 98,
    slot: 1,
    skin_sort: 1 + (i % 5),
  })),
  attrs: Object.fromEntries(sysData.sysEquip.attr.map(({ id }) => [id, 98_765 * (id % 7)])),
  skills: skills().map(({ Id }, i) => ({ id: Id, value: 12 + i, valueEx: 1 + (i % 5) })),
  companions: pets().map(({ id }, i) => ({ id, type: i === 0 ? 1 : 2, value: 1 })),
});

const fighter = (): FighterRecord => ({ ...asFighter(showInfo), attrs: { 1: 1200, 2: 98_000 } });

/**
 * The duel has winSide 1 and so shows a defeat.
 */
export default {
  'view/playerDetailInfo': (view: PlayerDetailInfo) => view.initView(details()),
  'view/playerPetInfo': (view: PlayerPetInfo) => view.initView(details().companions ?? []),
  'view/playerSkillInfo': (view: PlayerSkillInfo) => view.initView(details().skills ?? []),
  'view/attrCompareView': (view: AttrCompareView) => view.setData(details()),
  'view/playerDuelResult': (view: PlayerDuelResult) =>
    view.initView({
      leftFights: [asFighter(playerData.getPlayerShow())],
      rightFights: [fighter()],
      winSide: 1,
    }),
  'view/reportPlayerView': (view: ReportPlayerView) => {
    view.initView(501, '冒险者小星星');
    // Ticks the third reason, after initView, which would clear the flag of the item again.
    view.setSelect(2, true);
  },
} satisfies Samples;
