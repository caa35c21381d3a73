import { viewManage } from '#ui/views/view-manage';
import type { GroundItem } from '../field/ground-item';

/** The player chooses a seed. */
export function openPlantView(chosen: (seed: number) => unknown): void {
  viewManage.open('view/home/park/manor/plant_view', view => {
    view.plantCb = chosen;
  });
}

/** The player chooses a manure, and how much of it for a certain plot. */
export function openManureView(
  ground: GroundItem | null,
  chosen: (manure: number, amount: number) => unknown,
): void {
  viewManage.open('view/home/park/manor/manure_view', view => {
    view.groundItem = ground;
    view.onManureCb = chosen;
  });
}
