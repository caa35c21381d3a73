/** Values of a particle system that change over the life of a particle, or differ from one to another. */

export const Extrapolation = { linear: 0, clamp: 1, loop: 2, pingPong: 3 } as const;
export const Interpolation = { linear: 0, constant: 1, cubic: 2 } as const;

export interface CurveKey {
  time: number;
  value: number;
  leftTangent: number;
  rightTangent: number;
  leftTangentWeight: number;
  rightTangentWeight: number;
  interpolationMode: number;
}

/** Over the time from 0 to 1. */
export interface Curve {
  preExtrapolation: number;
  postExtrapolation: number;
  keys: CurveKey[];
}

export const RangeMode = { constant: 0, curve: 1, twoCurves: 2, twoConstants: 3 } as const;

/** A number, by its mode: always the same, along a curve, or anything between two of them. */
export interface CurveRange {
  mode: number;
  constant: number;
  constantMin: number;
  constantMax: number;
  /** Of the curve. */
  multiplier: number;
  spline: Curve;
  splineMin: Curve;
  splineMax: Curve;
}

/** Each part from 0 to 255. */
export interface Color {
  r: number;
  g: number;
  b: number;
  a: number;
}

export interface Gradient {
  mode: number;
  colorKeys: { time: number; color: Color }[];
  alphaKeys: { time: number; alpha: number }[];
}

export const GradientMode = { color: 0, gradient: 1, twoColors: 2, twoGradients: 3 } as const;

/** The same for colours. */
export interface GradientRange {
  mode: number;
  color: Color;
  colorMin: Color;
  colorMax: Color;
  gradient: Gradient;
  gradientMin: Gradient;
  gradientMax: Gradient;
}

const curve = (): Curve => ({
  preExtrapolation: Extrapolation.clamp,
  postExtrapolation: Extrapolation.clamp,
  keys: [],
});

export const constant = (value: number): CurveRange => ({
  mode: RangeMode.constant,
  constant: value,
  constantMin: value,
  constantMax: value,
  multiplier: 1,
  spline: curve(),
  splineMin: curve(),
  splineMax: curve(),
});

const white = (): Color => ({ r: 255, g: 255, b: 255, a: 255 });
const gradient = (): Gradient => ({ mode: 0, colorKeys: [], alphaKeys: [] });

export const plainColor = (): GradientRange => ({
  mode: GradientMode.color,
  color: white(),
  colorMin: white(),
  colorMax: white(),
  gradient: gradient(),
  gradientMin: gradient(),
  gradientMax: gradient(),
});

/** The least and the greatest value at birth, or with `atEnd` at the end of a life. */
export function spreadOf(range: CurveRange, atEnd = false): readonly [from: number, to: number] {
  const on = ({ keys }: Curve) => (atEnd ? keys.at(-1) : keys[0])?.value ?? 0;
  switch (range.mode) {
    case RangeMode.curve:
      return [range.multiplier * on(range.spline), range.multiplier * on(range.spline)];
    case RangeMode.twoCurves:
      return [on(range.splineMin), on(range.splineMax)];
    case RangeMode.twoConstants:
      return [range.constantMin, range.constantMax];
    default:
      return [range.constant, range.constant];
  }
}
