import type { Node } from '#engine/node';
import type { Buff } from './buff';
import { buffClasses } from './classes';
import type { SkillBuffRow } from './skill-buff-row';

export const BuffFactory = {
  /** A buff that still has to be initialised; nothing for a kind that no class serves. */
  attachBuff(node: Node, row: SkillBuffRow): Buff | null {
    const type: (new () => Buff) | undefined = buffClasses[row.type];
    return type ? node.addComponent(type) : null;
  },
};
