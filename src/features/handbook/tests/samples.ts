/*
 * Puts a fixed state into the player's data and then shows the views of the handbook on it, with
 * one function for each path. study comes first in each of them, because the views read levels,
 * skills and pets while they are being drawn.
 */
import { afterMainLine } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { CodexObj } from '#features/handbook/codex-obj';
import { type CodexPetView, PetHandbookSeriesItem } from '#features/handbook/pets/codex-pet-view';
import type { PetHandbookView } from '#features/handbook/pets/pet-handbook-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** Somebody who has raised some skills and pets, and part of the handbooks. */
function study(): void {
  playerData.role._roleData.roleType = 2;
  playerData.role._roleData.level = 60;
  playerData.skill.updateSkillInfo({ 1101: 3, 1102: 3, 1103: 2 }, { 1101: 30, 1102: 20, 1103: 10, 1104: 8 });
  playerData.pet.unlock([11_105, 11_206, 11_307, 11_510, 11_704, 11_906]);
  playerData.codex.replaceAll({
    infos: [
      { id: 4001, iLv: 3 },
      { id: 4002, iLv: 8 },
      { id: 3001, iLv: 2 },
      { id: 3201, iLv: 9 },
    ],
  });
}

export default {
  'view/handbook/handbook': (view: CodexObj) => {
    study();
    afterMainLine(() => view.showPagebyIndex(0));
  },
  'view/petHandbookView': (view: PetHandbookView) => {
    study();
    // With null for the page, a raised entry redraws this view alone.
    view.init(sysData.sysCodex.handbookSeries[0]!, null);
  },
  'view/handbook/series': (row: Node) => {
    study();
    // init only stores the page, and a tap hands it on, so an empty object is enough to draw the
    // row.
    row.getComponent(PetHandbookSeriesItem)!.init(sysData.sysCodex.handbookSeries[0]!, {} as CodexPetView);
  },
} satisfies Samples;
