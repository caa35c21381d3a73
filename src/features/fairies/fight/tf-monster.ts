/*
 * Brings a monster onto the field, lets it act and takes it off again. initMonster() fills a fresh
 * or reused component and gives it a behaviour tree; update() passes the fairies of the fight to
 * the tree, ticks it and chooses the clip to match. Attacks come back from the tree through
 * onAttack() and go on to the fight manager, which also sends the hits that land in onHit(). After
 * death, leave() gives up the bar and the tree, and the node returns to its pool when it has
 * faded.
 */
import { ModelView } from '#engine/motion/model';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import type { TFMonsterRow } from '../rows';
import { BTreeMove } from '../trees/actions';
import { BTreeHelper } from '../trees/b-tree';
import { BTreeAttacker } from '../trees/trees';
import { type HitExtra, TFBuffType } from './buffs';
import { currentFight } from './current-fight';
import { InfoState, TFInfoItem } from './tf-info-item';
import { TFSpriteBase } from './tf-sprite-base';

/**
 * Seconds of the fade after death; only then does the node go back to be used again.
 */
const FADING = 0.35;
/** Who strikes from further away throws something. */
const CLOSE = 120;

/** Seconds on the field after which a monster gets furious, and in which it then gets twice as strong: healers alone could else hold a wave for ever. */
const Fury = { after: 45, doubles: 15 };

/** Walks up to the nearest fairy and fights it. */
export class TFMonster extends TFSpriteBase {
  spSprite = ref(ModelView);
  mark = ref(Node);
  id = -1;
  ref: TFMonsterRow | null = null;
  atk = 0;
  infoBar: Node | null = null;
  /**
   * Null before the first initMonster() and after leave(); update() does nothing then.
   */
  #tree: BTreeAttacker | null = null;
  /** Seconds of the fight. */
  #age = 0;
  /** Damage that it takes more, and for how many seconds. */
  #weak = { value: 0, left: 0 };

  initMonster(id: number, row: TFMonsterRow, { hp, atk }: { hp: number; atk: number }, infoBar: Node): void {
    this.id = id;
    this.ref = row;
    this.atk = atk;
    this.infoBar = infoBar;
    this.hp = hp;
    this.maxHp = hp;
    this.shield = 0;
    this.exp = row.exp;
    this.speed = row.speed;
    this.atkSpd = row.interval;
    this.atkRange = row.range;
    this.#weak = { value: 0, left: 0 };
    this.#age = 0;
    // Shots add this to their own radius: a plain bullet of 12 touches a common monster from 38
    // away.
    this.body = row.isBoss ? 46 : 26;
    // The fade of an earlier death would otherwise go on, and its end would put the new monster
    // back into the pool.
    stopTweens(this.node);
    this.node.opacity = 255;
    this.mark.active = false;
    // The state comes before changed(), which writes the health into the bar that the state
    // selects.
    infoBar.getComponent(TFInfoItem)!.setState(InfoState.monster);
    infoBar.active = true;
    this.changed();
    this.#tree?.destory();
    const tree = new BTreeAttacker();
    this.#tree = tree;
    const unit = tree.getInterface();
    unit.setId(id);
    unit.setNode(this.node);
    unit.setSpeed(row.speed);
    unit.setSkill({ id: 0, range: row.range, cd: row.interval });
    unit.setAttackCallback((_id, targetId) => this.onAttack(id, targetId));
    this.#play('run');
  }

  override getId(): number {
    return this.id;
  }

  override isMonster(): boolean {
    return true;
  }

  override isBoss(): boolean {
    return this.ref?.isBoss === 1;
  }

  override getHurtAddPercent(): number {
    return this.#weak.value;
  }

  override getHitPointOffset(): Vec2 {
    return { x: 0, y: this.isBoss() ? 60 : 36 };
  }

  override update(dt: number): void {
    const fight = currentFight();
    if (!this.#tree || !fight?.getIsFight() || this.isDie()) return;
    const { clips } = this.spSprite;
    // Set before the return for a pause, because the clip itself has to stop as well.
    if (clips.current) clips.current.speed = fight.getIsPause() ? 0 : fight.getPlayTime();
    if (fight.getIsPause()) return;
    const seconds = dt * fight.getPlayTime();
    this.#age += seconds;
    this.#weak.left -= seconds;
    // The added damage ends with its time, measured in seconds of the fight.
    if (this.#weak.left <= 0) this.#weak.value = 0;
    const unit = this.#tree.getInterface();
    unit.setTargets(fight.getSprites());
    // Before the tick, so that one already in range does not take another step.
    this.#stopInReach();
    this.#tree.tick(seconds);
    // Read anew after the tick, as leave() sets the tree to null.
    const isWalking = this.#tree?.getContext().curAction instanceof BTreeMove;
    // A walk switches to the run clip at once. Standing still turns to idle only from running or
    // when nothing plays, so an attack clip can play to its end.
    if (isWalking ? clips.current?.name !== 'run' : !clips.playing || clips.current?.name === 'run')
      this.#play(isWalking ? 'run' : 'idle');
    this.mark.active = unit.getStopMoveCD() > 0;
    // Who stands lower hides who stands behind.
    this.node.priority = -Math.round(this.node.y);
    this.infoBar?.setPosition(this.node.x, this.node.y + (this.isBoss() ? 150 : 88));
  }

  /** Who strikes from afar does not walk up to his target. */
  #stopInReach(): void {
    const context = this.#tree!.getContext();
    if (!(context.curAction instanceof BTreeMove)) return;
    const unit = this.#tree!.getInterface();
    const here = unit.getPosition();
    // Any living fairy in range is enough, not only the one that it walks to.
    const isNear = unit.targets.some(
      ({ hp, pos }) => hp > 0 && BTreeHelper.getDistance(here, pos) <= this.atkRange,
    );
    if (isNear && !context.isCD()) context.curAction.finish();
  }

  override onAttack(id: number, targetId: number): void {
    this.#play('attack');
    const target = currentFight()?.getSprite(targetId)?.getHitPoint();
    // What is thrown is only for the eye; the damage is dealt at once below, whatever the
    // distance.
    if (target && this.atkRange > CLOSE) currentFight()?.marks.throwAt(this.getHitPoint(), target);
    // The factor is 1 up to 45 seconds, 2 at 60 and 4 at 75, and grows smoothly in between.
    const fury = 2 ** (Math.max(0, this.#age - Fury.after) / Fury.doubles);
    currentFight()?.onHit(this.atk * fury, id, targetId, false);
  }

  override onHit(damage: number, attackerId: number, extra?: HitExtra): void {
    if (this.isDie()) return;
    const { [TFBuffType.Dizziness]: stun, [TFBuffType.DamageAddPercent]: weak } = extra?.debuff ?? {};
    super.onHit(damage, attackerId, extra);
    // A new debuff replaces the old one, in strength and in time; they do not add up.
    if (weak) this.#weak = { value: weak.value, left: weak.duration };
    // The damage above may have been deadly, so life and tree are checked again before the stun.
    if (stun && this.#tree && !this.isDie()) this.#stun(stun.duration);
  }

  #stun(seconds: number): void {
    const tree = this.#tree!;
    tree.getInterface().setStopMoveCD(seconds);
    // Breaks off the walk or attack at hand, which could otherwise go on during the stun.
    tree.getContext().exitCurAction();
    tree.delayExe();
  }

  protected override changed(): void {
    // With 30 of 120 left, the bar stands at 0.25. After leave() there is no bar, and nothing
    // happens.
    this.infoBar?.getComponent(TFInfoItem)?.setHpValue(this.hp / this.maxHp);
  }

  override onDie(): void {
    // Gives up the tree first, so the body does not act while it fades.
    this.leave();
    this.#play('die');
    tween(this.node)
      .to(FADING, { opacity: 0 })
      .call(() => currentFight()?.monsters.put(this))
      .start();
    super.onDie();
  }

  /** Its bar is for others now. */
  leave(): void {
    // The bar is handed back before the reference is dropped; a second call finds null and does
    // not return it twice.
    if (this.infoBar) currentFight()?.marks.putInfoBar(this.infoBar);
    this.infoBar = null;
    this.#tree?.destory();
    this.#tree = null;
  }

  #play(clip: 'run' | 'idle' | 'attack' | 'die'): void {
    this.spSprite.clips.play(clip);
  }
}
