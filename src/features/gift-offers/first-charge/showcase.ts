/*
 * Presents the main reward of a gift in one of two layouts. `showPiece` fills the labels with the
 * gift's texts for the player's family and then loads an animation or the hero's model, while
 * `showPet` sets up the pet's skill and loads its model. Both switch the node groups first, so
 * that one layout replaces the other.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { PetSkillPreviewItem } from '#features/pets/cells/pet-skill-item';
import { worthOf } from '#features/shop/goods/price-tag';
import type { GiftRow } from '#features/shop/rows';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { SHOUCHONGID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { loadUIRoleModel, loadUItModel, loadUItModelByPet } from '#state/utils';
import { PropItem } from '#ui/widgets/prop-item';
import { giftOf, ownFamily } from '../offers';
import { showRowOf } from './show-row';

const families = ['剑士', '法师', '枪手'];
/** By the last digit of a gift, from 1. */
const pieces = ['武器', '衣服', '头盔'];
/** Of the whole set, by family. */
const titles = [
  ['圣主光剑-首充', '梵风战衣-进阶首充', '阿波罗的头盔-进阶首充'],
  ['自然祷歌-首充', '梵风天裙-进阶首充', '阿波罗的头盔-进阶首充'],
  ['无言裁决-首充', '梵风战袍-进阶首充', '阿波罗的头盔-进阶首充'],
];
const CHOSEN = '#FFF555';
const OTHERS = '#9D9476';

/** The gift that is a pet. */
export const PET_GIFT = 10_004;

/** The precious thing of a first charge: a piece of a set that the hero wears, or a pet. */
export class FirstChargeShowcase extends Component {
  pieceNodes = refs(Node);
  petNodes = refs(Node);
  pieceTxt = ref(Label);
  gradeBadge = ref(Node);
  gradeTxts = refs(Label);
  worth = ref(Node);
  worthTxt = ref(Label);
  nameTxts = refs(Label);
  descTxt = ref(Label);
  secondTxt = ref(Label);
  careerTxt = ref(Label);
  item = ref(PropItem);
  countTxt = ref(Label);
  lines = refs(Label);
  titles = refs(Label);
  animation = ref(Node);
  model = ref(Node);
  petModel = ref(Node);
  petSkill = ref(PetSkillPreviewItem);
  skillInfo = ref(Label);

  /** Resolves when the model is there. With `ownClothes` the hero stays as he is, but for the weapon. */
  async showPiece(gift: GiftRow, ownClothes: boolean): Promise<void> {
    this.#choose(true);
    const family = ownFamily();
    const texts = showRowOf(gift, family);
    // The last digit picks the piece: 10001 gives 0, the weapon, and 10003 gives 2, the helmet.
    // The pet's gift would give 3, past the end of `pieces`, and goes through `showPet` instead.
    const piece = (gift.id % 10) - 1;
    this.pieceTxt.text = `绝版${pieces[piece]}`;
    this.gradeBadge.active = !texts.isAnimation;
    for (const label of this.gradeTxts) label.text = texts.grade;
    this.worth.active = true;
    this.worthTxt.text = worthOf(gift.valueText[0] ?? '');
    for (const label of this.nameTxts) label.text = texts.name;
    this.descTxt.text = `绝版${texts.suffix}`;
    this.secondTxt.text = texts.second;
    this.careerTxt.text = `适用职业·${families[family - 1]}`;
    const [itemId = 0] = gift.rewards[0]?.[0] ?? [];
    this.item.setData({ itemId, amount: 1 }, false);
    this.countTxt.text = texts.count;
    for (const [i, line] of this.lines.entries()) {
      line.text = texts.lines[i] ?? '';
      // Set both ways, so that a line hidden for one gift returns when the next one has a text for
      // it.
      line.node.active = line.text !== '';
    }
    for (const [i, label] of this.titles.entries()) {
      label.text = titles[family - 1]?.[i] ?? '';
      // Titles stand in the order of the pieces, so the index also tells which of them this gift
      // brings.
      label.color = i === piece ? CHOSEN : OTHERS;
    }
    await this.#showModel(texts, ownClothes, family);
  }

  async #showModel(
    { isAnimation, model }: ReturnType<typeof showRowOf>,
    ownClothes: boolean,
    family: number,
  ) {
    if (isAnimation) {
      await loadUItModel(DRD.spine.spineAni + model, this.animation);
      return;
    }
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    // Own clothes come from the skin set in the role data; otherwise the gift's model dresses the
    // hero in what is offered.
    const clothes = ownClothes ? playerData.getNewModel(roleType, equipSkinSet).model : model;
    const plain = giftOf(SHOUCHONGID);
    // The weapon comes from the plain first charge in both cases, so the hero carries it with a
    // follow-up piece too. Without a row for that gift the name stays empty.
    const weapon = plain ? showRowOf(plain, family).model : '';
    await loadUIRoleModel(DRD.model.role + clothes, weapon, null, this.model);
  }

  /** Its id. */
  showPet(gift: GiftRow): number {
    this.#choose(false);
    this.worth.active = false;
    const { petId } = showRowOf(gift, ownFamily());
    // A pet without star information gives skill 0 at level 0, so the skill cell still gets a pair
    // of numbers.
    const [skillId, level] = sysData.sysPet.getPetUpgradeStarInfo(0, petId)?.effect[0] ?? [0, 0];
    this.petSkill.init(skillId, level);
    this.skillInfo.text = '异兽预览';
    void loadUItModelByPet(petId, this.petModel);
    return petId;
  }

  #choose(isPiece: boolean): void {
    // Each node of both groups is set, which makes the result independent of what was shown
    // before.
    for (const node of this.pieceNodes) node.active = isPiece;
    for (const node of this.petNodes) node.active = !isPiece;
  }
}
