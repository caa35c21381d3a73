/*
 * Lets a copy of a unit's model act out one skill while the unit itself deals the hits.
 * `castPhantom` places the copy, gets the skill's effect set, ties the clip's frame marks to the
 * unit's methods and then starts the clip. `loadResource` loads an effect set and gives null when
 * that fails.
 */
import { resources } from '#engine/bundles';
import { clipsOf } from '#engine/motion/node-animation';
import { copyNode } from '#engine/prefab';
import { instanceOf } from '#state/prefab-manage';
import { sysData } from '#state/sys-data';
import { FrameEvent } from '../../effects/frame-event';
import { placeUnder } from '../../effects/placing';
import { effectPath } from '../../field/f-skill-cache';
import { FSkillRes } from '../../field/f-skill-res';
import { facing } from '../moves';
import type { MusketeerObject } from '../musketeer-object';
import { AnimationName } from '../unit-kinds';
import { FSkillData, type SkillRow } from './f-skill-data';

/** A copy of the hero steps out behind it, casts one skill and is gone. */
export async function castPhantom(unit: MusketeerObject, row: SkillRow): Promise<void> {
  const field = unit.node.parent;
  if (!field) return;
  // A new skill at level 1, so its cooldown and factors stay apart from those of the skills the
  // hero holds.
  const skill = new FSkillData(row, sysData.sysSkill?.findByIdSkilllV(row.Id, 1));
  skill.cobject = unit;
  const phantom = copyNode(unit.skeletalAnimation.node);
  phantom.setPosition(unit.node.x - facing(unit), 0, 0);
  placeUnder(field, phantom);
  const clips = clipsOf(phantom);
  clips?.play(AnimationName.Idle);
  // Without waiting, if it can be: a replay must not depend on how long things take.
  const shared = unit.ff?.skillCache.getSkillRes(skill);
  const resource = shared ?? (await unit.loadSkill(skill));
  const end = () => {
    // A shared set belongs to the cache and must outlive this cast; only one loaded here is
    // destroyed.
    if (!shared) resource?.node.destroy();
    phantom.destroy();
  };
  // Either node may have been destroyed during the wait.
  if (!resource || !clips || phantom.ending || unit.node.ending) {
    end();
    return;
  }
  clips.on('finished', end);
  const marks = phantom.getComponent(FrameEvent);
  if (marks) {
    marks.onSend = (_distance, seconds) => unit.onSend1(7, seconds, skill, resource);
    marks.throwGrenade = () => unit.throwGrenade1(1, skill, resource);
    marks.onPlayEventMy = () => unit.onPlayEventMy1(skill, resource);
  }
  if (unit.hasAnimation(row.skillAction)) clips.crossFade(row.skillAction);
  else {
    unit.__loadSkillActionNode(row, clips, came => {
      // Without a clip under way no end would be reported, so the copy is removed here.
      if (!came || !clips.crossFade(row.skillAction)) end();
    });
  }
}

export async function loadResource(skill: FSkillData): Promise<FSkillRes | null> {
  const { specialEffects, Id } = skill.__skill;
  const prefab = await resources.load('prefab', effectPath(specialEffects));
  if (prefab instanceof Error) return null;
  const node = instanceOf(prefab);
  const resource = node.getComponent(FSkillRes);
  if (resource) resource.skillId = Id;
  return resource;
}
