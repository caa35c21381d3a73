import { CapsuleCollider } from '#engine/field/collider';
import { FIELD_UNIT } from '#engine/field/projection';
import { ModelView } from '#engine/motion/model';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { screen } from '#engine/screen';
import { type Vec2, type Vec3, vec3 } from '#engine/vec3';
import type { Buff } from '../buffs/buff';
import type { BuffData } from '../buffs/buff-data';
import type { BuffOf } from '../buffs/buff-hooks';
import { attributeTypes, controlTypes } from '../buffs/buff-type';
import type { BuffValues, SkillBuffRow } from '../buffs/skill-buff-row';
import { BodyGroup } from '../effects/collider-group';
import { FrameEvent } from '../effects/frame-event';
import { HpTips } from '../effects/hp-tips';
import { hpTipsCache } from '../effects/hp-tips-cache';
import { destroyAfter, resize } from '../effects/placing';
import { IconType, NumType, numberColor } from '../effects/tip-kinds';
import type { FF } from '../field/ff';
import type { MonsterRow } from '../field/monster-rows';
import type { BossHpBar, UnitHud } from '../ui/unit-hud';
import type { CAI } from './c-ai';
import * as effects from './casts/cast-effects';
import * as casts from './casts/casts';
import type { FSkillData } from './casts/f-skill-data';
import { callMonster } from './casts/summons';
import { AttrBuff36 } from './damage/attr-buff-36';
import { type FightAttr, getInitAttr, WHOLE } from './damage/fight-attr';
import * as health from './damage/health';
import { hitTarget } from './damage/hit';
import { EnemyAI } from './enemy-ai';
import { FightUnit } from './fight-unit';
import * as held from './held-buffs';
import * as moves from './moves';
import type { PetObject } from './pet-object';
import { AnimationName, CampType, StatusType } from './unit-kinds';

/** From a unit's head: where words and healing float, and how far numbers stand beside each other. */
const OVERHEAD: Vec2 = { x: 0, y: 30 };
const LEAN = 36;
/** What a number with its word needs on each side to be read at the edge of the screen. */
const ROOM = 120;

/** What is noted on single units. */
interface UnitNotes {
  /** Called by another unit. */
  isZhw?: boolean;
  parent?: CObject;
  lastTime?: number;
  lastHitTime?: number;
}

/**
 * A unit of a fight: heroes, monsters, bosses, summoned creatures and props. What it does is told by subject in the
 * modules beside this one; subclasses and single units replace operations here.
 */
export class CObject extends FightUnit {
  // Set in the prefab
  /** Its node turns to the left and right; `FrameEvent` on it hands on the marks of the clips. */
  skeletalAnimation = ref(ModelView);
  collider = ref(CapsuleCollider);
  body = optional(Node);
  /** Units of the field a second. Some buffs change it in place. */
  speedRef = 4;
  /** Design units above the feet at which numbers start to float; that of the model where none is set. */
  height = 0;
  /** Reach along x and z. */
  atkRadiusX = 1.5;
  atkRadiusZ = 2;
  /** How fast a push moves it; 0 for what stands fast. */
  repel_force = 3;

  ff: FF | null = null;
  campType: CampType = CampType.C;
  currentState: StatusType = StatusType.idle;
  currState: string = '';
  /** Where a control will leave the unit. */
  __tempState: StatusType = StatusType.idle;
  ai: CAI | null = null;
  pet: PetObject | null = null;
  statsView: UnitHud | null = null;
  /** Follows the health of a boss, beside or in place of `statsView`. */
  hpView: BossHpBar | null = null;

  skills: FSkillData[] | null = null;
  currentSkill: FSkillData | null = null;
  skillFrameIndex = 0;
  /** Of the skill that called this creature. */
  skillEffectValue = WHOLE;
  callSkillData: FSkillData | null = null;
  /** Size of a summoned creature. */
  __callNodeScale = 1;

  attrBuff: readonly number[] = attributeTypes;
  contorlBuff: readonly number[] = controlTypes;
  buffNode: Node | null = null;
  /** What hangs below it; nothing when that has changed. */
  heldBuffs: held.HeldBuffs | null = null;
  brought: held.Brought[] = [];
  /** The next frame recomputes the attributes. */
  _updateBuffBool = false;
  /** False once the buffs of the skills are bound. */
  _initSkillBuff = false;
  _attr: FightAttr = getInitAttr();
  /** `_attr` with what the buffs change. */
  __attrBuff: FightAttr | null = null;

  hp = 100;
  /** What `setHealth` has given; 0 when the attributes say how much its whole health is. */
  wholeHealth = 0;
  /** Above 0: the unit cannot die, and recovers when its health has fallen to this value. */
  lifePerc = 0;
  /** Rooted, and invincible. */
  isJg = false;
  isWd = false;
  /** Seconds of the fight until which a triggered effect rests, by its name. */
  trigCdMap = new Map<string, number>();

  targetPosition: Vec3 = vec3();
  /** Direction of the walk. */
  vt: Vec3 = vec3();
  linearVelocity: Vec3 = vec3();
  /** Way along x that a push still has to go. */
  applyForceX = 0;
  /** Faces right when y is above 0. */
  eulerAngles: Vec3 = vec3();
  /** A mode moves the unit by script. */
  _canAnimation = false;

  /** Player id, and monster id. */
  rid = 0;
  mid = 0;
  monster: MonsterRow | null = null;
  myName = '';
  titUrl: unknown = null;
  /** See `UnitKind`. */
  otype = 0;
  extends: UnitNotes = {};
  xxe = false;
  tsbuff: unknown[] | null = null;
  ____temp_add_enemy = false;
  showParticle = true;
  /** The damage panel follows this unit. */
  showSkillHit = false;

  disappearEvent: (() => void) | null = null;
  onColliderEvent: (() => void) | null = null;
  /** Told all damage that the unit and its creatures do. */
  onHitHp: ((damage: number) => void) | null = null;

  __initHpY = 60;
  __floatHpY = 60;
  __floatHpMaxY = 200;
  #floatSide = 1;
  /** So far from where it stands it is drawn, as others stand there too. */
  readonly aside: Vec2 = { x: 0, y: 0 };
  #speed = 0;

  override onLoad(): void {
    this.#speed = this.speedRef;
    this.height ||= this.skeletalAnimation.model?.data.size[1] ?? 150;
    const model = this.skeletalAnimation.node;
    model.flat = true;
    model.setScale(1 / FIELD_UNIT);
    this.skeletalAnimation.clips.on('finished', () => this.node.emit('onAnimationFinished'), this);
    const marks = this.skeletalAnimation.getComponent(FrameEvent);
    if (marks) marks.cobject = this;
    this.node.addComponent(AttrBuff36).setCObject(this);
  }

  override onDestroy(): void {
    this.ff?.forget(this);
    this.skeletalAnimation.clips.offOwner(this);
  }

  override update(dt: number): void {
    if (!this.ff || this.ff.pause) return;
    for (const skill of this.skills ?? []) skill.update(dt * this.ff.timeScale);
  }

  override lateUpdate(dt: number): void {
    if (this._updateBuffBool) this.calBuffsAttr1();
    if (this.ff && !this.ff.pause && this.currentState !== StatusType.dead) moves.advance(this, dt);
  }

  // Set-up

  /** For a unit that joins a field without an AI of its own. */
  makeAI(): CAI | null {
    return this.node.addComponent(EnemyAI);
  }

  /** Units of the field a second, as its attributes make them. */
  get pace(): number {
    return (this.speedRef * (WHOLE + this.attr.spd_mv_bonus1)) / WHOLE;
  }

  /** Where it is seen: for what hangs over it. */
  get shownPosition(): Vec3 {
    const { x, y, z } = this.node.worldPosition;
    return { x: x + this.aside.x, y: y + this.aside.y, z };
  }

  get isAlive(): boolean {
    return this.hp > 0 && !this.node.ending;
  }

  get attr(): FightAttr {
    return this.__attrBuff ?? this._attr;
  }

  set attr(attr: FightAttr) {
    this._attr = attr;
    this.__attrBuff = null;
    this._updateBuffBool = true;
  }

  /** The camp decides whose effects touch the unit. */
  setCamp(camp: CampType): void {
    this.campType = camp;
    this.collider.group = camp === CampType.A ? BodyGroup.AA : BodyGroup.BB;
  }

  setSkills(skills: FSkillData[]): void {
    this.skills = skills;
    for (const skill of skills) skill.cobject = this;
    this.flushSkillSpeed();
  }

  /** Ready for a new fight, with the health it has. */
  reset(): void {
    if (this.#speed > 0) this.speedRef = this.#speed;
    this.isJg = false;
    this.isWd = false;
    this.trigCdMap.clear();
    this.currentSkill = null;
    this.currState = '';
    this.skeletalAnimation.clips.resume();
    moves.land(this);
    this.resetState();
    this.flushHp();
  }

  resetState(): void {
    this._canAnimation = false;
    this.idle();
  }

  /** Before the unit is destroyed or rests in a pool. */
  __destroy(): void {
    held.dropBuffs(this);
    this.statsView?.node.destroy();
    this.statsView = null;
    this.hpView = null;
    this.ff?.forget(this);
    this.ff = null;
    this.node.off('onAnimationFinished');
    this.node.removeFromParent();
  }

  // Buffs and attributes

  setBuffs(buffs: readonly BuffData[] | null | undefined): Promise<void> {
    return held.setBuffs(this, buffs ?? []);
  }

  /** The unit brings other things along than before, and fights on. */
  exchangeBuffs(buffs: readonly BuffData[]): void {
    held.exchangeBuffs(this, buffs);
  }

  addBuff(
    caster: CObject | null,
    row: SkillBuffRow | undefined,
    values?: BuffValues,
    timeFactor = 1,
  ): Buff | null {
    return held.addBuff(this, caster, row, values, timeFactor);
  }

  clearBuff(): void {
    for (const buff of this.getAllBuff()) buff.remove();
    this.brought = [];
  }

  /** One that belongs to the skill, else one that belongs to none. */
  getBuffByType<Type extends number>(type: Type, skill?: FSkillData | null): BuffOf<Type> | null {
    return held.findBuff(this, type, skill) as BuffOf<Type> | null;
  }

  getAllBuff(): readonly Buff[] {
    return held.heldBy(this).all;
  }

  getAllBuffByType<Type extends number>(type: Type): readonly BuffOf<Type>[] {
    return held.buffsOfType(this, type) as readonly BuffOf<Type>[];
  }

  getAllBuffByKey(key: number): Buff[] {
    return this.getAllBuff().filter(buff => buff.__skillBuff.key === key);
  }

  /** Those that a dispel may take: what lasts for ever belongs to the unit. */
  getAllBuffCanRemove(): Buff[] {
    return this.getAllBuff().filter(buff => buff.time > 0);
  }

  calBuffsAttr(): void {
    this._updateBuffBool = true;
  }

  calBuffsAttr1(): void {
    held.computeAttributes(this);
    this.flushSkillSpeed();
  }

  setSkillBuffs(): void {
    held.bindSkillBuffs(this);
  }

  /** Who is fast strikes again sooner. */
  flushSkillSpeed(): void {
    const { fin_spd } = this.attr;
    const speed = fin_spd > 0 ? Math.min(Math.max(fin_spd / WHOLE, 0.5), 4) : 1;
    for (const skill of this.skills ?? []) if (skill.isWeapon) skill.speed = speed;
  }

  // Health

  /**
   * A mode says how much the whole health is, and what is left of it. No attribute and no buff changes that any more.
   * (`attr.fin_hp` is derived anew all the time: what is written there lasts for a frame.)
   */
  setHealth(whole: number, left = whole): void {
    this.wholeHealth = whole;
    this.calBuffsAttr1();
    this.hp = left;
    this.flushHp();
  }

  dedHp(damage: number, icon: IconType = IconType.none, hitBack = 0, attacker?: CObject | null): number {
    return health.takeDamage(this, damage, icon, hitBack, attacker ?? null);
  }

  dedShield(attacker: CObject | null, damage: number): number {
    return health.askShields(this, attacker, damage);
  }

  predictionHp(): void {
    health.recoverAtFloor(this);
  }

  exBuff48(): void {
    health.becomeInvincible(this);
  }

  /** Effect 0 shows the number alone. */
  addHp(amount: number, effect = 1): void {
    health.heal(this, amount, effect);
  }

  flushHp(): void {
    this.statsView?.flushHp();
    this.hpView?.flushx(this.hp);
  }

  die(hitBack: number): void {
    health.die(this, hitBack);
  }

  /** The dead unit stays for a moment, then it is gone from the picture. */
  dieEvent(): void {
    this.scheduleOnce(() => {
      if (this.currentState !== StatusType.dead) return;
      if (this.disappearEvent) this.disappearEvent();
      else this.node.active = false;
    }, 1);
  }

  // Casts and hits

  useSkill(target: CObject | null, skill: FSkillData): void {
    casts.useSkill(this, target, skill);
  }

  useSkillBuff(skill: FSkillData): void {
    casts.layCastBuffs(this, skill);
  }

  hitTarget(target: CObject, ratio: number, hitBack: number, skill: FSkillData | null): number {
    return hitTarget(this, target, ratio, hitBack, skill);
  }

  hitBySkill(skill: FSkillData, target: CObject, segmentIndex: number, hitBack: number): void {
    casts.hitBySkill(this, skill, target, segmentIndex, hitBack);
  }

  buffAfter(skill: FSkillData, target: CObject): void {
    casts.layHitBuffs(this, skill, target);
  }

  skillAppendEffect(target: CObject, skill: FSkillData): void {
    casts.addExtraDamage(this, target, skill);
  }

  hitEffect(skill: FSkillData | null, hitBack: number): void {
    casts.showHit(this, skill, hitBack);
  }

  /** The one that the unit fights: the nearest along x. */
  findEnemy(): CObject | null {
    let nearest: CObject | null = null;
    let least = Number.POSITIVE_INFINITY;
    for (const enemy of this.ff?.getEnemy(this) ?? []) {
      const distance = Math.abs(enemy.node.x - this.node.x);
      if (distance >= least || !enemy.isAlive) continue;
      least = distance;
      nearest = enemy;
    }
    return nearest;
  }

  /** Living enemies before the unit, as far as its skill reaches. */
  get inTrigger(): CObject[] {
    return casts.unitsInReach(this);
  }

  // Marks of the clips

  onHitEvent(hitBack = 0): void {
    casts.strike(this, hitBack);
  }

  onMoveEvent(distance: number, seconds = 0.1): void {
    casts.dash(this, distance, seconds);
  }

  onEffect(): void {
    effects.onEffect(this);
  }

  onPlayEvent(mode = 0): void {
    effects.onPlayEvent(this, mode);
  }

  onPlayEventMy(): void {
    effects.onPlayEventMy(this);
  }

  onSend(distance: number, seconds = 0.3): void {
    effects.onSend(this, distance, seconds);
  }

  /** A summoned creature blows itself up; the blast is its owner's. */
  callBomb(): void {
    effects.callBomb(this);
  }

  /** Goes on with another clip of the same cast. */
  nextAction(clip: string | number): void {
    this.playAnimation(String(clip), true);
  }

  onPlayEvent1113(): void {
    effects.onPlayEventAll(this);
  }

  callMonster(skill: FSkillData | null = this.currentSkill, lifeFactor = 1, scale = 1): void {
    if (skill) callMonster(this, skill, lifeFactor, scale);
  }

  onHitPause(seconds: number): void {
    moves.pauseClip(this, seconds);
  }

  onMapBlack(seconds: number): void {
    this.ff?.mapBlack(seconds);
  }

  /** Closes in on the enemy before a blow. */
  onMoveToTarget(): void {
    moves.leapTo(this, this.findEnemy());
  }

  explode(bomb: Node, skill: FSkillData, at: Node, hitBack: number): void {
    effects.explode(this, bomb, skill, at, hitBack);
  }

  zhwExplode(bomb: Node, skill: FSkillData, at: Node, hitBack: number): void {
    effects.zhwExplode(this, bomb, skill, at, hitBack);
  }

  buffSkill(path: string, ratio: number): void {
    void effects.buffSkill(this, path, ratio);
  }

  addWeaponEffect(effect: Node | null): void {
    if (!effect) return;
    // Models are drawn in design units.
    resize(effect, FIELD_UNIT);
    this.skeletalAnimation.hang(effect, 'weapon');
    destroyAfter(effect, 3);
  }

  playExEffect(name: string, position: Readonly<Vec3>): void {
    void effects.playExEffect(this, name, position);
  }

  /** A creature that the unit called is gone. */
  zhwDead(): void {}

  // Controls

  motionless(): void {
    moves.freeze(this);
  }

  faint(): void {
    moves.stun(this);
  }

  restore(): void {
    moves.restore(this);
  }

  setJg(): void {
    this.isJg = true;
    if (this.currentState === StatusType.run) this.idle();
  }

  repel(hitBack: number): void {
    moves.repel(this, hitBack);
  }

  hover(): void {
    moves.throwUp(this);
  }

  /** Who is busy does not flinch. */
  playHit(): void {
    if (this.currentState === StatusType.idle) this.playAnimation(AnimationName.Hit, true);
  }

  // Movement and clips

  setLR(faceRight: boolean): void {
    moves.face(this, faceRight);
  }

  moveTo(position: Readonly<Vec3>, reach: number): void {
    moves.moveTo(this, position, reach);
  }

  /** One frame of a walk. */
  walk(seconds: number): void {
    moves.walk(this, seconds);
  }

  idle(): void {
    this.linearVelocity = vec3();
    this.playAnimation(AnimationName.Idle);
    this.currentState = StatusType.idle;
  }

  playAnimation(clip: string, force = false): boolean {
    return moves.playAnimation(this, clip, force);
  }

  __playAnimation(clip: string): void {
    moves.playClip(this, clip, this.ff?.timeScale ?? 1);
  }

  /** Ends what slows the clip under way. */
  setTimeScaleOne(): void {
    const clip = this.skeletalAnimation.clips.current;
    if (clip) clip.speed = this.ff?.timeScale ?? 1;
  }

  // Display

  rimColorBody(seconds: number): void {
    moves.flash(this, seconds);
  }

  getNumColorByIconType(icon: IconType): NumType {
    return this === this.ff?.main ? NumType.own : numberColor(icon);
  }

  floatNum(damage: number, icon: IconType = IconType.none): void {
    if (damage !== 0) this.#float(icon, this.getNumColorByIconType(icon), -damage, () => this.#nextPlace());
  }

  floatWord(icon: IconType, numType: NumType, value: number): void {
    this.#float(icon, numType, value, () => OVERHEAD);
  }

  /** A number of healing stands at its own height. */
  floatHeal(amount: number): void {
    this.#float(IconType.hx, NumType.green, amount, () => OVERHEAD);
  }

  /** Three above each other, by turns to the left and to the right: the fourth leaves the first one readable. */
  #nextPlace(): Vec2 {
    const y = this.__floatHpY;
    this.__floatHpY = y + 50 >= this.__floatHpMaxY ? this.__initHpY : y + 50;
    this.#floatSide *= -1;
    return { x: this.#floatSide * LEAN, y };
  }

  #float(icon: IconType, num: NumType, value: number, placeOf: () => Vec2): void {
    const { ff } = this;
    if (!ff?.isWatched) return;
    const place = (tip: Node) => {
      if (this.node.ending || !ff.valid) return;
      const { x, y } = ff.mapCamera.worldToNode(this.shownPosition, ff.effectNode);
      const from = placeOf();
      const edge = screen.visibleWidth / 2;
      const isSeen = Math.abs(x) < edge;
      tip.setPosition(
        isSeen ? Math.max(ROOM - edge, Math.min(x, edge - ROOM)) : x,
        y + this.height + from.y,
        0,
      );
      tip.getComponent(HpTips)?.lean(from.x);
    };
    hpTipsCache.showTips(ff.effectNode, place, icon, num, ff.timeScale, value);
  }
}
