import type { Node } from '#engine/node';
import type { Vec2 } from '#engine/vec3';
import { TFSpriteBase } from '../fight/tf-sprite-base';
import type { BTreeAction, BTreeNode } from './b-tree-node';

/** A unit as it was when somebody looked at it. */
export interface Target {
  id: number;
  pos: Vec2;
  hp: number;
  maxHp: number;
  /** Where it is hit, from where it stands. */
  hitPoint: Vec2;
}

export interface TreeSkill {
  id: number;
  range: number;
  /** Seconds. */
  cd: number;
}

export const BTreeHelper = {
  getDistance: (a: Vec2, b: Vec2): number => Math.hypot(b.x - a.x, b.y - a.y),
  /** Of length 1, from b towards a. */
  getVec(a: Vec2, b: Vec2): Vec2 {
    const angle = Math.atan2(a.y - b.y, a.x - b.x);
    return { x: Math.cos(angle), y: Math.sin(angle) };
  },
};

/** What the nodes of a tree remember together. */
export class BTreeContext {
  /** Seconds between two decisions while nothing is done. */
  tickTime = 1;
  curTarget: Target | null = null;
  targetPos: Vec2 | null = null;
  curAction: BTreeAction | null = null;
  curSkill: TreeSkill | null = null;
  cd = 0;
  cdStopMove = 0;

  reset(): void {
    Object.assign(this, new BTreeContext());
  }

  setCurAction(action: BTreeAction): void {
    this.exitCurAction();
    this.curAction = action;
  }

  exitCurAction(): void {
    const { curAction } = this;
    if (!curAction) return;
    curAction.exit();
    this.curAction = null;
  }

  setTarget(target: Target | null): void {
    this.curTarget = target;
  }

  setTargetPos(place: Vec2 | null): void {
    this.targetPos = place;
  }

  calculateCD(dt: number): void {
    this.cd = Math.max(0, this.cd - dt);
    this.cdStopMove = Math.max(0, this.cdStopMove - dt);
  }

  /** Adds up. */
  setCD(seconds: number): void {
    this.cd += seconds;
  }

  isCD(): boolean {
    return this.cd > 0;
  }

  setStopMoveCD(seconds: number): void {
    this.cdStopMove = seconds;
  }

  isStopMoveCD(): boolean {
    return this.cdStopMove > 0;
  }
}

type ToOne = (id: number, targetId: number) => void;
type ToMany = (id: number, targetIds: number[]) => void;

/** The unit as its tree knows it. */
export class BTreeInterface {
  node: Node | null = null;
  /** Always the same list, with what was seen last. */
  readonly targets: Target[] = [];
  id = 0;
  cbMove: ((place: Vec2) => void) | null = null;
  cbAtk: ToOne | null = null;
  cbAssist: ToMany | null = null;
  cbHeal: ToMany | null = null;
  skill: TreeSkill | null = null;
  speed = 0;
  cdStopMove = 0;

  reset(): void {
    this.targets.length = 0;
    this.node = null;
    this.id = 0;
    this.skill = null;
    this.speed = 0;
    this.cdStopMove = 0;
    this.cbMove = null;
    this.cbAtk = null;
    this.cbAssist = null;
    this.cbHeal = null;
  }

  getId(): number {
    return this.id;
  }

  setId(id: number): void {
    this.id = id;
  }

  setNode(node: Node): void {
    this.node = node;
  }

  getHp(): number {
    return this.node?.getComponent(TFSpriteBase)?.getHp() ?? 0;
  }

  getPosition(): Vec2 {
    const { x, y } = this.node!;
    return { x, y };
  }

  setPosition({ x, y }: Vec2): void {
    this.node?.setPosition(x, y);
  }

  setTargets(nodes: readonly Node[]): void {
    this.targets.length = 0;
    for (const node of nodes) {
      const unit = node.getComponent(TFSpriteBase);
      if (!unit) continue;
      const [pos, hitPoint] = [{ x: node.x, y: node.y }, unit.getHitPointOffset()];
      this.targets.push({ id: unit.getId(), pos, hp: unit.getHp(), maxHp: unit.getMaxHp(), hitPoint });
    }
  }

  /** The first one that is hurt and lives. */
  findInjured(): Target | undefined {
    return this.targets.find(({ hp, maxHp }) => hp > 0 && hp < maxHp);
  }

  hasTarget(id: number): boolean {
    return (this.targets.find(target => target.id === id)?.hp ?? 0) > 0;
  }

  setMove(place: Vec2): void {
    this.cbMove?.(place);
  }

  setAttack(id: number, targetId: number): void {
    this.cbAtk?.(id, targetId);
  }

  setHeal(id: number, targetIds: number[]): void {
    this.cbHeal?.(id, targetIds);
  }

  setUseAssistSkill(id: number, targetIds: number[]): void {
    this.cbAssist?.(id, targetIds);
  }

  setMoveCallback(callback: (place: Vec2) => void): void {
    this.cbMove = callback;
  }

  setAttackCallback(callback: ToOne): void {
    this.cbAtk = callback;
  }

  setHealCallback(callback: ToMany): void {
    this.cbHeal = callback;
  }

  setUseAssistSkillCallback(callback: ToMany): void {
    this.cbAssist = callback;
  }

  setSkill(skill: TreeSkill): void {
    this.skill = skill;
  }

  getSkill(): TreeSkill | null {
    return this.skill;
  }

  setSpeed(speed: number): void {
    this.speed = speed;
  }

  getSpeed(): number {
    return this.speed;
  }

  setStopMoveCD(seconds: number): void {
    this.cdStopMove = seconds;
  }

  getStopMoveCD(): number {
    return this.cdStopMove;
  }
}

/**
 * Decides what a unit does. While an action goes on, only that is asked; else the root decides once a second, and in the
 * frame after an action has ended.
 */
export class BTree {
  context: BTreeContext | null = new BTreeContext();
  root: BTreeNode | null = null;
  interface: BTreeInterface | null = new BTreeInterface();
  tickCount = 0;
  tagExe = false;

  constructor() {
    this.init();
  }

  /** Builds the root. */
  init(): void {}

  reset(): void {
    this.context?.reset();
    this.interface?.reset();
  }

  destory(): void {
    this.reset();
    this.context = null;
    this.interface = null;
  }

  tick(dt: number): void {
    const context = this.getContext();
    if (this.tagExe) {
      this.tagExe = false;
      this.exe();
      return;
    }
    if (context.curAction) context.curAction.tick(dt);
    else {
      this.tickCount += dt;
      if (this.tickCount >= context.tickTime) {
        this.tickCount = 0;
        this.exe();
      }
    }
    // What the action did may have ended the unit.
    this.context?.calculateCD(dt);
  }

  exe(): void {
    this.root?.exe();
  }

  forceExe(): void {
    this.exe();
  }

  /** In the next frame. */
  delayExe(): void {
    this.tagExe = true;
  }

  getContext(): BTreeContext {
    return this.context!;
  }

  getInterface(): BTreeInterface {
    return this.interface!;
  }
}
