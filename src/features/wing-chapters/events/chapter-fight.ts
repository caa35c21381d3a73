import { BuffData } from '#battle/buffs/buff-data';
import { BuffTarget, type SkillBuffRow } from '#battle/buffs/skill-buff-row';
import { BattleResult } from '#battle/field/ff';
import { calAttr, type FightAttr, WHOLE } from '#battle/units/damage/fight-attr';
import { application } from '#engine/application';
import { openCopyFight } from '#features/copies/fight/copy-fight';
import { watchFight } from '#features/copies/fight/watch-fight';
import type { FightRecord } from '#messages/records/fight-record';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { type FightEventRow, WingLevelEeventType } from '../rows';

const PATH = 'fight/zf_buff_fight';
/** Seconds that a fight may last: one that the server has decided, and one of the player's own. */
const REPLAY = 30;
const TRIAL = 90;

/** The buff that the chosen item brings. */
function itemBuff(): SkillBuffRow | undefined {
  const { effect } = sysData.sysItem.getItemCfg(playerData.wingLevelData.selectMonsterItemId) ?? {};
  return effect?.[0] ? sysData.sysSkill.findBuffById(effect[0]) : undefined;
}

/** Those of the chapter, then that of the item. */
export function getAddBuff(): SkillBuffRow[] {
  const { buff = [] } = playerData.wingLevelData.chapterDetail ?? {};
  return [...buff.map(id => sysData.sysSkill.findBuffById(id)), itemBuff()].filter(row => !!row);
}

/** Shows how the server's verdict has come about. */
export const replay = (record: FightRecord, title: string): Promise<void> =>
  watchFight(record, {
    title,
    seconds: REPLAY,
    path: PATH,
    loaded(_, view) {
      view.setBtnStr('跳过');
      view.showWon(getAddBuff());
    },
  });

/** The player tries himself against the monsters, wave by wave. It costs and brings nothing. */
export async function tryFight(row: FightEventRow, chapterId: number): Promise<void> {
  const { wingLevelData } = playerData;
  const { sysWingLevel } = sysData;
  const [, , raise = 0] = sysWingLevel.getHardConf(wingLevelData.getDiffculty()) ?? [];
  const bossLevel = wingLevelData.getFbListChapter(chapterId)?.bossLevel ?? 0;
  const levelOf = (level: number) =>
    row.type === WingLevelEeventType.monsterWeek ? sysWingLevel.getBossLevel(row.id, bossLevel) : level;
  const extra = itemBuff();
  const ofHero = getAddBuff().filter(buff => buff !== extra || buff.target === BuffTarget.self);
  const ofEnemies = extra?.target === BuffTarget.struck ? [new BuffData(extra)] : [];
  await openCopyFight({
    title: `${row.name}·试战`,
    tips: '试战不消耗道具，也没有奖励',
    seconds: TRIAL,
    scenePath: PATH,
    monsterGroups: row.effect.map(([id, level, count]) => [[id, levelOf(level), count]]),
    prepare({ copyFightView, ff }) {
      void ff.main?.setBuffs([...playerData.getBuffs(), ...ofHero.map(buff => new BuffData(buff))]);
      copyFightView.showWon(getAddBuff());
    },
    strengthen: attr => strengthen(attr, raise),
    buffsOf: () => ofEnemies,
    place: () => 7 + 2 * application.random(),
    ended(result) {
      if (result === BattleResult.win) viewManage.showTips('试战胜利');
    },
  });
}

/** `raise` is in units of 100,000. */
function strengthen(attr: FightAttr, raise: number): void {
  if (raise === 0) return;
  for (const name of ['atk', 'hp', 'def', 'spd'] as const) attr[name] *= 1 + raise / WHOLE;
  calAttr(attr);
}
