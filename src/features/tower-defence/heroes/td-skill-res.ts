import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { optional } from '#engine/refs';

/** What a skill of a pet looks like. Lies on the root of the pet's model. */
export class TDSkillRes extends Component {
  skillId = 0;
  /** What flies. */
  attackEffect = optional(Prefab);
  bscale = 1;
  /** What shows on those who are hit. */
  attackEffect1 = optional(Prefab);
  hscale = 1;
  /** What shows at the first of them. */
  attackEffect2 = optional(Prefab);
  yscale = 1;
}
