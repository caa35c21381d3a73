import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { SkillCardItem } from '#features/skills/cells/skill-card-item';
import { explainSkill } from '#features/skills/explain-skill';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { DisplayItem } from '#state/utils';
import { PrizeCard } from '#ui/kit/prize-card';
import { setItemIcon } from '#ui/widgets/item-icon';
import { showItemInfo } from '#ui/widgets/item-info';
import { skillItemOf } from './sys-summon';

/** Seconds that a card takes to show its face; a special one holds its breath first. */
export const Flip = { normal: 0.24, special: 0.9 } as const;

/** A card of a summon: a skill, pieces of one, or a pet. */
export class SummonFlipItem extends Component {
  card = ref(PrizeCard);
  /** The face of whole skills. */
  skillCard = ref(SkillCardItem);
  /** The sign of pieces. */
  fragNode = ref(Node);
  /** Light behind a special card. */
  greatEffect1 = ref(Node);
  item: DisplayItem | null = null;
  #clicked: (() => void) | null = null;
  /** As the markup scales it. */
  #size: number | undefined;

  /** Without an item, the card lies face down. */
  init(item: DisplayItem | null): void {
    this.item = item;
    stopTweens(this.node);
    this.#size ??= this.node.scaleY;
    this.node.setScale(this.#size);
    this.node.angle = 0;
    this.greatEffect1.active = false;
    this.fragNode.active = false;
    this.skillCard.node.active = false;
    this.card.face = null;
    if (item) this.#showFace(item);
    this.card.closed = !item;
  }

  #showFace({ itemId, amount }: DisplayItem): void {
    const { card } = this;
    const row = sysData.sysItem.getItemCfg(itemId);
    if (!row) return;
    const isPiece = row.type === ItemType.ItemTypeSkillPiece;
    const skillItem = skillItemOf(itemId);
    const skill = skillItem && sysData.sysSkill.skilllist.find(({ item }) => item === skillItem);
    card.label.text = skill ? skill.name : row.name;
    card.count.text = amount > 1 || isPiece ? `x${amount}` : '';
    card.setMark(skill && !isPiece ? (skill.location?.[0]?.[0] ?? '') : '');
    card.quality = row.quality;
    this.fragNode.active = isPiece;
    setItemIcon(card.icon, itemId);
    if (!skill || isPiece) return;
    this.skillCard.isDisplay = true;
    this.skillCard.callback = () => this.onclickCard();
    this.skillCard.init(skill, [skill.Id], 1, 1);
    card.face = this.skillCard.node;
  }

  close(): void {
    this.card.closed = true;
    this.fragNode.active = false;
  }

  showNormalResult(): void {
    this.card.turn();
    this.scheduleOnce(() => {
      this.fragNode.active =
        sysData.sysItem.getItemCfg(this.item?.itemId ?? 0)?.type === ItemType.ItemTypeSkillPiece;
    }, Flip.normal);
  }

  /** Trembles in a growing light before it turns. */
  showSpecialResult(): void {
    this.greatEffect1.active = true;
    const size = this.#size ?? 1;
    tween(this.node)
      .to(0.2, { scale: size * 1.12, angle: 5 })
      .to(0.15, { angle: -5 })
      .to(0.15, { angle: 0 })
      .call(() => this.showNormalResult())
      .delay(Flip.normal)
      .to(0.16, { scale: size })
      .call(() => {
        this.greatEffect1.active = false;
      })
      .start();
  }

  /** In place of telling what the card is. */
  setClickCallback(clicked: (() => void) | null): void {
    this.#clicked = clicked;
  }

  onclickCard(): void {
    if (this.#clicked) this.#clicked();
    else if (this.item && !this.card.closed) {
      const skill = skillItemOf(this.item.itemId);
      if (skill) explainSkill(skill);
      else showItemInfo(this.item);
    }
  }
}
