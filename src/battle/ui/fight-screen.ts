import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional } from '#engine/refs';
import type { FighterRecord } from '#messages/records/fight-record';
import { FSkillView } from './f-skill-view';

/** What lies over a fight and belongs to its prefab; the loaders fill it. Each kind of fight derives its own. */
export abstract class FightScreen extends Component {
  /** Shows the skills of the main unit. */
  skillView = optional(FSkillView);
  /** Shows the buffs of the main unit, in copies of its first child. */
  myBuffNode = optional(Node);
  buffTips = optional(Node);

  /** For screens that show both sides. */
  setFightData?(left: readonly FighterRecord[], right: readonly FighterRecord[]): void;
}
