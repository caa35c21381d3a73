/*
 * Tells which kind of shot a skill fires, with the plain bullet for each skill that the table
 * leaves out.
 */
import { TFSkillType } from '../rows';

/** Shots, each with a pool of its own. */
export const TFBulletType = { Bullet: 0, CannonBall: 1, Saw: 2, Laser: 3, Bomb: 4 } as const;
/**
 * The values are also indexes into the pools and prefabs of TFBulletMgr, so they must run from 0
 * without gaps.
 */
export type TFBulletType = (typeof TFBulletType)[keyof typeof TFBulletType];

const { Bullet, CannonBall, Saw, Laser, Bomb } = TFBulletType;

const bullets: { [Skill in TFSkillType]?: TFBulletType } = {
  [TFSkillType.Skill5]: Laser,
  [TFSkillType.Skill9]: Bomb,
  [TFSkillType.Skill10]: CannonBall,
  [TFSkillType.Skill11]: Saw,
  [TFSkillType.Skill12]: Laser,
};

export const getBulletTypeBySkill = (skill: TFSkillType): TFBulletType => bullets[skill] ?? Bullet;
