/*
 * A slot keeps the id of its skill and its place, and draws icon, level, lock and background from
 * these whenever a skill is set or removed. It does not listen for events, so a changed level
 * shows after the next setSkill. Taps go on to whichever view has put itself into the slot, and
 * the marks for selecting are set from outside.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { IconNode } from '../cells/icon-node';
import type { SkillView } from '../grid/skill-view';
import type { SkillFightOnView } from './skill-fight-on-view';

/** Buttons of a slot: the slot itself, also to put another skill there. */
export const _skillPos = { change: 1 } as const;

/** A slot for a deployed skill. */
export class SkillPosNode extends Component {
  bg = ref(Sprite);
  emptybg = ref(SpriteFrame);
  icon = ref(IconNode);
  add = ref(Node);
  lock = ref(Node);
  lockTips = ref(Label);
  level = ref(Label);
  /** Around the slot whose skill is being replaced. */
  chosen = ref(Node);
  /** 0 for none. */
  skillid = 0;
  /** One of them holds the slot. */
  skillFightview: SkillFightOnView | null = null;
  skillview: SkillView | null = null;
  /** 1 to 5. */
  place = 1;

  setSkill(id: number): void {
    const row = sysData.sysSkill.findById(id);
    // An id without a row looks up quality 0; when no quality is found, the background stays as it
    // was.
    const quality = sysData.sysEquip.fingColorId(row?.equipQualityId ?? 0);
    this.skillid = id;
    void this.icon.showSkills([id]);
    if (quality) void setSprite(this.bg, DRD.icon.skillicon + quality.skill);
    this.#show();
  }

  reduceSkill(): void {
    this.skillid = 0;
    // setSkill does not wait for its background picture, so that load may still be under way when
    // the slot is emptied.
    beginLoad(this.bg.node);
    this.bg.frame = this.emptybg;
    this.#show();
  }

  #show(): void {
    const isTaken = this.skillid > 0;
    // A taken slot shows neither plus nor lock, whatever the state of its place. An empty one
    // shows the plus if its place is open, otherwise the lock with the tip on how to open it.
    const { type: isOpen, optips } = sysData.sysSkill.unlockSkillPos(this.place);
    this.icon.node.active = isTaken;
    this.level.text = isTaken ? `Lv.${playerData.skill.getSkillLV(this.skillid)}` : '';
    this.add.active = !isTaken && isOpen;
    this.lock.active = !isTaken && !isOpen;
    this.lockTips.text = isTaken || isOpen ? '' : optips;
  }

  setMyselfState(selecting: boolean): void {
    this.chosen.active = selecting;
    this.node.opacity = 255;
  }

  /**
   * For the slots that are not being replaced: they dim to 120 of 255 during the choice and return
   * to full opacity after it.
   */
  setCardState(selecting: boolean): void {
    this.chosen.active = false;
    this.node.opacity = selecting ? 120 : 255;
  }

  onclickButton(_event: unknown, button: string): Promise<void> | undefined {
    this.skillFightview?.openSlot(this);
    return this.skillview?.openSlot(this, Number(button));
  }
}
