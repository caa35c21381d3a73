/*
 * Shows the pets of one seat, their attributes, skills and what they can be joined into, and lets
 * the player sell or join them. Opening it stores the seat, and the painting steps and both
 * buttons work on that stored seat until close clears it. Selling takes one pet and paints the
 * panel again while others remain; joining takes a whole set from the stage, adds one pet of the
 * next quality and closes.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Toggle } from '#engine/ui/toggle';
import { PetItem } from '#features/pets/cells/pet-item';
import type { PetRow } from '#features/pets/rows';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet, setNodeGray, toFixed } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { attackOf } from '../run/damage';
import { share } from '../run/shares';
import type { TDGameCtrl } from '../run/td-game-ctrl';
import { run, TDBagItem } from '../run/td-game-data';
import { TDBuffAttrKey } from './buffs/td-buff';
import { canJoin, nextQualityOf, SET } from './joining';
import { salePriceOf } from './sale';
import type { TDHeroGrid } from './td-hero-grid';
import { TDSkillItem } from './td-skill-item';

export const TDGameCheckHeroViewType = { SKILL: 0, SYNC: 1 } as const;

/** What stands on a seat, and what can be done with it. */
export class TDGameCheckHero extends Component {
  heroModel = ref(Node);
  heroName = ref(Label);
  heroSell = ref(Label);
  btn_synthesis = ref(Node);
  btn_sell = ref(Node);
  attrAtk = ref(Label);
  attrAddAtk = ref(Label);
  attrAtkSpd = ref(Label);
  attrAddAtkSpd = ref(Label);
  skillName = ref(Label);
  skillDetail = ref(RichText);
  skillItem = ref(Prefab);
  skillList = ref(Node);
  skillToggle = ref(Toggle);
  syncToggle = ref(Toggle);
  skillNode = ref(Node);
  syncNode = ref(Node);
  canSynHeroLayout = ref(Node);
  petItem = ref(Prefab);
  joinTips = ref(Label);
  /**
   * Null while the panel is closed, which makes both buttons do nothing.
   */
  #grid: TDHeroGrid | null = null;

  get #game(): TDGameCtrl | undefined {
    return this.#grid?.gameCtrl;
  }

  show(grid: TDHeroGrid): void {
    const pet = sysData.sysPet.findById(grid.heroId);
    if (!pet) return;
    // Must be set before the steps below, which read the seat from this field and not from an
    // argument.
    this.#grid = grid;
    this.node.active = true;
    this.heroName.text = pet.name;
    this.heroName.color = sysData.sysPet.getPetQualityColor(pet.quality);
    this.heroSell.text = String(salePriceOf(pet));
    void loadUItModelByPet(pet.id, this.heroModel);
    this.#showAttributes();
    this.#showSkills();
    this.#showJoining(pet);
    this.showPage(null, String(TDGameCheckHeroViewType.SKILL));
    grid.gameCtrl.guildOpenHero?.();
  }

  #showAttributes(): void {
    // The first pet speaks for the whole seat, although the buffs of its neighbours may differ.
    const [hero] = this.#grid?.heroes ?? [];
    if (!hero) return;
    const { atk, spd } = hero.row;
    // Only the gain, not the sum: a speed of 2 and a share of 0.25 give 0.5.
    const faster = spd * share(hero.raised(TDBuffAttrKey.SPEED));
    this.attrAtk.text = String(atk);
    this.attrAddAtk.text = `+${Math.round(attackOf(hero) - atk)}`;
    this.attrAtkSpd.text = toFixed(spd, 1);
    this.attrAddAtkSpd.text = `+${toFixed(faster, 2)}`;
  }

  #showSkills(): void {
    const ids = this.#grid?._configData?.effect ?? [];
    showRows(this.skillList, this.skillItem, ids, TDSkillItem, (card, id, i) => {
      card.init(id, 1, false, false, i);
      card.clickCallback = this.#describe;
    });
    // Begins with the last skill. Without skills the index is -1, which marks no card.
    this.#describe(ids.length - 1);
  }

  #describe = (index: number): void => {
    // The position among the children must equal the index that the card got in init.
    for (const [i, card] of this.skillList.children.entries()) {
      card.getComponent(TDSkillItem)?.setSelectState(i === index);
    }
    const id = this.#grid?._configData?.effect[index] ?? 0;
    const { name = '', name4 = '' } = sysData.sysTowerDefend.tdSkillConfigMap.get(id) ?? {};
    this.skillName.text = name;
    this.skillDetail.text = name4;
  };

  #showJoining(pet: PetRow): void {
    const game = this.#game!;
    const next = nextQualityOf(pet.id);
    this.btn_synthesis.active = next !== undefined;
    // Gray only shows that the set is not complete; onclickSynthesis checks it again for itself.
    setNodeGray(this.btn_synthesis, !canJoin(game, pet.id));
    const count = game.getHeroStageCount(pet.id);
    // Counts the whole stage, not this seat alone. The text stops at a full set: with a set of 3,
    // five pets still read 3/3.
    this.joinTips.text = next
      ? `${SET}只相同的异兽可以合成（${Math.min(count, SET)}/${SET}）`
      : '集齐同伴后可以召唤神兽';
    // Ids without a pet row drop out here.
    const myths = run()
      .getAllCanComboPet(pet.id)
      .flatMap(id => sysData.sysPet.findById(id) ?? []);
    showRows(
      this.canSynHeroLayout,
      this.petItem,
      [...(next ? [next] : []), ...myths],
      PetItem,
      (cell, each) => cell.initSynPreivew(each, 0, sysData.sysPet.starOf(each.id)),
    );
  }

  /**
   * The page comes as text and is turned into a number; whatever is not SKILL shows the joining
   * page.
   */
  showPage(_event: unknown, page: string): void {
    const isSkill = Number(page) === TDGameCheckHeroViewType.SKILL;
    this.skillToggle.checked = isSkill;
    this.syncToggle.checked = !isSkill;
    this.skillNode.active = isSkill;
    this.syncNode.active = !isSkill;
  }

  /** Three of them, wherever they stand, make one of the next quality here. */
  onclickSynthesis(): void {
    const [grid, game] = [this.#grid, this.#game];
    const next = grid && nextQualityOf(grid.heroId);
    if (!grid || !game || !next) return;
    if (!canJoin(game, grid.heroId)) {
      viewManage.showTips(`需要${SET}只相同的异兽`);
      return;
    }
    // Keeps the id, because the seat's own heroId becomes 0 as soon as its last pet is removed.
    const used = Array.from({ length: SET }, () => grid.heroId);
    // Asked before anything is removed, so a refusal costs no pets.
    if (!game.hasRoomFor([next.id], used)) {
      viewManage.showTips('没有空位了，先出售异兽');
      return;
    }
    // This seat gives its pets first, the rest of the stage the others. With a set of 3 and two
    // pets here, two rounds empty the seat, its id no longer matches, and the third pet is taken
    // by id.
    for (let left = SET; left > 0; left--) {
      if (grid.heroId === used[0]) grid.removeHero();
      else game.removeHeroById(used[0]!);
    }
    // Comes after the removal, when the places of the used pets are free.
    game.addHero(grid.node, next, true);
    game.guildSynthHero?.();
    this.close();
  }

  onclickSell(): void {
    const grid = this.#grid;
    // Read before the removal, since the price is still needed when the seat has lost its id.
    const pet = grid && sysData.sysPet.findById(grid.heroId);
    if (!pet) return;
    grid.removeHero();
    run().resultBagItem(TDBagItem.SUMMON_COINS, salePriceOf(pet));
    // Painting again also goes back to the skill page.
    if (grid.heroCount > 0) this.show(grid);
    else this.close();
  }

  close(): void {
    this.node.active = false;
    this.#grid = null;
  }
}
