/*
 * Plugs the artifacts that the player wins into the pages shared with halos and wings, through one
 * LookKind object, and draws artifact models for other pages too. The reading methods turn table
 * rows into looks, steps and prices, and the asking methods send requests. `wear` and `useSkill`
 * store the reply in the player's data themselves, while `raise` and `raiseSkill` leave that to
 * `learn` and `learnSkill`. A level of 0 stands for an artifact that is not unlocked yet.
 */
import { buffText } from '#battle/ui/buff-item';
import type { Node } from '#engine/node';
import type { Look, LookKind, LooksOwned } from '#features/advanced-looks/looks';
import { GameRoute } from '#messages/game-route';
import type { GodEquipInfo } from '#messages/records/god-equip';
import { gameApi } from '#startup/game-api';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { replaceParams, setModel, showPropSourceView } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { type GodEquipRow, GodEquipType } from './rows';

const MODELS = 'model/godequip/';
const SIZE = 250;
const HEIGHT = 90;

const sys = () => sysData.sysGodEquip;
const own = () => playerData.godEquip;

/** Shows an artifact in place of what the holder held; for 0, nothing. */
export async function drawArtifact(holder: Node, id: number): Promise<void> {
  const row = sys().getGodEquipCfg(id);
  if (row) {
    await setModel(MODELS + row.prefab, holder, true, SIZE);
    return;
  }
  // One that is still on its way comes too late.
  beginLoad(holder);
  holder.destroyAllChildren();
}

/** Where others stand on their feet, artifacts float. */
async function drawFloating(holder: Node, id: number): Promise<void> {
  await drawArtifact(holder, id);
  // The children are moved after the await because drawArtifact replaces them; for id 0 none are
  // left and the loop does nothing.
  for (const model of holder.children) model.setPosition(0, HEIGHT);
}

const lookOf = ({ refId: id, name, icon, quality, prefab: modle }: GodEquipRow): Look => ({
  id,
  name,
  icon,
  quality,
  modle,
});

/**
 * Fields missing from the record count as 0 or empty, and an artifact that is not in `g_list` has
 * level 0, so callers need no checks of their own.
 */
export function artifactsOf({ c_id = 0, c_buff = 0, skill_lv = 0, g_list = [] }: GodEquipInfo): LooksOwned {
  const levelOf = (id: number) => g_list.find(each => each.id === id)?.lv ?? 0;
  return { levelOf, worn: c_id, used: c_buff, skillLevel: skill_lv };
}

/** The artifacts that the player wins, for the pages that they share with halos and wings. */
export const artifactLooks: LookKind = {
  entrance: EquipButton.GodEquip,
  raising: '升星',
  inUse: '正在使用该buff！',
  usesFirst: true,
  lacks(itemId, level) {
    if (level > 0) viewManage.showTips('材料不足，无法升星');
    else if (sysData.sysItem.getItemCfg(itemId)?.itemWay?.length) showPropSourceView(itemId);
    else viewManage.showTips('道具不足，无法解锁！');
  },
  looks: () => sys().getGodEquipList(GodEquipType.advance).map(lookOf),
  lookOfItem(itemId) {
    const row = sys().getGodEquipByItemId(itemId);
    return row ? lookOf(row) : undefined;
  },
  // Level 0 previews the first star, so a locked artifact already shows what unlocking brings.
  // `buffEffect` holds the buff's id first and then the values of that star. A star without a
  // price, which is the top one, yields no gift.
  stepOf(id, level) {
    const look = sys().getGodEquipCfg(id);
    const star = sys().getAdvanceCfgByLv(id, Math.max(1, level));
    if (!look || !star) return undefined;
    const { icon, quality } = look;
    const buff = sysData.sysSkill.findBuffById(star.buffEffect[0]);
    const text = replaceParams(buff?.text ?? '', star.buffEffect);
    const skill = buff && { name: buff.name ?? '', text, icon, quality };
    return { attr: star.attr, skill, gift: star.consume && star.lvGift };
  },
  topLevel: id => sys().getAdvanceMaxLevel(id),
  // The unlocking price is in the artifact's own row; after that, the row of the current star
  // holds the price of the next. With the shown tables that is 10 cores at level 0, 20 at star 1,
  // and undefined at the top star.
  priceOf: (id, level) =>
    (level > 0 ? sys().getAdvanceCfgByLv(id, level) : sys().getGodEquipCfg(id))?.consume,
  // The row of the star reached already holds the gain of that one star, so the level before is
  // not needed.
  gainOf: (id, _, to) => sys().getAdvanceCfgByLv(id, to)?.ComatRef ?? 0,
  draw: (holder, { id }) => void drawFloating(holder, id),
  floats: true,

  owned: () => artifactsOf(own().sGodEquipData),
  canRaise: id => own().getAdvGodEquipRed(id),
  // Without a reply nothing changes. A reply whose id is 0 or missing means that the artifact was
  // taken off, which also decides the tip.
  async wear(id) {
    const reply = await gameApi.godEquipApi.requestSwitchGodId(id);
    if (!reply) return undefined;
    own().updateNormalUseId(reply.id ?? 0);
    viewManage.showTips(reply.id ? '已替换神器外观' : '已脱下神器');
    return reply;
  },
  async useSkill(id) {
    const reply = await gameApi.godEquipApi.requestPutonBuff(id);
    if (reply) own().updateGodEquipBuff(reply.id ?? 0);
    return reply;
  },
  // Level 0 asks to unlock, a higher one asks for a star. Missing lists become empty ones, so the
  // caller can walk through them unchecked.
  async raise(id, level) {
    const { godEquipApi } = gameApi;
    const reply = await (level > 0
      ? godEquipApi.requestGodEquipUpStar(id)
      : godEquipApi.requestUnlockAdvGodEquip(id));
    return reply && { id, level: reply.lv ?? 0, costList: reply.costList ?? [], reward: reply.reward ?? [] };
  },
  learn: (id, level) => own().updateAdvGodEquipInfo(id, level),

  // Unlike the stars, a skill row holds the price of reaching its own level, so the price comes
  // from the next row: at level 3, the 20 scrolls of row 4. At the top level there is no price.
  skillStep(level) {
    const row = sys().getSpskillCfg(level);
    const skill = row && sysData.sysSkill.findById(row.buffid);
    if (!skill) return undefined;
    const buff = sysData.sysSkill.findBuffById(row.buffid);
    const text = buff ? buffText(buff) : (skill.txt ?? '');
    const price = level < sys().getSpSkillMaxLv() ? sys().getSpskillCfg(level + 1)?.consume : undefined;
    return { skill, text, price };
  },
  topSkillLevel: () => sys().getSpSkillMaxLv(),
  canRaiseSkill: () => own().getGodSpSkillRedPoint(),
  raiseSkill: () => gameApi.askOnce(GameRoute.connector_godEquipHandler_onSkillLevelUp, {}),
  learnSkill: level => own().updateIllusionSkillLv(level),
};
