import { BTreeHelper, type Target } from './b-tree';
import { BTreeCheck } from './b-tree-node';

/** Nobody looks further. */
const SIGHT = 800;
/** Before its target, a unit stops. */
const SHORT = 30;
const WITHOUT_TARGET = 100;

/** The nearest one that lives. */
export class BTreeFindTarget extends BTreeCheck {
  override exe(): boolean {
    const unit = this.tree.getInterface();
    if (unit.targets.length === 0) return false;
    const here = unit.getPosition();
    let [nearest, least]: [Target | null, number] = [null, SIGHT];
    for (const target of unit.targets) {
      const distance = BTreeHelper.getDistance(here, target.pos);
      if (target.hp > 0 && distance < least) [nearest, least] = [target, distance];
    }
    if (nearest) this.tree.getContext().setTarget(nearest);
    return !!nearest;
  }
}

/** The first one that is hurt. */
export class BTreeFindInjured extends BTreeCheck {
  override exe(): boolean {
    const hurt = this.tree.getInterface().findInjured();
    if (hurt) this.tree.getContext().setTarget(hurt);
    return !!hurt;
  }
}

/** In front of the target, or on to the left. */
export class BTreeFindPosition extends BTreeCheck {
  override exe(): boolean {
    const [context, unit] = [this.tree.getContext(), this.tree.getInterface()];
    const [here, target] = [unit.getPosition(), context.curTarget];
    if (target && target.hp > 0) {
      const { x, y } = BTreeHelper.getVec(target.pos, here);
      context.setTargetPos({ x: target.pos.x - SHORT * x, y: target.pos.y - SHORT * y });
    } else context.setTargetPos({ x: here.x - WITHOUT_TARGET, y: here.y });
    return true;
  }
}

export class BTreeSelectSkill extends BTreeCheck {
  override exe(): boolean {
    this.tree.getContext().curSkill = this.tree.getInterface().getSkill();
    return true;
  }
}

/** Whether the unit is stunned; then the tree knows for how long. */
export class BTreeCheckIsDizziness extends BTreeCheck {
  override exe(): boolean {
    const left = this.tree.getInterface().getStopMoveCD();
    if (left > 0) this.tree.getContext().setStopMoveCD(left);
    return left > 0;
  }
}
