/*
 * Passes each update and the start of a cast on to one skill; until `setData` has supplied that
 * skill, both calls do nothing.
 */
import { Component } from '#engine/component';
import type { CObject } from '../c-object';
import type { FSkillData } from './f-skill-data';

/** Runs a single skill from a node of its own. */
export class FSkillComponent extends Component {
  cobject: CObject | null = null;
  skillData: FSkillData | null = null;

  setData(unit: CObject, skill: FSkillData): void {
    this.cobject = unit;
    this.skillData = skill;
  }

  override update(dt: number): void {
    this.skillData?.update(dt);
  }

  useSkill(): void {
    this.skillData?.useSkill();
  }
}
