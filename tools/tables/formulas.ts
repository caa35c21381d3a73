import type { Configuration } from '#state/tables/configuration';
import type { WorldLevelRow } from '#state/tables/sys-world-level';
import { abyssTables } from './abyss-tables';
import { advancedWingTables } from './advanced-wing-tables';
import { artifactTables } from './artifact-tables';
import { bossCelebrationTables } from './boss-celebration-tables';
import { careerTables } from './career-tables';
import { collectionTables } from './collection-tables';
import { copyTables } from './copy-tables';
import { dayActivityTables } from './day-activity-tables';
import { drawTables } from './draw-tables';
import { dressTables } from './dress-tables';
import { equipmentTables } from './equipment-tables';
import { gemTables } from './gem-tables';
import { growthPathTables } from './growth-path-tables';
import { haloTables } from './halo-tables';
import { handbookTables } from './handbook-tables';
import { holyEquipmentTables } from './holy-equipment-tables';
import { mergeSprintTables } from './merge-sprint-tables';
import { nightTables } from './night-tables';
import { passTables } from './pass-tables';
import { petTables } from './pet-tables';
import { questTables } from './quest-tables';
import { rebateTables } from './rebate-tables';
import { redPacketRainTables } from './red-packet-rain-tables';
import { relicTables } from './relic-tables';
import { roleLevelRef } from './role-tables';
import { rotateTowerTables } from './rotate-tower-tables';
import { shopTables } from './shop-tables';
import { skillStarRef } from './skill-star-tables';
import { skillTables } from './skill-tables';
import { soulSpriteTables } from './soul-sprite-tables';
import { sprintTables } from './sprint-tables';
import { stageTables } from './stage-tables';
import { statueTables } from './statue-tables';
import { summonTables } from './summon-tables';
import { systemEventTables } from './system-event-tables';
import { talentTables } from './talent-tables';
import { taskTables } from './task-tables';
import { teamChallengeTables } from './team-challenge-tables';
import { teamCopyTables } from './team-copy-tables';
import { titleTables } from './title-tables';
import { towerTables } from './tower-tables';
import { trialTables } from './trial-tables';
import { welfareTables } from './welfare-tables';
import { wingTables } from './wing-tables';

/** How far a player of average zeal has come by a day of the server. */
function worldLevel(day: number): number {
  return Math.round(10 * day ** 0.55);
}

/** Levels off the world level, and what they change: those behind catch up, those ahead are held back. */
const bands: { difference: [number, number]; effect: number; attrEffect: number }[] = [
  { difference: [-1000, -20], effect: 50, attrEffect: 10 },
  { difference: [-20, -10], effect: 20, attrEffect: 5 },
  { difference: [-10, 10], effect: 0, attrEffect: 0 },
  { difference: [10, 1000], effect: -30, attrEffect: 0 },
];

function wordLevelRef(): WorldLevelRow[] {
  const days = Array.from({ length: 60 }, (_, i) => i + 1);
  return days.map(day => ({
    day,
    level: worldLevel(day),
    difference: bands.map(({ difference }) => difference),
    addition: bands.map(({ effect }) => effect),
    addition2: bands.map(({ attrEffect }) => attrEffect),
  }));
}

type Tables = { [Name in keyof Configuration]?: () => Configuration[Name] };

/** Computed rows of a table whose others are written by hand; the name of their file goes on behind that of the table. */
type Parts = { [Name in keyof Configuration & string as `${Name}.${string}`]: () => Configuration[Name] };

/** Tables that follow from a few numbers. `vitest run tools/tables -u` writes them to `assets/data`. */
export const formulas: Tables & Parts = {
  wordLevelRef,
  roleLevelRef,
  skillStarRef,
  ...equipmentTables,
  ...gemTables,
  ...holyEquipmentTables,
  ...haloTables,
  ...wingTables,
  ...advancedWingTables,
  ...artifactTables,
  ...statueTables,
  ...relicTables,
  ...soulSpriteTables,
  ...skillTables,
  ...petTables,
  ...stageTables,
  ...taskTables,
  ...questTables,
  ...growthPathTables,
  ...titleTables,
  ...shopTables,
  ...summonTables,
  ...careerTables,
  ...talentTables,
  ...copyTables,
  ...rotateTowerTables,
  ...towerTables,
  ...trialTables,
  ...teamCopyTables,
  ...teamChallengeTables,
  ...dayActivityTables,
  ...rebateTables,
  ...passTables,
  ...drawTables,
  ...systemEventTables,
  ...redPacketRainTables,
  ...bossCelebrationTables,
  ...mergeSprintTables,
  ...welfareTables,
  ...sprintTables,
  ...abyssTables,
  ...nightTables,
  ...handbookTables,
  ...dressTables,
  ...collectionTables,
};

/** One row a line, so that changes can be read. Tables are lists or records of rows. */
export function tableText(rows: object): string {
  const isList = Array.isArray(rows);
  const lines = Object.entries(rows).map(([key, row]) =>
    isList ? `  ${JSON.stringify(row)}` : `  "${key}": ${JSON.stringify(row)}`,
  );
  return `${isList ? '[' : '{'}\n${lines.join(',\n')}\n${isList ? ']' : '}'}\n`;
}
