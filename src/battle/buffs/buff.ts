import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { CCError, CCWarn } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { instanceOf } from '#state/prefab-manage';
import { AttrNames } from '#state/public-def/attributes';
import { effectSize } from '../effects/effect-size';
import { placeUnder, resize, setEffectSpeed } from '../effects/placing';
import { TOLERANCE } from '../effects/reached';
import { IconType, NumType } from '../effects/tip-kinds';
import type { FF } from '../field/ff';
import type { CObject } from '../units/c-object';
import type { FSkillData } from '../units/casts/f-skill-data';
import type { BuffValues, SkillBuffRow } from './skill-buff-row';

/** Changes to attributes: ids and values side by side. */
export interface AttrChange {
  ids: readonly number[];
  values: readonly number[];
}

/** Lasts until other code removes it. */
const FOR_EVER = -1;

/** At most so many instances of one effect stand at a time. */
const EFFECTS_AT_A_TIME = 4;

/** Lies on the ground; all others stand a little above it. */
const GROUND_EFFECT = 'fx_buff_58';

/**
 * Something that one unit, the caster, has laid on another, the bearer: on a node of its own below the "BuffNode" of
 * the bearer, and gone with that node. Its time is fight seconds. By itself it changes the attributes that its row
 * names, if its kind is among the `attributeTypes`.
 */
export class Buff extends Component {
  /** Never replaced: units find their buffs by its kind. */
  __skillBuff!: SkillBuffRow;
  /** Those of the giver, else those of the row. */
  values: BuffValues = [];
  ff: FF | null = null;
  /** The caster. */
  A: CObject | null = null;
  /** The bearer. */
  B!: CObject;
  /** Set for a buff that belongs to one of the bearer's skills. */
  skillData: FSkillData | null = null;
  private left = 0;

  init(
    ff: FF | null,
    caster: CObject | null,
    bearer: CObject,
    row: SkillBuffRow,
    values?: BuffValues,
    timeFactor = 1,
  ): void {
    this.ff = ff;
    this.A = caster;
    this.B = bearer;
    this.__skillBuff = row;
    this.values = values ?? row.addAttr;
    this.time = row.sustainTime * timeFactor;
    this.exBuff();
    if (!bearer.attrBuff.includes(row.type)) return;
    const { ids = [], values: changes = [] } = this.getAttr() ?? {};
    ids.forEach((id, i) => {
      if (id === AttrNames.def && changes[i]! < 0) bearer.floatWord(IconType.jf, NumType.none, 0);
    });
  }

  /** Fight seconds left. */
  get time(): number {
    return this.left;
  }

  /** The code that lays the buff may set another time at once. */
  set time(seconds: number) {
    this.left = seconds;
    // Most buffs last for ever and do nothing meanwhile. These shall cost no frame.
    const { update, updateBuff } = Buff.prototype;
    this.enabled = seconds >= 0 || this.updateBuff !== updateBuff || this.update !== update;
  }

  /** A value that is a number; one that is missing counts 0. */
  value(index: number): number {
    const value = this.values[index];
    return typeof value === 'number' ? value : 0;
  }

  /** A value that is a list of ids. */
  ids(index: number): readonly number[] {
    const value = this.values[index];
    return typeof value === 'object' ? value : [];
  }

  override update(dt: number): void {
    const { ff, left } = this;
    if (!ff || ff.pause) return;
    const seconds = dt * ff._timeScale;
    if (left >= 0) {
      if (left - seconds < -TOLERANCE) {
        this.remove();
        return;
      }
      this.left = Math.max(left - seconds, 0);
    } else if (left !== FOR_EVER) return;
    this.updateBuff(seconds);
  }

  /** Ends the buff with its effect. A buff that is only used up destroys its node instead. */
  remove(): void {
    this.exitBuff();
    this.node.destroy();
  }

  /** The buff begins. */
  exBuff(): void {
    this.A?.calBuffsAttr();
    this.B.calBuffsAttr();
  }

  /** The buff ends; not called when it goes with its bearer. */
  exitBuff(): void {
    this.A?.calBuffsAttr();
    this.B.calBuffsAttr();
  }

  /** Each frame, with its fight seconds. */
  updateBuff(_seconds: number): void {}

  getAttr(): AttrChange | null {
    const ids = this.__skillBuff.attr;
    if (ids.length === this.values.length) return { ids, values: this.values as readonly number[] };
    CCWarn('属性buff值对应错误!!', this.__skillBuff);
    return { ids: [], values: [] };
  }

  /** Laid by another unit than the bearer, whatever it does. */
  isDebuff(): boolean {
    return this.A !== null && this.A !== this.B;
  }

  addBuffEffect(): void {
    const name = this.__skillBuff.specialEffects;
    if (name && name !== '0' && this.ff?.isWatched) void this.#showEffect(name);
  }

  async #showEffect(name: string): Promise<void> {
    const path = `${DRD.effect.buffPath}${name}`;
    const prefab = await resources.load('prefab', path);
    if (prefab instanceof Error) {
      CCError('buff特效不存在', path);
      return;
    }
    if (!this.valid || this.node.ending || prefab.refCount >= EFFECTS_AT_A_TIME) return;
    const effect = instanceOf(prefab);
    resize(effect, effectSize(this.B.node));
    effect.setPosition(0, name === GROUND_EFFECT ? 0 : 0.3, 0.4);
    setEffectSpeed(effect, this.ff?.timeScale ?? 1);
    placeUnder(this.node, effect);
  }
}
