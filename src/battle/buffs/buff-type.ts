/**
 * Kinds of buffs, the `type` column of `skillbuffRef`. Up to 29 and from 101 to 199, but for 111, they are plain
 * numbers; any other is that of the class which serves it, `Buff63` for 63. Kinds that only the table and `BuffHooks`
 * know have no name here.
 */
export const BuffType = {
  // These change attributes.
  attr: 1,
  zf: 2,
  mmts: 3,
  sjzy: 4,
  mygj: 5,
  ysgs: 6,
  sjzy_s: 7,
  js_1: 73,
  buff224: 224,

  // Controls: frozen, stunned, rooted.
  ice: 11,
  xy: 12,
  jg: 13,

  shield: 15,
  drug: 16,
  add_hp: 17,
  move: 18,
  dreamscape_debuff: 19,
  pgewsh: 20,
  /** Silence and disarm. */
  cm_debuff: 6801,
  noweapon: 21,

  /** Bleeding. */
  lx: 59,
  zhsd: 37,
  jx: 63,
  jx_buff: 6301,
  my_buff: 6401,
  hf_buff: 7001,
  ys_debuff: 6201,
  myzm: 74,
  cxsf: 81,
  zh_shjs_buff: 8301,
  wwsf: 93,
  wwsf0: 9301,
  buff99: 99,

  buff700: 700,
  buff701: 701,
  buff702: 702,
  buff704: 704,
  buff705: 705,
  buff706: 706,
  buff708: 708,
  buff710: 710,
  buff712: 712,
  buff714: 714,
  buff715: 715,
  buff717: 717,
  buff719: 719,
  buff721: 721,
  buff722: 722,
  buff723: 723,
  buff724: 724,
  buff725: 725,
  buff728: 728,
  buff729: 729,
  glfjkz: 222,

  // These only last and carry values; the code that acts on them looks them up.
  bosswd: 101,
  bq: 102,
  bq_buff: 103,
  gszq: 104,
  ct: 105,
  cwlj: 106,
  cwsx: 107,
  db: 108,
  dxkz: 109,
  ewzh: 110,
  jdsh: 112,
  jh: 113,
  jl: 114,
  jxbj: 115,
  jxhf: 116,
  mk: 117,
  mlzj: 118,
  mtfd: 119,
  mtfd_buff: 120,
  pgzs_buff: 121,
  pvpcdjm_debuff: 122,
  tfxx: 123,
  xyjs: 124,
  yb: 125,
  ycjc: 126,
  zh_attr: 127,
  zh_hf: 128,
  zh_shjs: 129,
  zhsc: 130,
  zhzq: 131,
  zb: 87,
  buff502: 502,
} as const;
export type BuffType = (typeof BuffType)[keyof typeof BuffType];

/** Only these enter the attributes of their bearer. */
export const attributeTypes: readonly number[] = [
  BuffType.attr,
  BuffType.zf,
  BuffType.js_1,
  BuffType.mmts,
  BuffType.sjzy,
  BuffType.mygj,
  BuffType.ysgs,
  BuffType.sjzy_s,
  BuffType.buff224,
  // Some that have no name, as changing attributes is all that they do, or a part of it.
  ...[33, 34, 36, 47, 60, 94, 111, 208, 220, 304, 305, 501, 603],
];

/** These can be resisted, turned back and lengthened. */
export const controlTypes: readonly number[] = [BuffType.ice, BuffType.xy, BuffType.jg];
