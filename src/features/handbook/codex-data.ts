import { Handbook } from '#features/tasks/handbook-rows';
import { questReds } from '#features/tasks/quests';
import type { HandbookInfo } from '#messages/records/handbook';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type AttrRecord, entriesOf, StatsDataToAttr } from '#state/utils';
import { entryAttributes, isFormOf, isReached, type Merits } from './needs';

declare module '#state/player-data' {
  interface PlayerData {
    codex: CodexData;
  }
}

/** How an entry stands. */
export const _ActiveType = {
  /** Not activated, and what it asks for is missing. */
  lock: 0,
  /** Activated; what the next level asks for is missing. */
  unlock: 1,
  /** It can be activated or raised now. */
  complete: 2,
  max: 3,
} as const;
export type _ActiveType = (typeof _ActiveType)[keyof typeof _ActiveType];

/** By this number the screen of skills asks for its handbook. */
const SKILL_SCREEN = 1;

/** The skills that the player's career has at a place: one or, before he has chosen his branch, two. */
export const skillsAt = (place: number): number[] =>
  sysData.sysSkill.getSkillActive(playerData.getRoleId())[place] ?? [];

/** Two skills at one place belong to careers that are still to be chosen. */
function ownSkillAt(place: number): number {
  const [id = 0] = skillsAt(place);
  const row = sysData.sysSkill.findById(id);
  return row && sysData.sysSkill.isOwnCareer(row) ? id : 0;
}

/** The player has had this form of the pet, or a better one. */
export const hadPet = (petId: number): boolean =>
  playerData.pet.petdata.infos1.some(({ id }) => isFormOf(id, petId));

const own: Merits = {
  hadPet,
  levelAt: place => playerData.skill.getSkillLV(ownSkillAt(place)),
  starAt(place) {
    const id = ownSkillAt(place);
    return playerData.skill.getSkillLV(id) > 0 ? playerData.skill.getSkillStar(id) : 0;
  },
};

/** The player's handbooks of skills and pets. */
export class CodexData {
  /** By entry; others have not been activated. */
  readonly levels = new Map<number, number>();

  constructor(info?: HandbookInfo) {
    this.replaceAll(info);
  }

  replaceAll({ infos = [] }: HandbookInfo = {}): void {
    this.levels.clear();
    for (const { id = 0, iLv = 0 } of infos) this.levels.set(id, iLv);
  }

  /** 0 until the entry is activated. */
  getCodexLv(id: number): number {
    return this.levels.get(id) ?? 0;
  }

  getCodexActive(id: number, _type?: number): _ActiveType {
    const { sysCodex } = sysData;
    const level = this.getCodexLv(id);
    if (level >= sysCodex.getMaxLV(id)) return _ActiveType.max;
    const row = sysCodex.getCodexData(id, level);
    if (row && isReached(row, own)) return _ActiveType.complete;
    return level > 0 ? _ActiveType.unlock : _ActiveType.lock;
  }

  /** Entries that can be activated or raised now. */
  getCodexLockNum(kind: number): number {
    const ids = sysData.sysCodex.getCodexidList(kind === SKILL_SCREEN ? Handbook.skills : kind);
    return ids.filter(id => this.getCodexActive(id) === _ActiveType.complete).length;
  }

  checkHandboookSeriesRed(type: number, group: number): boolean {
    const entries = sysData.sysCodex.getHandbookGroupRef(type, group);
    return entries.some(({ id }) => this.getCodexActive(id, type) === _ActiveType.complete);
  }

  getActiveStateByHandbookType(type: number, group: number): { active: number; total: number } {
    const entries = sysData.sysCodex.getHandbookGroupRef(type, group);
    return { active: entries.filter(({ id }) => this.getCodexLv(id) > 0).length, total: entries.length };
  }

  /** What the handbooks of these types give. */
  getAttr(types: readonly number[]): AttrRecord {
    const { sysCodex } = sysData;
    const ids = types.flatMap(type => sysCodex.getCodexidList(type));
    const pairs = entryAttributes(
      ids.map(id => [id, this.getCodexLv(id)] as const),
      sysCodex,
    );
    return StatsDataToAttr(entriesOf(pairs));
  }

  get hasSkillRed(): boolean {
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(Functions.SKILL_HANDBOOK);
    return isOpen && this.getCodexLockNum(SKILL_SCREEN) > 0;
  }

  get hasPetRed(): boolean {
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(Functions.PET_HANDBOOK);
    return isOpen && this.getCodexLockNum(Handbook.pets) > 0;
  }

  /** `False` is true while nothing waits in the handbooks. Quests have an entrance of their own. */
  isRedTitle() {
    const { hasSkillRed: skill, hasPetRed: pet } = this;
    return { False: !skill && !pet, skill, pet, ...questReds() };
  }

  /** Activates an entry or raises it. False when the server refuses or does not answer. */
  async raise(id: number): Promise<boolean> {
    const reply = replyOf(await gameApi.codexApi.upCodex(id));
    if (!reply) return false;
    this.levels.set(id, (reply as { iLv?: number }).iLv ?? 0);
    playerData.attr.addOrreduce(0);
    overallEventTarget.emit('upCodex');
    return true;
  }
}
