import { Component } from '#engine/component';
import { FIELD_UNIT } from '#engine/field/projection';
import { ModelView } from '#engine/motion/model';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { optional, ref } from '#engine/refs';
import { type Vec3, vec3 } from '#engine/vec3';
import { sysData } from '#state/sys-data';
import { below, pick } from '#state/utils';
import { BuffType } from '../buffs/buff-type';
import { rowValue } from '../buffs/skill-buff-row';
import { PetFrameEvent } from '../effects/clip-relays';
import { destroyAfter, placeUnder, setEffectSpeed } from '../effects/placing';
import { Projectile } from '../effects/projectile';
import type { FF } from '../field/ff';
import { SpeechBubble } from '../ui/unit-hud';
import type { CObject } from './c-object';
import { WHOLE } from './damage/fight-attr';
import { isSuccess } from './damage/rolls';
import { toward } from './moves';
import { AnimationName } from './unit-kinds';

export interface PetRow {
  id: number;
  /** Name of the model. */
  modle: string;
  type: number;
}

/** A pet that is this near to its owner stays where it is: a little further, and it would wait off the screen. */
const NEAR = 0.7;

/** Seconds between the end of one attack and the next, at a speed of 1. */
const REST = 0.8;

/** Of its bubble, in design units. */
const HEIGHT = 130;

/** Fights beside its owner with shots of its own. */
export class PetObject extends Component {
  static readonly onlyInFights = true;

  skeletalAnimation = ref(ModelView);
  /** Where its shots begin. */
  gongjian = optional(Node);
  projectile: Prefab | null = null;
  /** A trail for each shot. */
  zdtx: Prefab | null = null;
  /** Shown where a shot hits. */
  effect: Prefab | null = null;
  speedRef = 5;
  atkef = 2;
  attackDis = 2.5;

  ff: FF | null = null;
  cobject: CObject | null = null;
  __pet: PetRow | null = null;
  /** Factor on its damage. */
  ratio = 1;
  /** How often it strikes; the loaders give it in units of 100,000 = 100 %. */
  atkSpeed = 1;
  vt: Vec3 = vec3();
  currState = '';
  /** Seconds until it may strike again. */
  status = 0;
  textBubble: Node | null = null;
  textList: string[] | null = null;
  eulerAngles: Vec3 = vec3();
  override onLoad(): void {
    const model = this.skeletalAnimation.node;
    model.flat = true;
    model.setScale(1 / FIELD_UNIT);
    this.skeletalAnimation.clips.on('finished', () => this.playAnimation(AnimationName.Idle), this);
    const marks = this.skeletalAnimation.getComponent(PetFrameEvent);
    if (marks) marks.petObject = this;
    this.textList = sysData.sysPet?.textRef?.map(({ text }) => text) ?? null;
  }

  override start(): void {
    this.showTextBubble();
  }

  override onDestroy(): void {
    this.textBubble?.destroy();
  }

  override update(dt: number): void {
    const { cobject: owner, ff } = this;
    if (!owner) return;
    this.status -= dt;
    if (!ff || ff.pause) {
      this.moveToMain(dt);
      return;
    }
    if (!owner.isAlive || this.currState === AnimationName.Attack) return;
    const enemy = ff.needAtk ? this.findEnemy() : null;
    if (!enemy) {
      this.moveToMain(dt);
      return;
    }
    if (Math.abs(enemy.node.x - this.node.x) < this.attackDis) {
      this.attack(enemy);
      return;
    }
    this.playAnimation(AnimationName.Run);
    this.setAnglesY(this.node.x > enemy.node.x ? -90 : 90);
    this.node.setPosition(toward(this.node.x, enemy.node.x, this.speedRef * dt), 0);
  }

  moveToMain(dt: number): void {
    if (this.inMain()) {
      this.playAnimation(AnimationName.Idle);
      return;
    }
    const { node } = this;
    const owner = this.cobject!.node;
    const x = owner.x - node.x;
    const z = owner.z - node.z;
    this.vt = vec3(x / Math.sqrt(x * x + z * z), 0, z / Math.sqrt(x * x + z * z));
    this.playAnimation(AnimationName.Run);
    this.setLR(x > 0);
    node.setPosition(node.x + this.vt.x * 3 * Math.abs(x) * dt, 0);
  }

  inMain(): boolean {
    return Math.abs(this.node.x - (this.cobject?.node.x ?? 0)) <= NEAR;
  }

  /** Where it would come to rest, whatever the frames were like on its way. */
  settle(): void {
    const { x } = this.cobject!.node;
    this.node.x = this.node.x < x ? x - NEAR : x + NEAR;
  }

  findEnemy(): CObject | null {
    return this.cobject?.findEnemy() ?? null;
  }

  attack(enemy: CObject): void {
    this.setLR(enemy.node.x > this.node.x);
    if (this.status > 0) {
      this.playAnimation(AnimationName.Idle);
      return;
    }
    // The pet's own speed is 1; loaders give it in hundred-thousandths.
    const speed = this.atkSpeed > 100 ? this.atkSpeed / WHOLE : this.atkSpeed;
    this.playAnimation(AnimationName.Attack);
    this.status = (this.skeletalAnimation.clips.current?.length ?? 0) + REST / speed;
  }

  /** A shot that came of another brings no third. */
  send(chain = true): void {
    const enemy = this.findEnemy();
    const { cobject: owner, ff, projectile: prefab } = this;
    const parent = this.node.parent;
    if (!enemy?.isAlive || !owner?.valid || !ff || !prefab || !parent) return;
    const shot = instantiate(prefab);
    const flight = shot.getComponent(Projectile)!;
    const factor = (WHOLE + owner.attr.pet_inc - enemy.attr.pet_avo) / WHOLE;
    flight.AA = this;
    flight.my = owner;
    flight.ratio = this.ratio * (factor > 0 ? factor : 1);
    placeUnder(parent, shot);
    shot.worldPosition = (this.gongjian ?? this.node).worldPosition;
    if (this.zdtx) placeUnder(shot, instantiate(this.zdtx));
    setEffectSpeed(shot, 1);
    flight.fire(enemy);

    const double = chain ? owner.getBuffByType(BuffType.cwlj) : null;
    if (double && isSuccess(ff.random, rowValue(double.__skillBuff, 0))) {
      this.scheduleOnce(() => this.send(false), 0.1);
    }
  }

  /** Where a shot has hit. */
  hitEffect(node: Node): void {
    if (!this.effect || !this.ff?.isWatched || !node.parent) return;
    const effect = instantiate(this.effect);
    effect.setPosition(node.x, node.y + 1, node.z);
    placeUnder(node.parent, effect);
    destroyAfter(effect, 1);
  }

  playAnimation(name: string): void {
    if (this.currState === name) return;
    this.currState = name;
    this.skeletalAnimation.clips.crossFade(name);
  }

  setAnglesY(angle: number): void {
    this.eulerAngles = vec3(0, angle, 0);
    this.skeletalAnimation.node.eulerAngles = this.eulerAngles;
  }

  setLR(faceRight: boolean): void {
    this.setAnglesY(faceRight ? 90 : -90);
  }

  // Speech

  getPetText(): readonly string[] {
    return this.textList ?? [];
  }

  getPetHeight(): number {
    return HEIGHT;
  }

  /** Now and then, as long as the pet lives. */
  showTextBubble(): void {
    const [least = 10, most = 20] = sysData.sysPet?.textInterval ?? [];
    if (!this.ff?.mBubblePrefab || !this.ff.isWatched || this.getPetText().length === 0) return;
    this.scheduleOnce(() => this.#speak(), least + below(most - least));
  }

  #speak(): void {
    const { ff } = this;
    const prefab = ff?.mBubblePrefab;
    if (!prefab || !ff?.valid) return;
    if (!this.textBubble?.valid) {
      this.textBubble = instantiate(prefab);
      placeUnder(ff.effectNode, this.textBubble);
    }
    const bubble = this.textBubble;
    const speech = bubble.getComponent(SpeechBubble);
    const text = pick(this.getPetText())!;
    bubble.active = true;
    speech?.init(this.node, ff, text, this.getPetHeight(), 0);
    if (!speech) return;
    speech.closeHandler = () => {
      bubble.active = false;
      this.showTextBubble();
    };
  }
}
