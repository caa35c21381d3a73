/*
 * Fills the cards that a draw has brought and makes them jump up one by one. A caller such as
 * ShopReward first calls `init`, which looks up the skill, item or pet by its id and hands name
 * and quality to the shared `show`; then it reads `quality` back and calls `popIn` with a delay.
 * The quality is kept on the PrizeCard of the same node, not in the cell. The id stays in the
 * cell, so that a tap can look up its details.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { IconNode } from '#features/skills/cells/icon-node';
import { explainSkill } from '#features/skills/explain-skill';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { PrizeCard } from '#ui/kit/prize-card';
import { viewManage } from '#ui/views/view-manage';
import { QualityFrame } from '#ui/widgets/quality-frame';

/** From here on, light turns behind the card. */
const SHINING = 4;
/** Seconds of growing, and of shrinking to the right size. */
const POP = 0.165;

/** A card that a draw has brought. */
abstract class DrawnCell extends Component {
  special = ref(QualityFrame);

  /**
   * ShopReward reads `quality` right after this returns, to choose the pause after a special card,
   * so the quality has to be set before anything is awaited.
   */
  abstract init(id: number, amount: number): void;

  get quality(): number {
    return this.getComponent(PrizeCard)!.quality;
  }

  protected show(name: string, quality: number): void {
    const card = this.getComponent(PrizeCard)!;
    card.label.text = name;
    card.count.text = '';
    card.setMark('');
    card.quality = quality;
    this.special.node.active = quality >= SHINING;
    // The list starts at the first shining quality: 4 takes entry 0 and 5 takes entry 1. Past its
    // end, '05' is played.
    if (quality >= SHINING) this.special.play(sysData.sysShop.qualityAni[quality - SHINING] ?? '05');
  }

  /** Jumps up after so many seconds. Until it has, taps reach what lies underneath. */
  popIn(delay: number, popped: () => void): void {
    const { node } = this;
    const button = this.getComponent(Button)!;
    // A pop still under way from an earlier call would otherwise enable the button before this one
    // is done.
    stopTweens(node);
    node.opacity = 0;
    button.enabled = false;
    tween(node)
      .delay(delay)
      .call(() => {
        node.opacity = 255;
        node.setScale(0.3);
      })
      .to(POP, { scale: 1.3 })
      .to(POP, { scale: 1 })
      .call(() => {
        // Comes two POPs after the delay: with a delay of 0.08, at about 0.41 seconds.
        button.enabled = true;
        popped();
      })
      .start();
  }
}

/** A skill, the two that share a place, or pieces for skills. */
export class ShopSkillitem extends DrawnCell {
  icons = ref(IconNode);
  #itemId = 0;

  init(itemId: number, amount: number): void {
    this.#itemId = itemId;
    const card = this.getComponent(PrizeCard)!;
    const ids = sysData.sysSkill.getSkillItem(itemId) ?? [];
    // Ids without a skill row drop out; if none is left, the card is shown as a plain item.
    const rows = ids.flatMap(id => sysData.sysSkill.findById(id) ?? []);
    const isSkill = rows.length > 0;
    this.icons.node.active = isSkill;
    card.icon.node.active = !isSkill;
    if (isSkill) {
      void this.icons.showSkills(ids);
      // Two skills give a name such as 'A/B', while the quality is taken from the first.
      this.show(rows.map(({ name }) => name).join('/'), rows[0]!.equipQualityId ?? 1);
    } else {
      // Has to precede `showItem`, since `show` blanks the label, the count and the mark.
      this.show('', sysData.sysItem.qualityOf(itemId));
      card.showItem(itemId, amount);
    }
  }

  onclickButton(): void {
    explainSkill(this.#itemId);
  }
}

export class ShopPetItem extends DrawnCell {
  #petId = 0;

  init(petId: number): void {
    this.#petId = petId;
    const pet = sysData.sysPet.findById(petId);
    if (!pet) return;
    void setSprite(this.getComponent(PrizeCard)!.icon, DRD.icon.peticon + pet.icon);
    this.show(pet.name, pet.quality);
  }

  onclickButton(): void {
    const pet = sysData.sysPet.findById(this.#petId);
    if (!pet) return;
    viewManage.open(DRD.viewObject.petDetails, view => view.initOtherView(pet, 0));
  }
}
