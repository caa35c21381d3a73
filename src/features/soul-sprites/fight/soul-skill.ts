/*
 * Runs the skills of a fighter's sprites beside his own. `init` builds one caster for each usable
 * sprite, `update` counts their times down, and `#cast` hits the nearest matter first, the enemy,
 * then leaves the picture to `#show`. The hit never waits for loading, so a fight that nobody
 * watches goes the same way without effects. The static methods serve callers that need seats or
 * buffs without a component.
 */
import { BuffData } from '#battle/buffs/buff-data';
import { BuffTarget } from '#battle/buffs/skill-buff-row';
import { placeUnder } from '#battle/effects/placing';
import type { CObject } from '#battle/units/c-object';
import { hitBySkill } from '#battle/units/casts/casts';
import { FSkillData } from '#battle/units/casts/f-skill-data';
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { instantiate, type Prefab } from '#engine/prefab';
import type { FighterRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';
import { SoulSkillGo } from './soul-skill-go';
import { SoulSpine } from './soul-spine';

const EFFECT = 'view/soul/fight_skill';

/**
 * A sprite ready to fight. Each has a skill object of its own, since that object holds the time
 * left until the next cast.
 */
interface Caster {
  soulId: number;
  skill: FSkillData;
  /** Its look, for fights that are watched. */
  modle: string;
}

/** The skill of a sprite; a level raises what it does. */
function skillOf(skillId: number, level: number): FSkillData | undefined {
  const row = sysData.sysSkill.findById(skillId);
  if (!row) return undefined;
  const [kind = 0, share = 0] = row.effect ?? [];
  // The level raises the share by a part of WHOLE: with `lvEffect` at a tenth of WHOLE, level 5
  // gives a factor of 1.5 and turns a share of 2000 into 3000.
  return new FSkillData(row, { effect: [kind, share * (1 + ((row.lvEffect ?? 0) * level) / WHOLE)] });
}

/** Lets the sprites of a hero cast their skills in turn. */
export class SoulSkill extends Component {
  static ownSeats() {
    return playerData.soulSpriteData.fightList ?? [];
  }

  static buffsOf({ soulSpirits = [] }: FighterRecord): BuffData[] {
    const { sysSoulSprite, sysSkill } = sysData;
    return soulSpirits.flatMap(({ id = 0, value = 0 }) => {
      const rows = sysSoulSprite
        .learntBuffs(id, value)
        .flatMap(buffId => sysSkill.findBuffById(buffId) ?? []);
      // Only buffs on the fighter himself are kept. Ids without a buff row have already dropped
      // out as empty lists.
      return rows.filter(({ target }) => target === BuffTarget.self).map(row => new BuffData(row));
    });
  }

  #unit: CObject | null = null;
  #casters: Caster[] = [];
  #effect: Prefab | null = null;
  #isOwn = true;

  async init(
    unit: CObject,
    seats: readonly { slot: number; soulId: number; level: number }[],
    isOwn: boolean,
  ): Promise<void> {
    this.#unit = unit;
    this.#isOwn = isOwn;
    // Sprites without a row or a skill are left out here, so the spacing below counts only those
    // that can cast.
    this.#casters = seats.flatMap(({ soulId, level }) => {
      const row = sysData.sysSoulSprite.getSoulSpriteCfg(soulId);
      const skill = row && skillOf(row.characteristicSkills, level);
      return row && skill ? { soulId, skill, modle: row.modle } : [];
    });
    // Three sprites get the factors 1/3, 2/3 and 1, so equal times of 9 start as 3, 6 and 9.
    for (const [i, { skill }] of this.#casters.entries()) {
      skill.cobject = unit;
      skill.setSkillDjs();
      // One after the other, not all at once.
      skill.time *= (i + 1) / this.#casters.length;
    }
    // The casters are set before this, so they can already cast while the prefab loads.
    if (!unit.ff?.isWatched || this.#casters.length === 0) return;
    const prefab = await resources.load('prefab', EFFECT);
    // A failed load costs only the picture: `#effect` stays null and `#show` returns early.
    if (prefab instanceof Error) CCError(prefab.message);
    else this.#effect = prefab;
  }

  override update(dt: number): void {
    const unit = this.#unit;
    const field = unit?.ff;
    // Times stand still too while the field is paused or the hero is dead, so no casts pile up.
    if (!unit?.isAlive || !field?.valid || field.pause || !field.needAtk) return;
    for (const caster of this.#casters) {
      caster.skill.update(dt * field.timeScale);
      // An enemy is looked for only when the skill is due. If there is none, the skill stays due
      // and tries again at the next update.
      const enemy = caster.skill.time <= 0 ? unit.findEnemy() : null;
      if (enemy) this.#cast(caster, unit, enemy);
    }
  }

  #cast({ soulId, skill, modle }: Caster, unit: CObject, enemy: CObject): void {
    skill.useSkill();
    // Place and health are read before the hit, which may change both. What was dealt is the
    // difference: from 500 to 380 makes 120, and a gain counts as 0.
    const place = enemy.node.worldPosition;
    const before = enemy.hp;
    hitBySkill(unit, skill, enemy, 0, 0);
    const dealt = Math.max(0, before - enemy.hp);
    void this.#show(soulId, modle, place, dealt);
  }

  async #show(
    soulId: number,
    modle: string,
    place: { x: number; y: number; z: number },
    dealt: number,
  ): Promise<void> {
    const field = this.#unit?.ff;
    const layer = field?.soulSkillNode;
    if (!this.#effect || !layer || !field?.isHot) return;
    const spine = await resources.load('spine', DRD.spine.spineAni + modle);
    // The fight may have ended during the load, so layer and field are checked again before
    // anything is added to them.
    if (spine instanceof Error || !layer.valid || !field.valid) return;
    const node = instantiate(this.#effect);
    const { x, y } = field.mapCamera.worldToNode(place, layer);
    placeUnder(layer, node);
    node.setPosition(x, y);
    const figure = node.getComponent(SoulSpine)!;
    figure.spine.spine = spine;
    figure.init({ soulId });
    figure.spine.setAnimation(0, 'attack');
    if (!this.#isOwn) figure.spine.node.setScale(-1, 1);
    const count = node.getComponent(SoulSkillGo)!;
    // The movement takes 0.15 + 0.1 + 0.7 + 0.25 = 1.2 seconds, so this normally removes the node
    // well before its own limit of 3.
    count.play(() => node.destroy());
    if (dealt > 0) count.setHitNum(dealt);
  }
}
