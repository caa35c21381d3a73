/*
 * Plays one path through the real screens: the player unlocks an advanced wing, raises it once,
 * wears it and activates its skill. The client's state is then held against the server's, against
 * what another player is told, and against itself after a reload.
 */
import { expect, test } from 'vitest';
import { PHOENIX_FEATHER, WIND_SCROLL } from '#features/wings/advanced/items';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { heroBuffs } from '#state/slots/hero-buffs';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';

const GALE = 301;
const GALE_ITEM = 195_101;
const GALE_SKILL = 72_211;

test('advanced wings are unlocked, raised, used and worn, and a new login knows of all that', async () => {
  const play = await startPlay();
  play.unlock(Functions.WINGS);
  // The items go straight into the server's player, so the reload has to come after them for the
  // client to hear of them.
  Object.assign(play.player.items, { [GALE_ITEM]: 1, [PHOENIX_FEATHER]: 30, [WIND_SCROLL]: 5 });
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.WINGS);
  await play.run(1);
  await play.tap('wing_main_view/化形', 1);
  await play.tap('advanced/解锁', 1);
  await play.tap('rewardView/确定', 1);
  await play.tap('btn_uplv', 1);
  await play.tap('rewardView/确定', 1);
  await play.tap('advanced/使用', 1);
  await play.tap('advanced/幻化', 1);
  await play.tap('skillItem', 0.5);
  await play.tap('illusionSkillView/激活', 1);
  const state = () => {
    const { wingData } = playerData;
    const buffs = heroBuffs().map(({ __skillbuffRef }) => __skillbuffRef?.key);
    return [wingData.getAdvanceLvById(GALE), wingData.useNormalId, wingData.getIllusionSkillLv(), buffs];
  };
  // One unlock and one raise make level 2. The skill at level 1 adds the buff 72_211 + 1 = 72_212.
  expect(state()).toEqual([2, GALE, 1, [72_301, GALE_SKILL + 1]]);
  expectAgreement(play);
  const { showInfo } = new Friend(play, 'bob').ask('area.areaHandler.getPlayerDetailShow', {
    targetId: play.player.id,
    serverId: 1,
  })!;
  expect(showInfo?.skins?.[SkinType.wing]).toBe(GALE);
  const before = state();
  await play.reload();
  expect(state()).toEqual(before);
});
