import { Component } from '#engine/component';
import { refs } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import type { FSkillData } from '../units/casts/f-skill-data';

/** A place of the skill bar. */
export abstract class FSkillItem extends Component {
  /** Nothing for an empty place. */
  abstract setSkill(skill: FSkillData | null): void;
  /** What allows or forbids the skill may have changed. */
  abstract setStatus(): void;
}

/** The base attacks at the front of a hero's list are not shown. */
const FIRST_SHOWN = 2;

/** The skills of a fight in a row. */
export class FSkillView extends Component {
  skillItems = refs(FSkillItem);

  override onLoad(): void {
    overallEventTarget.on('TaskUpdate', this.#refresh, this);
  }

  setSkills(skills: readonly FSkillData[]): void {
    this.skillItems.forEach((item, i) => {
      const skill = skills[i + FIRST_SHOWN] ?? null;
      if (skill) skill.skillItem = item;
      item.setSkill(skill);
    });
  }

  #refresh = (): void => {
    for (const item of this.skillItems.slice(1)) item.setStatus();
  };
}
