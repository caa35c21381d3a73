/*
 * Holds a pet model's figure and height, and finds the effects of a skill by its id.
 */
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { ref } from '#engine/refs';
import { TDSkillRes } from './td-skill-res';

/** The model of a pet. */
export class TDHeroRes extends Component {
  spine = ref(ModelView);
  height = 50;

  /**
   * Undefined when the model has none for that skill.
   */
  getSkillResById(skillId: number): TDSkillRes | undefined {
    return this.node.getComponents(TDSkillRes).find(res => res.skillId === skillId);
  }
}
