/*
 * Copies the settings of single modules from source documents into the matching modules of a
 * particle system. The texts of the source become numbers here, while ranges, gradients, vectors
 * and flags go through the shared helpers, which write into objects that the system already holds.
 * Each function expects a source that is present and switched on, because the converter checks
 * both before it calls. Where a setting has no counterpart, a warning is logged and the remaining
 * settings are still copied.
 */
import { EmitLocation, type ParticleSystem, ShapeType } from '#engine/motion/particle-system';
import { CCWarn } from '#startup/cc-log';
import type {
  ColorSource,
  ForceSource,
  LimitSource,
  NoiseSource,
  Num,
  RotationSource,
  ShapeSource,
  SizeSource,
  TextureSource,
  TrailSource,
  VelocitySource,
} from './source';
import { applyCurveRange, applyGradientRange, isOn, setVector } from './values';

// Each fills one module of a particle system.

const { base, edge, shell, volume } = EmitLocation;

/** Shape and, where it says so, from where of it particles come, by the codes of the files. */
const shapes: Readonly<Record<string, readonly [shape: number, from?: number]>> = {
  0: [ShapeType.sphere],
  2: [ShapeType.hemisphere],
  4: [ShapeType.cone, base],
  5: [ShapeType.box, volume],
  8: [ShapeType.cone, volume],
  10: [ShapeType.circle],
  15: [ShapeType.box, shell],
  16: [ShapeType.box, edge],
};

/**
 * The two sides number their spaces the opposite way round: a flag of '1' gives 0, while '0' or a
 * missing flag gives 1.
 */
const spaceOf = (inWorldSpace: Num | undefined): number => (isOn(inWorldSpace) ? 0 : 1);

/**
 * The type decides which of the later fields are read, so the early returns below are part of the
 * mapping and not mere shortcuts.
 */
export function applyShapeModule({ shapeModule: shape }: ParticleSystem, source: ShapeSource): void {
  // A code that is not in the table yields an empty list, so both defaults apply and the system
  // keeps its shape. Code 5 gives a box filled through its volume; code 0 gives a sphere and
  // leaves emitFrom as it was.
  const [shapeType = shape.shapeType, emitFrom = shape.emitFrom] = shapes[source.type] ?? [];
  shape.shapeType = shapeType;
  shape.emitFrom = emitFrom;
  setVector(shape.position, source.m_Position);
  setVector(shape.rotation, source.m_Rotation);
  setVector(shape.scale, source.m_Scale);
  shape.alignToDirection = isOn(source.alignToDirection);
  shape.randomDirectionAmount = Number(source.randomDirectionAmount);
  shape.sphericalDirectionAmount = Number(source.sphericalDirectionAmount);
  shape.randomPositionAmount = Number(source.randomPositionAmount);
  // A box takes its thickness per axis and has no use for radius, arc or angle, so nothing after
  // this block may be needed by boxes.
  if (shapeType === ShapeType.box) {
    setVector(shape.boxThickness, source.boxThickness);
    return;
  }
  shape.radius = Number(source.radius.value);
  applyShapeArc(shape, source);
  // Circles keep the radiusThickness they had; spheres, hemispheres and cones take it from the
  // source.
  if (shapeType !== ShapeType.circle) shape.radiusThickness = Number(source.radiusThickness);
  if (shapeType !== ShapeType.cone) return;
  shape.angle = Number(source.angle);
  shape.length = Number(source.length);
}

/**
 * A missing mode or spread counts as 0, but a missing speed leaves arcSpeed untouched, since
 * applyCurveRange returns at once without a source.
 */
export function applyShapeArc(shape: ParticleSystem['shapeModule'], { arc }: ShapeSource): void {
  shape.arc = Number(arc.value);
  shape.arcMode = Number(arc.mode ?? 0);
  shape.arcSpread = Number(arc.spread ?? 0);
  applyCurveRange(shape.arcSpeed, arc.speed);
}

/**
 * The speed modifier may be absent from the source, in which case the system keeps its own.
 */
export function applyVelocityOvertimeModule(system: ParticleSystem, source: VelocitySource): void {
  const { velocityOvertimeModule: velocity } = system;
  for (const axis of ['x', 'y', 'z'] as const) applyCurveRange(velocity[axis], source[axis]);
  applyCurveRange(velocity.speedModifier, source.speedModifier);
  velocity.space = spaceOf(source.inWorldSpace);
}

export function applyForceOvertimeModule(system: ParticleSystem, source: ForceSource): void {
  const { forceOvertimeModule: force } = system;
  for (const axis of ['x', 'y', 'z'] as const) applyCurveRange(force[axis], source[axis]);
  force.space = spaceOf(source.inWorldSpace);
}

/**
 * With separate axes the source has no x of its own: its curve stands for x as well as for the
 * overall size. Without them x, y and z stay as they were.
 */
export function applySizeOvertimeModule(
  { sizeOvertimeModule: size }: ParticleSystem,
  source: SizeSource,
): void {
  size.separateAxes = isOn(source.separateAxes);
  applyCurveRange(size.size, source.curve);
  if (!size.separateAxes) return;
  applyCurveRange(size.x, source.curve);
  applyCurveRange(size.y, source.y);
  applyCurveRange(size.z, source.z);
}

/**
 * The curve of the source is the turn around z and is copied in either case; x and y count only
 * with separate axes.
 */
export function applyRotationOvertimeModule(system: ParticleSystem, source: RotationSource): void {
  const { rotationOvertimeModule: rotation } = system;
  rotation.separateAxes = isOn(source.separateAxes);
  applyCurveRange(rotation.z, source.curve);
  if (!rotation.separateAxes) return;
  applyCurveRange(rotation.x, source.x);
  applyCurveRange(rotation.y, source.y);
}

export function applyColorOverLifetimeModule(system: ParticleSystem, { gradient }: ColorSource): void {
  applyGradientRange(system.colorOverLifetimeModule.color, gradient);
}

/**
 * The overall limit is copied even when the axes have limits of their own, so switching
 * separateAxes off later still finds a value.
 */
export function applyLimitVelocityOvertimeModule(system: ParticleSystem, source: LimitSource): void {
  const { limitVelocityOvertimeModule: limit } = system;
  limit.separateAxes = isOn(source.separateAxis);
  applyCurveRange(limit.limit, source.magnitude);
  if (limit.separateAxes) {
    applyCurveRange(limit.limitX, source.x);
    applyCurveRange(limit.limitY, source.y);
    applyCurveRange(limit.limitZ, source.z);
  }
  limit.dampen = Number(source.dampen);
  limit.space = spaceOf(source.inWorldSpace);
}

/**
 * Scale and multiplier relate one octave to the next, so with a single octave they are left alone.
 */
export function applyNoiseModule({ noiseModule: noise }: ParticleSystem, source: NoiseSource): void {
  noise.octaves = Number(source.octaves);
  if (noise.octaves > 1) {
    noise.octaveScale = Number(source.octaveScale);
    noise.octaveMultiplier = Number(source.octaveMultiplier);
  }
  noise.noiseFrequency = Number(source.frequency);
  const strengths = [source.strength, source.strengthY, source.strengthZ] as const;
  // Only the scalar of each strength is used below. A strength given as a curve or as a range
  // therefore warns, once per axis, and still contributes its scalar.
  for (const { minMaxState } of strengths)
    if (isOn(minMaxState)) CCWarn('the strength of noise is a fixed value here');
  const [x, y, z] = strengths.map(({ scalar }) => Number(scalar));
  Object.assign(noise, { strengthX: x, strengthY: y, strengthZ: z });
}

/**
 * Any other mode warns, yet the tiles and frames are copied as if there were a grid.
 */
const GRID = 0;
const RowMode = { given: 0, random: 1, byMesh: 2 } as const;

/**
 * The row is settled by rowMode: 0 takes rowIndex, or row 0 if none is given, 1 switches randomRow
 * on, and 2 only warns. In the last two cases rowIndex keeps its value.
 */
export function applyTextureAnimationModule(system: ParticleSystem, source: TextureSource): void {
  const { textureAnimationModule: texture } = system;
  const rowMode = Number(source.rowMode);
  if (Number(source.mode) !== GRID) CCWarn('pictures of particles can only change on a grid');
  texture.numTilesX = Number(source.tilesX);
  texture.numTilesY = Number(source.tilesY);
  texture.animation = Number(source.animationType);
  applyCurveRange(texture.frameOverTime, source.frameOverTime);
  applyCurveRange(texture.startFrame, source.startFrame);
  texture.cycleCount = Number(source.cycles);
  texture.randomRow = rowMode === RowMode.random;
  if (rowMode === RowMode.given) texture.rowIndex = Number(source.rowIndex ?? 0);
  if (rowMode === RowMode.byMesh) CCWarn('no row of pictures can be chosen by the mesh');
}

/** Each particle has a trail of its own. */
const OF_PARTICLES = 0;

/**
 * The trail receives its system through onInit before any of its settings are written; keep that
 * call first.
 */
export function applyTrailModule(system: ParticleSystem, source: TrailSource): void {
  const { trailModule: trail } = system;
  trail.onInit(system);
  if (Number(source.mode) !== OF_PARTICLES) CCWarn('only particles can have trails');
  applyCurveRange(trail.lifeTime, source.lifetime);
  applyCurveRange(trail.widthRatio, source.widthOverTrail);
  trail.minParticleDistance = Number(source.minVertexDistance);
  applyGradientRange(trail.colorOverTrail, source.colorOverTrail);
  applyGradientRange(trail.colorOvertime, source.colorOverLifetime);
  const inWorldSpace = Number(source.inWorldSpace);
  // The same reversal as in spaceOf, but strict: 1 becomes 0, 0 becomes 1, and any other value
  // leaves the space unchanged.
  if (inWorldSpace === 0 || inWorldSpace === 1) trail.space = 1 - inWorldSpace;
  trail.widthFromParticle = isOn(source.sizeAffectsWidth);
  trail.colorFromParticle = isOn(source.inheritParticleColor);
}
