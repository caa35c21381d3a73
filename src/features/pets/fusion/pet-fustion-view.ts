/*
 * Lets the player choose a fusion, shows its result and materials, and carries it out. The chosen
 * index is the one piece of state: #row looks up the table with it, and #choose redraws marks,
 * figure, skills and materials whenever it changes. Changes in the bag redraw just the veils and
 * the materials. A fusion goes from onclickFustion through usePets, which may ask first, to #fuse,
 * which books the answer and then mends the line-up.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { PetFigure } from '../cells/pet-figure';
import { PetSkillItem, PetSkillPreviewItem } from '../cells/pet-skill-item';
import { PetPage } from '../companion';
import { tellNothingToJoin } from '../compound/compound-pets';
import { repairLineUp, usePets } from '../line-up';
import type { PetMergeRow } from '../rows';
import { showStarSkills } from '../star-skills';
import { PetFustionDisplayItem } from './pet-fustion-display-item';
import { PetFustionMatItem } from './pet-fustion-mat-item';

/** Makes a pet of others that are not its kind. */
export class PetFustionView extends PetPage {
  figure = ref(PetFigure);
  petSkillPreviewItem = ref(PetSkillPreviewItem);
  /** Skills that come with stars. */
  skillContent = refs(PetSkillItem);
  fustionMatNode = refs(PetFustionMatItem);
  /** Between them. */
  fustionAdd = refs(Node);
  fustionTips = ref(Label);
  fustionBtn = ref(Node);
  fustionDisplayContent = ref(Node);
  fustionDisplayItem = ref(Prefab);
  /**
   * Survives another init, so the page comes back with the same fusion chosen.
   */
  #chosen = 0;

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#itemsChanged, this);
  }

  init(): void {
    const rows = sysData.sysPet.petFustionConfigs;
    const { fustionDisplayContent: content, fustionDisplayItem: cell } = this;
    showRows(content, cell, rows, PetFustionDisplayItem, (item, row, i) => item.init(row, i, this.#choose));
    // After the rows, as the init of an item takes its mark away.
    this.#choose(this.#chosen);
  }

  get #row(): PetMergeRow | undefined {
    return sysData.sysPet.petFustionConfigs[this.#chosen];
  }

  /**
   * Read from the node tree each time, so no list of items has to be kept in step with showRows.
   */
  get #items(): PetFustionDisplayItem[] {
    return this.fustionDisplayContent.getComponentsInChildren(PetFustionDisplayItem);
  }

  #choose = (index: number): void => {
    const { sysPet } = sysData;
    this.#chosen = index;
    for (const [i, item] of this.#items.entries()) item.setSelect(i === index);
    const pet = sysPet.findById(this.#row?.reward ?? 0);
    if (!pet) return;
    this.figure.show(pet, sysPet.starOf(pet.id));
    // The skills are those of star 0, even where the figure above shows the stars the player has
    // reached.
    const skills = sysPet.getPetUpgradeStarInfo(0, pet.id)?.effect ?? [];
    this.petSkillPreviewItem.init(...(skills[0] ?? [0, 0]));
    showStarSkills(this.skillContent, pet, skills);
    this.#showMaterials();
  };

  #showMaterials(): void {
    const cost = this.#row?.cost ?? [];
    // Goes through the cells and not the cost: a cell without a price is hidden, and a price
    // beyond the last cell is not shown.
    for (const [i, cell] of this.fustionMatNode.entries()) {
      const price = cost[i];
      cell.node.active = !!price;
      if (price) cell.init(price);
    }
    // Three materials need two marks: 0 and 1 are below 3 - 1, 2 is not. With one material or none
    // there is no mark.
    for (const [i, mark] of this.fustionAdd.entries()) mark.active = i < cost.length - 1;
    const times = playerData.pet.getPetFustionCount(this.#row?.id ?? 0);
    this.fustionTips.text = this.#row?.cost && (times > 0 ? `可融合${times}次` : '材料不足');
  }

  /**
   * Leaves the redraw to the scheduler instead of doing it inside the bag's event.
   */
  #itemsChanged = (): void => this.scheduleOnce(this.#refresh);

  #refresh = (): void => {
    for (const item of this.#items) item.updateItem();
    this.#showMaterials();
  };

  onclickFustion(): Promise<void> | undefined {
    const row = this.#row;
    if (!row) return undefined;
    // A fusion without a cost skips this check, and usePets then runs it without a question.
    if (row.cost && playerData.pet.getPetFustionCount(row.id) < 1) {
      tellNothingToJoin();
      return undefined;
    }
    // Undefined also comes back when the player is asked first; the fusion then runs from the
    // answer, and nobody awaits it here.
    return usePets(row.cost ?? [], () => this.#fuse(row));
  }

  async #fuse(row: PetMergeRow): Promise<void> {
    const { bag } = playerData;
    const reply = await gameApi.petApi.onCompanionFuse(row.id);
    // Without a reply nothing is booked, shown or mended.
    if (!reply) return;
    void bag.resultData(reply.costList);
    await bag.resultData(reply.reward);
    showCommonReward(reply.reward ?? []);
    // Comes after the bag has been given cost and reward, because the repair reads from the bag
    // which deployed pets are used up and which can take their places.
    await repairLineUp();
    tellRed(RedPointType.pet);
  }
}
