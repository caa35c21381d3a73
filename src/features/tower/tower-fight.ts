import type { CopyFightParams } from '#features/copies/fight/copy-fight';
import { lowerDamagePanel } from '#features/stages/fight/damage-panel';
import { askForOffer } from '#features/stages/fight/defeat';
import { sysData } from '#state/sys-data';
import { CopyFightPataView } from './copy-fight-pata-view';
import { towerRow } from './floors';

/** The panel of skills stands below the bar of the hero. */
const PANEL_DROP = 190;

/** The camps of a floor come one after the other to where the hero stands, and all fighters have a bar of their own. */
export function towerRules(floor: number): CopyFightParams {
  const { copyLevelRefs, name, Ttime = 0, map } = towerRow();
  const { baseCamp, level } = copyLevelRefs[floor - 1]!;
  let bars: CopyFightPataView | null = null;
  return {
    title: `${name}(${floor}层)`,
    seconds: Ttime,
    map,
    monsterGroups: baseCamp,
    level,
    scenePath: 'fight/jarFight_pata',
    hasEntrances: false,
    hasDoors: false,
    prepare({ ff }) {
      bars = ff.node.getComponentInChildren(CopyFightPataView);
      if (ff.main) bars?.setMine(ff.main);
      // Who waits there can be seen while the hero still walks in.
      bars?.setHpBar(sysData.sysMonster.findCampById(baseCamp[0]!).Monstercamp ?? []);
    },
    wave(fight, _, camp) {
      bars?.setHpBar(camp);
      lowerDamagePanel(fight.ff, PANEL_DROP);
      fight.bring(camp);
    },
    joined(unit, entry) {
      if (unit.monster) bars?.setFightData(entry, unit.monster, unit);
    },
    lost: () => askForOffer(2),
  };
}
