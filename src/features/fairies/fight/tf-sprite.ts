/*
 * Runs a fairy in the fight: a behaviour tree decides when and at whom to act, and this class
 * turns its callbacks into shots. `setInfo` has to come before `initSprite`, which builds the
 * tree, and `updateAttr` does nothing until both are there. In a running fight `update` refreshes
 * the targets, ticks the tree, moves the bar and fires what waits in the queue. Derived fairies
 * replace the tree, candidates, reach and `onAssist`, and share the rest.
 */
import { application } from '#engine/application';
import type { Node } from '#engine/node';
import type { Vec2 } from '#engine/vec3';
import { overallEventTarget } from '#state/overall-event-target';
import { ElfLook } from '../board/elf-look';
import { GridPlaceHelper } from '../board/grid-place-helper';
import { TFSkillType } from '../rows';
import { TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import type { TFSpriteData } from '../state/tf-sprite-data';
import type { BTree } from '../trees/b-tree';
import { BTreeDefender } from '../trees/trees';
import { currentFight } from './current-fight';
import { TFInfoType } from './events';
import type { TFCannonBall } from './shots';
import { getBulletTypeBySkill, TFBulletType } from './skills';
import { TFBullet } from './tf-bullet';
import { TFBulletMgr } from './tf-bullet-mgr';
import { InfoState, TFInfoItem } from './tf-info-item';
import { TFSpriteBase } from './tf-sprite-base';

/**
 * 15 degrees between neighbouring shots of a wide fan; a shotgun uses half of it.
 */
const STEP = Math.PI / 12;

/** 0, then ever further to both sides: -1, 1, -2, 2, ... */
const fan = (index: number): number => (index % 2 ? -1 : 1) * Math.floor((index + 1) / 2);

/** Bullets of a burst, and of a shotgun. */
const [BURST, PELLETS] = [3, 5];
/** Of shots, among units that are ranked by their places. */
const IN_FRONT = 1000;
/** The boost halves the time between two attacks. */
const BOOST = 2;
/** At her feet: over her head it would hide who stands behind. */
const BAR = -34;

/** A fairy that shoots. Those that heal or help derive from it. */
export class TFSprite extends TFSpriteBase {
  tree: BTree | null = null;
  nodeInfoBar: Node | null = null;
  comInfoBar: TFInfoItem | null = null;
  /**
   * Shots that wait for their turn. `launch` and `launchBomb` append, `launchPending` takes from
   * the front.
   */
  pendingLaunch: (() => void)[] = [];
  /** Seconds of the fight between two of them. */
  pendingLaunchTime = 0.1;
  pendingLaunchTimeCount = 0;
  /** Attacks since the last critical one. */
  atkCount4Crit = 0;
  /**
   * 0 switches the counting off, so no attack is flagged.
   */
  atkCount4CritMax = 0;
  /** What one use of the skill is worth. */
  atk = 0;
  #info: TFSpriteData | null = null;
  /**
   * Kept apart from the bar, so that a bar taken later starts out shown or hidden as last asked.
   */
  #isInfoShown = false;

  protected get look(): ElfLook {
    return this.getComponent(ElfLook)!;
  }

  override onLoad(): void {
    overallEventTarget.on('TFUpdateAdjoinAdd', this.updateAttr, this);
    overallEventTarget.on('TFUpdateInfo', type => type === TFInfoType.Term && this.updateAttr(), this);
    overallEventTarget.on('TFBootsUp', this.#showBoost, this);
    overallEventTarget.on('TFPlayTime', this.#hurry, this);
  }

  override onDestroy(): void {
    this.pendingLaunch = [];
    // The bar was lent by the marks of the fight and goes back there.
    if (this.nodeInfoBar) currentFight()?.marks.putInfoBar(this.nodeInfoBar);
    this.tree?.destory();
    this.tree = null;
  }

  setInfo(info: TFSpriteData): void {
    this.#info = info;
  }

  getInfo(): TFSpriteData | null {
    return this.#info;
  }

  override getId(): number {
    return this.#info?.id ?? -1;
  }

  /** Stands on the floor. */
  get isOn(): boolean {
    // Compared with -1 because 0 is a valid anchor.
    return !!this.#info && this.#info.anchorIndex !== -1;
  }

  override getHitPointOffset(): Vec2 {
    const { x, y } = this.look.nodeHitPoint;
    return { x, y };
  }

  protected makeTree(): BTree {
    return new BTreeDefender();
  }

  /** Whom it acts upon. */
  protected get candidates(): readonly Node[] {
    return currentFight()?.monsters.nodes ?? [];
  }

  protected get reach(): number {
    return this.atkRange;
  }

  /**
   * Readies the fairy for fighting, and can be called again: health is full, the shield gone, the
   * queue empty and the old tree replaced. Without info it leaves everything as it is.
   */
  initSprite(): void {
    const info = this.#info;
    if (!info) return;
    this.pendingLaunch = [];
    this.maxHp = Math.round(info.maxHp);
    this.hp = this.maxHp;
    this.shield = 0;
    // A shield can grow as large as the full health.
    this.maxShield = this.maxHp;
    this.atkRange = info.cfg.range;
    this.look.figure.setSkin(info.cfg.modelSkin);
    this.#takeBar();
    this.tree?.destory();
    const tree = this.makeTree();
    this.tree = tree;
    const unit = tree.getInterface();
    unit.setId(this.getId());
    unit.setNode(this.node);
    // The callbacks look the methods up on `this`, so a derived fairy receives them in its own
    // `onAssist`.
    unit.setAttackCallback((id, targetId) => this.onAttack(id, targetId));
    unit.setHealCallback((id, targetIds) => this.onAssist(id, targetIds));
    unit.setUseAssistSkillCallback((id, targetIds) => this.onAssist(id, targetIds));
    // Needs `this.tree`, so it follows the assignment above. It gives the unit its skill, and the
    // next line its targets, before the tree is first run.
    this.updateAttr();
    this.refreshTarget();
    tree.forceExe();
    this.look.figure.play('await');
    this.#hurry();
  }

  #takeBar(): void {
    // A bar from an earlier call is kept; without a fight there is none, and the calls on it below
    // are skipped.
    this.nodeInfoBar ??= currentFight()?.marks.getInfoBar() ?? null;
    this.comInfoBar = this.nodeInfoBar?.getComponent(TFInfoItem) ?? null;
    this.comInfoBar?.setState(InfoState.elf);
    this.setInfoVisible(this.#isInfoShown);
    this.changed();
  }

  /** Terms, neighbours and the boost change what it is worth; what it has lost of its health stays lost. */
  updateAttr(): void {
    const info = this.#info;
    if (!info || !this.tree) return;
    const before = this.maxHp;
    this.maxHp = Math.round(info.maxHp);
    this.maxShield = this.maxHp;
    // The change of the maximum is added to the health: 80 of 100 becomes 130 of 150, or 40 of 60.
    // The floor of 1 keeps a lost bonus from killing, and the condition keeps a bonus from
    // reviving the fallen.
    if (this.hp > 0) this.hp = Math.min(this.maxHp, Math.max(1, this.hp + this.maxHp - before));
    this.atk = info.atk;
    // These are seconds between attacks, so dividing makes her faster: 2 become 1 under the boost.
    this.atkSpd = info.atkSpd / (currentFight()?.isBootsUp ? BOOST : 1);
    this.atkCount4CritMax = TFFightTermMgr.instance.getTermEffect(TFTermEffectId.time_to_crit, info.type);
    const skill = { id: 0, range: this.reach, cd: this.atkSpd };
    this.tree.getInterface().setSkill(skill);
    const context = this.tree.getContext();
    // The context holds its own reference to the skill in use; without this it would go on with
    // the old range and cooldown.
    if (context.curSkill) context.curSkill = skill;
    this.changed();
  }

  refreshTarget(): void {
    this.tree?.getInterface().setTargets(this.candidates);
  }

  override update(dt: number): void {
    const fight = currentFight();
    if (!fight?.getIsFight() || fight.getIsPause() || !this.isOn || !this.tree) return;
    // Monsters come and fall between frames, so the tree gets a fresh list before it ticks.
    this.refreshTarget();
    // Scaled by the play speed, so that cooldown and queue quicken together.
    const seconds = dt * fight.getPlayTime();
    this.tree.tick(seconds);
    this.nodeInfoBar?.setPosition(this.node.x, this.node.y + BAR);
    // Fills up while the cooldown runs out: 0.5 seconds left of 2 show as 0.75. No cooldown yet
    // counts as 0 and shows a full bar.
    this.comInfoBar?.setCDValue(1 - Math.min(1, (this.tree.getContext().cd || 0) / this.atkSpd));
    this.launchPending(seconds);
  }

  // Its bars

  setInfoVisible(isShown: boolean): void {
    // Remembered before the check, since `#takeBar` reads it when a bar arrives.
    this.#isInfoShown = isShown;
    if (!this.nodeInfoBar) return;
    this.nodeInfoBar.active = isShown;
    this.nodeInfoBar.setPosition(this.node.x, this.node.y + BAR);
  }

  protected override changed(): void {
    this.comInfoBar?.setHpValue(Math.max(0, this.hp / this.maxHp));
    this.comInfoBar?.setShieldValue(Math.max(0, this.shield / this.maxShield));
    // Who has fallen lies there until the next wave.
    this.look.figure.node.opacity = this.hp > 0 ? 255 : 70;
  }

  #hurry(): void {
    this.look.figure.timeScale = this.getSpeeUp();
  }

  #showBoost(isOn: boolean): void {
    // The sign of the boost appears on fairies on the floor; the attributes are worked out again
    // either way.
    this.look.nodeSpeedUp.active = isOn && this.isOn;
    this.updateAttr();
  }

  // Shots

  addLaunchPending(launch: () => void): void {
    this.pendingLaunch.push(launch);
  }

  /**
   * Fires at most one waiting shot a call, however long the frame was. While the queue is empty
   * the time stands still.
   */
  launchPending(seconds: number): void {
    if (this.pendingLaunch.length === 0) return;
    this.pendingLaunchTimeCount += seconds;
    if (this.pendingLaunchTimeCount < this.pendingLaunchTime) return;
    // Subtracting keeps the rest for the next shot: 0.07 + 0.05 seconds make 0.12, and 0.02 carry
    // over.
    this.pendingLaunchTimeCount -= this.pendingLaunchTime;
    this.pendingLaunch.shift()!();
  }

  override onAttack(id: number, targetId: number): void {
    const { ref, cfg } = this.#info!;
    // All levels of a fairy do what her highest one in this run does.
    const { skill } = ref?.cfg ?? cfg;
    // With a maximum of 3, three attacks raise the count from 0 to 3; the fourth is flagged and
    // sets it back to 0.
    const isFlagged = this.atkCount4CritMax > 0 && this.atkCount4Crit >= this.atkCount4CritMax;
    this.launch(getBulletTypeBySkill(skill), skill, id, targetId, isFlagged);
    if (this.atkCount4CritMax > 0) this.atkCount4Crit = isFlagged ? 0 : this.atkCount4Crit + 1;
    this.act(cfg.sound);
  }

  protected act(sound: string): void {
    currentFight()?.marks.playSound(sound);
    this.look.figure.play('attack');
  }

  /** Where its shots and gifts come from. */
  protected get muzzle(): Vec2 {
    return GridPlaceHelper.transToSpace(this.look.nodeLaunch.position, this.node.parent!, this.node);
  }

  launch(kind: TFBulletType, skill: TFSkillType, id: number, targetId: number, isFlagged: boolean): void {
    const monster = currentFight()?.getMonster(targetId);
    // The target may be gone by the time the tree's choice gets here; then nothing is shot.
    if (!monster) return;
    const [start, aim] = [this.muzzle, monster.getHitPoint()];
    // The direction is fixed here for the whole attack, also for bullets of a burst that leave
    // later.
    const radian = Math.atan2(aim.y - start.y, aim.x - start.x);
    const more = this.#term(TFTermEffectId.bullet_add);
    if (kind === TFBulletType.Bomb) {
      // Lightning strikes where the monster stands, not at its hit point as the other shots do.
      this.launchBomb(id, { x: monster.node.x, y: monster.node.y });
    } else if (kind === TFBulletType.CannonBall) {
      const ball = this.#prepare(kind, id, start) as TFCannonBall;
      ball.setTrack(start, aim);
      this.#release(ball);
    } else if (skill === TFSkillType.Skill1) {
      // The first bullet leaves at once and the others queue up. With one more from the terms that
      // is four bullets, three of them waiting.
      for (let i = 0; i < BURST + more; i++) {
        // The muzzle is read when the bullet leaves, so a queued one starts from where the fairy
        // is then.
        const shoot = () => this.#shoot(kind, id, this.muzzle, radian);
        if (i === 0) shoot();
        else this.addLaunchPending(shoot);
      }
    } else {
      // The others fan out: rays and wheels widely, bullets of a shotgun closely.
      const isShotgun = skill === TFSkillType.Skill4;
      // The terms add to either number: with 2 more, a shotgun fires 7 and a ray becomes 3.
      const count = (isShotgun ? PELLETS : 1) + more;
      const step = isShotgun ? STEP / 2 : STEP;
      // A shotgun's five bullets turn by 0, -7.5, 7.5, -15 and 15 degrees from the aim, so the
      // first flies straight at it.
      for (let i = 0; i < count; i++) this.#shoot(kind, id, start, radian + step * fan(i), isFlagged);
    }
  }

  /** At the feet of a monster; further ones follow around it. */
  launchBomb(id: number, place: Vec2): void {
    this.#release(this.#prepare(TFBulletType.Bomb, id, place));
    for (let i = 0; i < this.#term(TFTermEffectId.extra_atk); i++) {
      const [x, y] = [application.random() - 0.5, application.random() - 0.5];
      // With random values from 0 to 1 this lies up to 30 to the side and up to 50 above or below.
      const near = { x: place.x + 60 * x, y: place.y + 100 * y };
      // The place is drawn now, but the bomb is made when its turn comes and so carries the attack
      // value of that moment.
      this.addLaunchPending(() => this.#release(this.#prepare(TFBulletType.Bomb, id, near)));
    }
  }

  #term(effect: TFTermEffectId): number {
    return TFFightTermMgr.instance.getTermEffect(effect, this.#info!.type);
  }

  #shoot(kind: TFBulletType, id: number, start: Vec2, radian: number, isCritical = false): void {
    const shot = this.#prepare(kind, id, start, isCritical);
    shot.setRadian(radian);
    this.#release(shot);
  }

  #prepare(kind: TFBulletType, launchId: number, { x, y }: Vec2, isCritical = false): TFBullet {
    const node = TFBulletMgr.instance!.get(kind);
    node.setPosition(x, y);
    const shot = node.getComponent(TFBullet)!;
    // The attack value is handed over as it stands; a later `updateAttr` does not change the
    // number passed here.
    shot.initBullet({ launchId, info: this.#info!, atk: this.atk, isCritical });
    return shot;
  }

  #release({ node }: TFBullet): void {
    node.priority = IN_FRONT;
    currentFight()?.nodeField.addChild(node);
  }
}
