/*
 * Converts the basic values that all modules share: flags, vectors, colours, curves and gradients.
 * Apart from the flag test, the functions write into a target passed by the caller instead of
 * returning a new value, so a part missing from the source can leave the target's own value in
 * place. A range first takes over its mode, and the mode then selects which fields are read and
 * passed on to the curve or gradient functions.
 */
import {
  type Color,
  type Curve,
  type CurveRange,
  Extrapolation,
  type Gradient,
  GradientMode,
  type GradientRange,
  Interpolation,
  RangeMode,
} from '#engine/motion/particle-values';
import type {
  Num,
  SourceColor,
  SourceColorRange,
  SourceCurve,
  SourceGradient,
  SourceRange,
  Vector,
} from './source';

/** Sizes along a curve are larger there by this factor. */
const CURVE_SCALE = 5.73;
/** Times of gradients are whole numbers up to it. */
const LAST = 65_535;

/** What curves do before their first key and after their last one, by the codes of the files. */
const extrapolations: Readonly<Record<string, number>> = {
  0: Extrapolation.pingPong,
  1: Extrapolation.loop,
  2: Extrapolation.clamp,
};

/**
 * The conversion to a number is essential, since flags arrive as texts and '0' would count as true
 * by itself.
 */
export const isOn = (flag: Num | undefined): boolean => Number(flag ?? 0) !== 0;

export function setVector(target: { x: number; y: number; z: number }, { x, y, z }: Vector): void {
  Object.assign(target, { x: Number(x), y: Number(y), z: Number(z) });
}

/**
 * Brings parts from 0 to 1 to whole numbers up to 255: 0.5 becomes 127.5 and is rounded to 128.
 */
export function setColor(color: Color, { r, g, b, a }: SourceColor): void {
  const [red = 0, green = 0, blue = 0, alpha = 0] = [r, g, b, a].map(part => Math.round(Number(part) * 255));
  Object.assign(color, { r: red, g: green, b: blue, a: alpha });
}

/**
 * Without a source the range stays exactly as it was, mode included; callers rely on this for
 * optional settings.
 */
export function applyCurveRange(range: CurveRange, source: SourceRange | undefined): void {
  if (!source) return;
  const { scalar, minScalar = 0, maxCurve, minCurve } = source;
  range.mode = Number(source.minMaxState);
  if (range.mode === RangeMode.constant) range.constant = Number(scalar);
  else if (range.mode === RangeMode.curve) {
    // The factor is rounded down to a whole number: a scalar of 2 gives 11.46 and so 11.
    range.multiplier = Math.floor(CURVE_SCALE * Number(scalar));
    applyRealCurve(range.spline, maxCurve);
  } else if (range.mode === RangeMode.twoCurves) {
    applyRealCurve(range.splineMin, minCurve);
    applyRealCurve(range.splineMax, maxCurve);
  } else if (range.mode === RangeMode.twoConstants) {
    // A missing lower bound counts as 0, so a scalar of 3 alone gives a range from 0 to 3.
    range.constantMin = Number(minScalar);
    range.constantMax = Number(scalar);
  }
}

/**
 * A missing curve is treated as an empty one: no keys, clamped at both ends.
 */
export function applyRealCurve(curve: Curve, source: SourceCurve = {}): void {
  curve.preExtrapolation = extrapolations[source.m_PreInfinity ?? ''] ?? Extrapolation.clamp;
  curve.postExtrapolation = extrapolations[source.m_PostInfinity ?? ''] ?? Extrapolation.clamp;
  // Replaces the whole list, so keys from before do not survive.
  curve.keys = (source.m_Curve ?? []).map(key => ({
    time: Number(key.time),
    value: Number(key.value),
    leftTangent: Number(key.inSlope),
    rightTangent: Number(key.outSlope),
    leftTangentWeight: Number(key.inWeight),
    rightTangentWeight: Number(key.outWeight),
    interpolationMode: Number(key.tangentMode) === 0 ? Interpolation.cubic : Interpolation.linear,
  }));
}

/**
 * A colour or gradient that is missing for the chosen mode leaves that part of the range
 * unchanged.
 */
export function applyGradientRange(range: GradientRange, source: SourceColorRange): void {
  const { minColor, maxColor, minGradient, maxGradient } = source;
  range.mode = Number(source.minMaxState);
  if (range.mode === GradientMode.color && maxColor) setColor(range.color, maxColor);
  else if (range.mode === GradientMode.gradient && maxGradient) applyGradient(range.gradient, maxGradient);
  else if (range.mode === GradientMode.twoColors) {
    if (minColor) setColor(range.colorMin, minColor);
    if (maxColor) setColor(range.colorMax, maxColor);
  } else if (range.mode === GradientMode.twoGradients) {
    if (minGradient) applyGradient(range.gradientMin, minGradient);
    if (maxGradient) applyGradient(range.gradientMax, maxGradient);
  }
}

/** The keys of colour and of opacity share their colours, not their times. */
export function applyGradient(gradient: Gradient, source: SourceGradient): void {
  // Counts are texts too: '2' gives the indices 0 and 1. Key slots beyond the count are ignored.
  const keys = (count: Num) => Array.from({ length: Number(count) }, (_, i) => i);
  const colorAt = (i: number) => source[`key${i}`] as SourceColor;
  gradient.mode = Number(source.m_Mode ?? 0);
  gradient.colorKeys = keys(source.m_NumColorKeys).map(i => {
    const color = { r: 0, g: 0, b: 0, a: 0 };
    setColor(color, colorAt(i));
    // Brings the time into the range from 0 to 1, where 65535 is the end.
    return { time: Number(source[`ctime${i}`]) / LAST, color };
  });
  // Opacity comes from the same numbered colours but pairs them with the atime fields. It is not
  // rounded, so an opacity of 0.5 stays 127.5.
  gradient.alphaKeys = keys(source.m_NumAlphaKeys).map(i => ({
    alpha: 255 * Number(colorAt(i).a),
    time: Number(source[`atime${i}`]) / LAST,
  }));
}
