import { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { type PictureLook, setSpriteAni } from '#state/utils';
import { FloatHp } from '../effects/float-hp';
import { placeUnder } from '../effects/placing';
import { MonsterType } from '../field/monster-rows';
import type { CObject } from '../units/c-object';
import type { FSkillData } from '../units/casts/f-skill-data';
import { CampType } from '../units/unit-kinds';
import { fillBuffBar, passingBuffs } from './buff-item';
import { lifeOf, showHealth, showShield } from './life-bars';
import { SpecialBuffTag, type TagReader } from './special-buff-tag';
import { type LifeDisplay, UnitHud } from './unit-hud';

/** Design units from a unit's head to the middle of its bar, from its feet to what stands below, and to where numbers end. */
const ABOVE = 8;
const BELOW = 12;
const OVER_NUMBERS = 190;

/** Many monsters stand close together: theirs are smaller. */
const MONSTER_BAR = 0.7;

/** Seconds after which buffs are looked at anew, and for which the text of a tag stays. */
const LOOKS_EVERY = 0.2;
const TAG_STAYS = 5;

/** A special buff of a copy. */
interface SpecialBuff {
  buff: number;
  quality: number;
  des: string;
}

/** Health, shields, name and buffs over a unit, and the skills that an enemy casts. */
export class StatsView extends UnitHud implements TagReader {
  bar = ref(Node);
  /** What was lost with the last blows. */
  blood_bar2 = ref(Node);
  /** Shields. */
  hdhpBar = ref(ProgressBar);
  /** Health of the own side and of the other. */
  hpBar = ref(ProgressBar);
  hpBar1 = ref(ProgressBar);
  pName = ref(Label);
  mTitle = ref(Sprite);
  override buffBar: Node | null = optional(Node);
  override buffTips: Node | null = optional(Node);
  img_zd_xtmb2 = ref(Sprite);
  /** Name and buffs, out of the way of floating numbers. */
  feet = ref(Node);
  tsBuff = ref(Node);
  tsBuffItem = ref(Prefab);
  /** By quality. */
  boss_tag_bg_spf = refs(SpriteFrame);
  node_hurt = ref(Node);
  boss_tag_name = ref(Label);
  boss_tag_tips = ref(RichText);
  /** Names the skills of enemies. */
  word = ref(Prefab);

  #unit: CObject | null = null;
  #pvpBar: LifeDisplay | null = null;
  /** The bar that was filled last. */
  #filled: Node | null = null;
  #wait = 0;
  #cast: FSkillData | null = null;
  #castTime = 0;

  override onLoad(): void {
    this.setBuffItemTemp();
  }

  init(unit: CObject): void {
    const isOwn = unit.campType === CampType.A;
    const isPlayer = unit.rid > 0 && unit.ff?.fType === 2;
    this.#unit = unit;
    this.#cast = unit.currentSkill;
    this.hpBar.node.active = isOwn;
    this.hpBar1.node.active = !isOwn;
    // Creatures live by their owner.
    if (unit.extends.isZhw) this.bar.active = false;
    this.pName.node.active = isPlayer;
    this.pName.text = unit.myName;
    this.mTitle.node.active = !!unit.titUrl;
    if (this.mTitle.node.active) setSpriteAni(unit.titUrl as PictureLook, this.mTitle);
    this.#showTags((unit.tsbuff ?? []) as SpecialBuff[]);
    this.img_zd_xtmb2.fillAmount = 0;
    this.bar.opacity = unit.monster ? 0 : 255;
    this.bar.setScale(unit.monster ? MONSTER_BAR : 1);
    this.flushHp();
    this.#follow();
  }

  // Health

  flushHp(): void {
    if (!this.#unit) return;
    const life = lifeOf(this.#unit);
    // The bars of a whole wave would hide one another.
    if (life.health < 1 || life.shield > 0) this.bar.opacity = 255;
    const bar = this.hpBar.node.active ? this.hpBar : this.hpBar1;
    showHealth(bar, this.img_zd_xtmb2, life.health);
    showShield(this.hdhpBar, life.shield);
    this.#pvpBar?.flush(life);
  }

  setPVPHpBar(bar: LifeDisplay): void {
    this.#pvpBar = bar;
    this.flushHp();
  }

  // Buffs

  /** The first child of the bar is the item that all others are copies of. */
  setBuffItemTemp(): void {
    this.buffItemTemp = this.buffBar?.children[0] ?? null;
    if (this.buffItemTemp) this.buffItemTemp.active = false;
  }

  clearBuffBar(): void {
    for (const item of this.#filled?.valid ? this.#filled.children : []) item.active = false;
  }

  override update(dt: number): void {
    const unit = this.#unit;
    this.#wait -= dt;
    if (!unit?.valid || this.#wait > 0) return;
    this.#wait = LOOKS_EVERY;
    const groups = passingBuffs(unit);
    if (this.#filled !== this.buffBar) this.clearBuffBar();
    this.#filled = this.buffBar;
    if (this.buffBar?.valid && this.buffItemTemp) {
      fillBuffBar(this.buffBar, this.buffItemTemp, this.buffTips, groups);
    }
    this.#pvpBar?.showBuffs(groups);
    if (unit.campType === CampType.B) this.#nameCast(unit);
  }

  /** Of heroes and bosses: those of lesser monsters come too often. */
  #nameCast({ currentSkill, ff, monster }: CObject): void {
    const isNew = currentSkill !== this.#cast || (currentSkill?.time ?? 0) > this.#castTime;
    this.#cast = currentSkill;
    this.#castTime = currentSkill?.time ?? 0;
    const { parent } = this.node;
    if (!isNew || !currentSkill || currentSkill.isWeapon || !parent || this.node.opacity === 0) return;
    if (monster && monster.monsterType !== MonsterType.boss) return;
    const word = instantiate(this.word);
    word.setPosition(this.node.x, this.node.y + OVER_NUMBERS);
    placeUnder(parent, word);
    word.getComponent(FloatHp)?.runWord(currentSkill.__skill.name, ff?.timeScale ?? 1);
  }

  #showTags(buffs: readonly SpecialBuff[]): void {
    this.tsBuff.destroyAllChildren();
    for (const { buff, quality, des } of buffs) {
      const tag = instantiate(this.tsBuffItem);
      const name = sysData.sysSkill?.findBuffById(buff)?.name ?? '';
      const ground = this.boss_tag_bg_spf[quality - 1] ?? this.boss_tag_bg_spf.at(-1);
      tag.getComponent(SpecialBuffTag)?.init(name, des, ground, this);
      placeUnder(this.tsBuff, tag);
    }
  }

  showTag(name: string, description: string): void {
    this.boss_tag_name.text = name;
    this.boss_tag_tips.text = description;
    this.node_hurt.active = true;
    this.scheduleOnce(this.#hideTag, TAG_STAYS);
  }

  #hideTag = (): void => {
    this.node_hurt.active = false;
  };

  // Place

  override lateUpdate(): void {
    this.#follow();
  }

  /** The fallen need no bar, and may rise again. */
  #follow(): void {
    const unit = this.#unit;
    const { parent } = this.node;
    if (!unit?.valid || !unit.ff?.valid || !parent) return;
    const isShown = unit.isAlive && unit.node.activeInScene;
    this.node.opacity = isShown ? 255 : 0;
    if (!isShown) return;
    const { x, y } = unit.ff.mapCamera.worldToNode(unit.shownPosition, parent);
    this.node.setPosition(x, y + unit.height + ABOVE, 0);
    this.feet.y = -unit.height - ABOVE - BELOW;
  }
}
