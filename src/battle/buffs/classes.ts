/*
 * Builds the one table that tells which class serves a buff kind. Two lists of kinds get a general
 * class each, then the tables of special classes are spread over them, so a special class wins
 * wherever a kind occurs twice.
 */
import { Buff } from './buff';
import type { BuffOf } from './buff-hooks';
import { BuffType } from './buff-type';
import { numberedBuffs } from './numbered/index';
import { StateBuff } from './state-buff';
import { stateBuffs } from './states/index';

/**
 * The question mark makes a kind without a class come out as undefined, which callers must handle.
 */
type Classes = { readonly [Type in number]?: new () => BuffOf<Type> };

const {
  attr,
  zf,
  mmts,
  sjzy,
  mygj,
  ysgs,
  sjzy_s,
  noweapon,
  bosswd,
  bq,
  bq_buff,
  buff502,
  ct,
  cwlj,
  cwsx,
  db,
  dxkz,
  ewzh,
  gszq,
  jdsh,
  jh,
  jl,
  jxbj,
  jxhf,
  mk,
  mlzj,
  mtfd,
  mtfd_buff,
  pgzs_buff,
  pvpcdjm_debuff,
  tfxx,
  xyjs,
  yb,
  ycjc,
  zh_attr,
  zh_hf,
  zh_shjs,
  zhsc,
  zhzq,
  zb,
} = BuffType;

const plain = [attr, zf, mmts, sjzy, mygj, ysgs, sjzy_s];

const states = [
  ...[noweapon, bosswd, bq, bq_buff, buff502, ct, cwlj, cwsx, db, dxkz, ewzh, gszq, jdsh, jh, jl, jxbj],
  ...[jxhf, mk, mlzj, mtfd, mtfd_buff, pgzs_buff, pvpcdjm_debuff, tfxx, xyjs, yb, ycjc, zh_attr, zh_hf],
  ...[zh_shjs, zhsc, zhzq, zb],
];

/**
 * For example, all([3, 4], Buff) gives { 3: Buff, 4: Buff }.
 */
const all = <T>(types: readonly number[], type: T): Record<number, T> =>
  Object.fromEntries(types.map(each => [each, type]));

/** Which class serves which kind. */
export const buffClasses: Classes = {
  ...all(plain, Buff),
  ...all(states, StateBuff),
  ...stateBuffs,
  ...numberedBuffs,
};
