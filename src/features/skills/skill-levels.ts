import type { SkillInfo } from '#messages/records/skill';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { mergeStatsData, type StatsEntry } from '#state/utils';

/** Values by skill id. */
export type SkillMap = Record<number, number>;

interface SkillRecord {
  /** Only owned skills have a level. */
  skillIdLvs: SkillMap;
  /** Without an entry a skill has its first star. */
  skillIdStar: SkillMap;
  /** JSON text: group id to the skill id of each slot, 0 for an empty one. */
  allGroup: string;
  skillGroupId: number;
}

interface SkillLevelChange {
  id: number;
  lv: number;
  tolv: number;
}

interface SkillPowerDelta {
  cpnum: number;
  attrdata: StatsEntry[];
}

export const recordOf = (info: SkillInfo = {}): SkillRecord => ({
  skillIdLvs: { ...info.skillIdLvs },
  skillIdStar: { ...info.skillIdStar },
  allGroup: info.allGroup || '{}',
  skillGroupId: info.skillGroupId ?? 0,
});

const RAISED = 'sound/sound_12';

export const tellSkillRed = (): void => tellRed(RedPointType.skill);

/** Levels and stars of the player's skills, and what a change of them adds to the hero. */
export class SkillLevels {
  skilldata: SkillRecord;

  constructor(info?: SkillInfo) {
    this.skilldata = recordOf(info);
  }

  getSkillLV(id: number): number {
    return this.skilldata.skillIdLvs[id] ?? 0;
  }

  getSkillStar(id: number): number {
    return this.skilldata.skillIdStar[id] ?? 0;
  }

  getSkillLvCp(changes: readonly SkillLevelChange[]): SkillPowerDelta {
    const { sysSkill } = sysData;
    return deltaOf(
      changes,
      (id, level) => sysSkill.findByIdSkilllV(id, level)?.ComatRef,
      (id, level) => sysSkill.findByIdSkillAttr(id, level),
    );
  }

  getSkillStarLvCp(changes: readonly SkillLevelChange[]): SkillPowerDelta {
    const { sysSkill } = sysData;
    return deltaOf(
      changes,
      (id, star) => sysSkill.getSkillStarById(id, star)?.ComatRef,
      (id, star) => sysSkill.findSkillStarAttr(id, star),
    );
  }

  /** After one tap has raised several skills. */
  upSkill(upIdLvs: SkillMap = {}, ids: readonly number[]): readonly number[] {
    const changes = ids.map(id => ({
      id,
      lv: this.getSkillLV(id),
      tolv: upIdLvs[id] ?? this.getSkillLV(id),
    }));
    const { cpnum, attrdata } = this.getSkillLvCp(changes);
    playerData.attr.addOrreduce(cpnum);
    playerData.attr.setStatsList(attrdata);
    Object.assign(this.skilldata.skillIdLvs, upIdLvs);
    overallEventTarget.emit('SkillUp', [...ids]);
    tellSkillRed();
    audioManage.playOneShot(RAISED);
    return ids;
  }

  upSkillOrreduce(levels: SkillMap = {}): SkillPowerDelta {
    const { ids, delta } = this.storeLevels(levels);
    overallEventTarget.emit('SkillUp', ids);
    tellRaised();
    return delta;
  }

  upOrReduceSkillStar(stars: SkillMap = {}): SkillPowerDelta {
    const { ids, delta } = this.storeStars(stars);
    overallEventTarget.emit('SkillUpStar', ids);
    tellRaised();
    return delta;
  }

  /** As a reply says. The fight power is asked for again in any case: it may have fallen. */
  updateSkillLv(levels?: SkillMap): void {
    playerData.attr.addOrreduce(this.upSkillOrreduce(levels).cpnum);
  }

  updateSkillStar(stars?: SkillMap): void {
    playerData.attr.addOrreduce(this.upOrReduceSkillStar(stars).cpnum);
  }

  /** Without telling anybody. */
  storeLevels(levels: SkillMap) {
    const { skillIdLvs } = this.skilldata;
    const changes = changesIn(skillIdLvs, levels).filter(({ tolv }) => tolv > 0);
    return store(skillIdLvs, levels, changes, this.getSkillLvCp(changes));
  }

  /** The first star that is noted of a skill is the one it has anyway. */
  storeStars(stars: SkillMap) {
    const { skillIdStar } = this.skilldata;
    const changes = changesIn(skillIdStar, stars).filter(({ lv }) => lv > 0);
    return store(skillIdStar, stars, changes, this.getSkillStarLvCp(changes));
  }
}

const changesIn = (before: SkillMap, now: SkillMap): SkillLevelChange[] =>
  Object.entries(now).map(([id, tolv]) => ({ id: Number(id), lv: before[Number(id)] ?? 0, tolv }));

function store(known: SkillMap, now: SkillMap, changes: readonly SkillLevelChange[], delta: SkillPowerDelta) {
  playerData.attr.setStatsList(delta.attrdata);
  Object.assign(known, now);
  return { ids: changes.map(({ id }) => id), delta };
}

function tellRaised(): void {
  tellSkillRed();
  overallEventTarget.emit('SkillChangeIcon', EquipButton.Skill);
  audioManage.playOneShot(RAISED);
}

/** Power counts only on the way up; attributes are paired by their places. */
function deltaOf(
  changes: readonly SkillLevelChange[],
  powerOf: (id: number, step: number) => number | undefined,
  attrOf: (id: number, step: number) => StatsEntry[],
): SkillPowerDelta {
  let cpnum = 0;
  let attrdata: StatsEntry[] = [];
  for (const { id, lv, tolv } of changes) {
    for (let step = lv + 1; step <= tolv; step++) cpnum += powerOf(id, step) ?? 0;
    const before = attrOf(id, lv);
    const gained = attrOf(id, tolv).map(({ id, num }, i) => ({ id, num: num - (before[i]?.num ?? 0) }));
    attrdata = mergeStatsData(attrdata, gained);
  }
  return { cpnum, attrdata };
}
