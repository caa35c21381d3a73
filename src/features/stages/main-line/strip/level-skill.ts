import { type FSkillData, SkillStatus } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { clipsOf } from '#engine/motion/node-animation';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import type { EventPayloads } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { setSprite } from '#state/utils';
import { EquipView } from '../../../equipment/screen/equip-view';

const { ItemIdBox } = ItemIdStatic;

/** Seconds that the flash of a strike lasts. */
const FLASH = 0.45;

/** The button of the hero's fight: it sends him out, and in the field it has him strike, which takes boxes. */
export class LevelSkill extends Component {
  icon = ref(Sprite);
  /** Hides what still has to cool. */
  useMask = ref(Sprite);
  /** Sends the hero out; shown while he is at home. */
  startNode = ref(Node);
  /** Has him strike; shown while he fights. */
  strikeNode = ref(Node);
  gzIcon = ref(Node);
  boxnum = ref(Label);
  /** Flashes with each strike. */
  skill = optional(Node);
  skillData: FSkillData | null = null;
  startCb: (() => void) | null = null;

  override start(): void {
    this.updateNum();
    overallEventTarget.on('BagItemChange', this.boxnumChange, this);
    if (this.skill) this.skill.active = false;
  }

  boxnumChange = ({ id }: EventPayloads['BagItemChange'][0]): void => {
    if (id === ItemIdBox) this.updateNum();
  };

  updateNum(): void {
    this.boxnum.text = String(playerData.bag.getAmount(ItemIdBox));
  }

  showHome(isHome: boolean): void {
    this.startNode.active = isHome;
    this.strikeNode.active = !isHome;
    const box = this.node.getComponentInChildren(EquipView)?.boxButton;
    if (box) box.active = isHome;
  }

  override update(): void {
    const skill = this.skillData;
    if (!skill) return;
    this.updateUseMask(skill._status === SkillStatus.cooling ? skill.xtime / (skill._xtime || 1) : 0);
  }

  setSkill(skill: FSkillData | null): void {
    if (skill && skill === this.skillData) return;
    this.skillData = skill;
    this.updateUseMask(skill ? 0 : 1);
    if (!skill) return;
    skill.auto = true;
    void setSprite(this.icon, DRD.icon.skillicon + skill.__skill.icon);
  }

  /** The part that is covered. */
  updateUseMask(ratio: number): void {
    this.useMask.node.active = ratio > 0;
    this.useMask.fillAmount = Math.min(ratio, 1);
  }

  onclickStart(): void {
    this.startCb?.();
  }

  /** A boss takes no boxes. */
  setGrayscale(isBoss: boolean): void {
    this.gzIcon.active = !isBoss;
    this.boxnum.node.active = !isBoss;
  }

  playSkill(): void {
    if (!this.skill) return;
    this.skill.active = true;
    clipsOf(this.skill)?.play();
    this.scheduleOnce(this.#endFlash, FLASH);
  }

  #endFlash = (): void => {
    if (this.skill) this.skill.active = false;
  };
}
