import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { CObject } from './c-object';

/** Marks the component of a node that is its unit; `CObject` alone derives from it. */
export abstract class FightUnit extends Component {}

/** For modules that `CObject` imports, and that can't import it themselves. */
export const unitOf = (node: Node): CObject | null => node.getComponent(FightUnit) as CObject | null;
