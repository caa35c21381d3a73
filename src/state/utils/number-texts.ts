import { AttrNames } from '../public-def/attributes';

/** Ratios and chances are whole numbers; this many are 100 %. */
export const WHOLE = 100_000;

const UNITS = [
  { upTo: 1e9, divisor: 1e4, unit: '万' },
  { upTo: 1e13, divisor: 1e8, unit: '亿' },
  { upTo: 1e17, divisor: 1e12, unit: '万亿' },
  { upTo: Number.POSITIVE_INFINITY, divisor: 1e16, unit: '亿亿' },
];

function scaled(
  value: number,
  decimals: number,
  text: (value: number, decimals: number) => string,
): string | undefined {
  if (value === 0) return '0';
  if (!(value >= 100_000)) return undefined;
  const { divisor, unit } = UNITS.find(({ upTo }) => value <= upTo)!;
  return text(value / divisor, decimals) + unit;
}

/** A large number with its Chinese unit. */
export function changeNumToK(value: number, decimals: number): string {
  return scaled(value, decimals, toFixed) ?? String(Math.round(value));
}

/** A fight score, which messages hold as text. */
export const scoreText = (fightScore: string | number | undefined): string =>
  changeNumToK(Math.trunc(Number(fightScore) || 0), 1);

/** The same scale, rounded, and with decimals below it as well. */
export function changeNumToKByPopView(value: number, decimals: number): string {
  return scaled(value, decimals, rounded) ?? rounded(value, decimals);
}

/** What stands behind a price in money. */
export const getRechargeUnit = (): string => '元';

/** Cuts instead of rounding: an amount must never look like more than there is. */
export function toFixed(value: number, decimals: number): string {
  const scale = 10 ** decimals;
  return (Math.trunc(tidy(value * scale)) / scale).toFixed(decimals);
}

function rounded(value: number, decimals: number): string {
  const scale = 10 ** decimals;
  return (Math.round(tidy(value * scale)) / scale).toFixed(decimals);
}

/** Binary fractions make 114.99999999999999 of 1.15 × 100. */
function tidy(value: number): number {
  return Number(value.toPrecision(15));
}

/** A fraction as a percentage. With `trim`, decimals that are all 0 go. */
export function setNumScaleByAttr(fraction: number, decimals = 2, trim = false): string {
  const text = changeNumToKByPopView(fraction * 100, decimals);
  if (!trim || /[万亿]/.test(text)) return `${text}%`;
  const [whole, decimal] = text.split('.');
  return Number(decimal) > 0 ? `${text}%` : `${whole}%`;
}

export function setNumScale(fraction: number, decimals: number): string {
  return `${rounded(fraction * 100, decimals)}%`;
}

export function setBoxlvNumScale(fraction: number, decimals = 2): string {
  return setNumScale(fraction, decimals);
}

/** Each weight's share of their sum, as a fraction of that many decimals. */
export function setWeight(weights: readonly number[], decimals: number): number[] {
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  return weights.map(weight => (total > 0 ? Number(rounded(weight / total, decimals)) : 0));
}

const AMOUNTS: ReadonlySet<number> = new Set([
  AttrNames.atk,
  AttrNames.hp,
  AttrNames.def,
  AttrNames.pet_spd,
  AttrNames.counter_cd,
  AttrNames.combo_cd,
  AttrNames.cure_am,
  AttrNames.swing_cd,
  AttrNames.stun_cd,
  AttrNames.swing_time,
  AttrNames.stun_time,
  AttrNames.fin_hp,
  AttrNames.fin_atk,
  AttrNames.fin_def,
]);

/** An attribute's value as players read it: an amount or a percentage, by its id. */
export function revealNum(id: number, value: number, trim = false): string {
  return AMOUNTS.has(id) ? changeNumToK(value, 1) : setNumScaleByAttr(value / WHOLE, 2, trim);
}

const DIGITS = ['', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十'];
const PLACES = ['', '十', '百', '千', '万'];

/** Levels and layers up to 99,999 in Chinese numerals, which here leave zeros out. */
export function generateChineseNumber(value: number): string {
  if (value <= 10) return DIGITS[value] ?? '';
  const digits = Array.from(String(value), Number);
  if (digits.length > PLACES.length) return String(value);
  return digits
    .map((digit, i) => {
      const place = PLACES[digits.length - i - 1]!;
      if (digit === 0) return '';
      return digits.length === 2 && i === 0 && digit === 1 ? place : DIGITS[digit]! + place;
    })
    .join('');
}

const ONE_DECIMAL_EFFECT = 50019;

/**
 * Fills `#{1}`, `#{2}` … of a description. The first parameter is the effect id; a kind tells how to write a value:
 * 0 as a percentage, 1 as it is, 2 as a ratio.
 */
export function replaceParams(
  template: string,
  parameters: readonly number[],
  kinds: readonly number[] = [],
): string {
  const [effectId, ...values] = parameters;
  return values.reduce((text, value, i) => {
    const last = i === values.length - 1;
    const shown =
      effectId === ONE_DECIMAL_EFFECT && last
        ? rounded(value / WHOLE, 1)
        : parameterText(value, kinds[i] ?? 0);
    return shown === undefined ? text : text.replace(`#{${i + 1}}`, shown);
  }, template);
}

function parameterText(value: number, kind: number): string | undefined {
  if (Math.abs(value) < 100 || kind === 1) return String(value);
  if (kind === 0) return `${value % 1000 === 0 ? value / 1000 : rounded(value / 1000, 2)}%`;
  if (kind === 2) return rounded(value / WHOLE, 2);
  return undefined;
}
