import type { Vec2 } from '#engine/vec3';
import { BTreeHelper, type Target } from './b-tree';
import { BTreeAction } from './b-tree-node';

/** Ends what is being done; the tree decides anew in the next frame. */
function replan({ tree }: BTreeAction): void {
  tree.getContext().exitCurAction();
  tree.delayExe();
}

/** Attacks one target, however far it goes, each time the skill is ready. */
export class BTreeAttack extends BTreeAction {
  curTarget: Target | null = null;

  override exe(): boolean {
    const [context, unit] = [this.tree.getContext(), this.tree.getInterface()];
    this.curTarget = context.curTarget;
    if (!this.curTarget || !context.curSkill) return false;
    const distance = BTreeHelper.getDistance(unit.getPosition(), this.curTarget.pos);
    if (distance > context.curSkill.range || !this.#attempt()) return false;
    context.setCurAction(this);
    return true;
  }

  override tick(): void {
    this.#attempt();
  }

  #attempt(): boolean {
    const [context, unit] = [this.tree.getContext(), this.tree.getInterface()];
    const isAlive = unit.getHp() > 0;
    if (isAlive && context.isCD()) return false;
    if (isAlive && this.curTarget && unit.hasTarget(this.curTarget.id)) {
      context.setCD(context.curSkill!.cd);
      unit.setAttack(unit.getId(), this.curTarget.id);
      return true;
    }
    this.curTarget = null;
    context.setTarget(null);
    replan(this);
    return false;
  }
}

/** Stays with whom it has begun to heal until one of the two is gone, or he is well and somebody else is hurt. */
export class BTreeHeal extends BTreeAction {
  curTarget: Target | null = null;

  override exe(): boolean {
    const context = this.tree.getContext();
    this.curTarget = context.curTarget;
    const { hp = 0, maxHp = 0 } = this.curTarget ?? {};
    if (hp <= 0 || hp >= maxHp || !this.#attempt()) return false;
    context.setCurAction(this);
    return true;
  }

  override tick(): void {
    this.#attempt();
  }

  #attempt(): boolean {
    const [context, unit] = [this.tree.getContext(), this.tree.getInterface()];
    const isAlive = unit.getHp() > 0;
    if (isAlive && context.isCD()) return false;
    const target = unit.targets.find(({ id }) => id === this.curTarget?.id);
    if (isAlive && target && target.hp > 0 && (target.hp < target.maxHp || !unit.findInjured())) {
      context.setCD(context.curSkill!.cd);
      unit.setHeal(unit.getId(), [target.id]);
      return true;
    }
    this.curTarget = null;
    context.setTarget(null);
    replan(this);
    return false;
  }
}

/** Helps all around as long as the unit lives. */
export class BTreeAssist extends BTreeAction {
  curTargets: readonly Target[] | null = null;

  override exe(): boolean {
    this.curTargets = this.tree.getInterface().targets;
    this.tree.getContext().setCurAction(this);
    return true;
  }

  override tick(): void {
    const [context, unit] = [this.tree.getContext(), this.tree.getInterface()];
    if (!this.curTargets || context.isCD()) return;
    if (unit.getHp() <= 0) {
      this.curTargets = null;
      replan(this);
      return;
    }
    context.setCD(context.curSkill!.cd);
    const living = this.curTargets.filter(({ hp }) => hp > 0);
    unit.setUseAssistSkill(
      unit.getId(),
      living.map(({ id }) => id),
    );
  }
}

/** So near, on both axes, it has arrived. */
const ARRIVED = 15;

export class BTreeMove extends BTreeAction {
  targetPos: Vec2 | null = null;
  vec: Vec2 = { x: 0, y: 0 };
  speed = 0;
  pos: Vec2 = { x: 0, y: 0 };

  override exe(): boolean {
    const [context, unit] = [this.tree.getContext(), this.tree.getInterface()];
    this.targetPos = context.targetPos;
    if (!this.targetPos) return false;
    this.vec = BTreeHelper.getVec(this.targetPos, unit.getPosition());
    context.setCurAction(this);
    unit.setMove(this.targetPos);
    return true;
  }

  override tick(dt: number): void {
    const { targetPos, vec } = this;
    if (!targetPos) return;
    const unit = this.tree.getInterface();
    this.speed = unit.getSpeed();
    const { x, y } = unit.getPosition();
    this.pos = { x: x + vec.x * this.speed * dt, y: y + vec.y * this.speed * dt };
    unit.setPosition(this.pos);
    const isThere =
      Math.abs(targetPos.x - this.pos.x) <= ARRIVED && Math.abs(targetPos.y - this.pos.y) <= ARRIVED;
    if (isThere) this.finish();
  }

  override finish(): void {
    this.tree.getContext().setTargetPos(null);
    replan(this);
  }
}

/** Stands still while the unit is stunned. */
export class BTreeWait extends BTreeAction {
  override exe(): boolean {
    const [context, unit] = [this.tree.getContext(), this.tree.getInterface()];
    if (unit.getStopMoveCD() <= 0) return false;
    context.setStopMoveCD(unit.getStopMoveCD());
    context.setCurAction(this);
    return true;
  }

  override tick(): void {
    if (this.tree.getContext().isStopMoveCD()) return;
    this.tree.getInterface().setStopMoveCD(0);
    replan(this);
  }
}

/** How far up and down, in units from the middle of the field. */
const SWING = 500;

/** Goes up and down for ever: for looking at a unit. */
export class BTreeIdle extends BTreeAction {
  pos: Vec2 = { x: 0, y: 0 };
  dir: 1 | -1 = 1;
  /** Units a second. */
  protected readonly speed: number = 100;

  override exe(): boolean {
    this.tree.getContext().setCurAction(this);
    return true;
  }

  override tick(dt: number): void {
    const unit = this.tree.getInterface();
    const { x, y } = unit.getPosition();
    this.pos = { x, y: y + this.speed * this.dir * dt };
    unit.setPosition(this.pos);
    if (Math.abs(this.pos.y) >= SWING) this.dir = this.dir === 1 ? -1 : 1;
  }
}

/** The same, so fast that faults show. */
export class BTreeTest extends BTreeIdle {
  protected override readonly speed = 3000;
}
