/*
 * Keeps the full description of a particle effect and turns it into the smaller set of values that
 * `ParticleView` draws. `onLoad` lays the saved JSON over the defaults, then `start` reads
 * `settings` once and adds a `ParticleView` with them to the same node. Fields must therefore have
 * their values before `start`; this class passes no later change on. `settings` is worked out anew
 * at each reading and changes no field.
 */
import { SpriteFrame } from '../asset';
import { Component } from '../component';
import { optional } from '../refs';
import {
  type Color,
  constant,
  GradientMode,
  type GradientRange,
  plainColor,
  spreadOf,
} from './particle-values';
import { type ParticleSettings, ParticleView } from './particles';

/**
 * `shapeType` is compared with these numbers, and saved text can hold them, so renumbering would
 * change the shape of effects already saved.
 */
export const ShapeType = { box: 0, circle: 1, cone: 2, sphere: 3, hemisphere: 4 } as const;
export const EmitLocation = { base: 0, edge: 1, shell: 2, volume: 3 } as const;
export const AlignSpace = { world: 0, local: 1, view: 2 } as const;

/**
 * Radians in one degree. Dividing by it turns the stored angles into degrees: half of PI becomes
 * 90.
 */
const RADIANS = Math.PI / 180;
/** Gravity in units of length for each second squared. */
const FALL = 9.8;

/**
 * A new object at each call, as with `axes`, so that no two systems or modules share one and
 * change each other's values.
 */
const triple = (value = 0) => ({ x: value, y: value, z: value });
const axes = () => ({ x: constant(0), y: constant(0), z: constant(0) });

/**
 * Channels run from 0 to 255 and may be fractions; 255, 127.6, 0 gives `#ff8000`. The padding
 * keeps small values at two digits. Alpha is left out.
 */
const hex = ({ r, g, b }: Color): string =>
  `#${[r, g, b].map(part => Math.round(part).toString(16).padStart(2, '0')).join('')}`;

/**
 * Two colors stay two. A gradient is cut down to the color of its first key, or to `color` when it
 * has no keys, and any other mode gives `color` as well.
 */
function colorsOf({ mode, color, colorMin, colorMax, gradient }: GradientRange): string[] {
  if (mode === GradientMode.twoColors) return [hex(colorMin), hex(colorMax)];
  return [hex(mode === GradientMode.gradient ? (gradient.colorKeys[0]?.color ?? color) : color)];
}

/**
 * An effect of particles with all that tools for effects know of it. `ParticleView` draws it as far as it can; speeds
 * that change on the way, forces, noise and trails are kept, and do not show.
 */
export class ParticleSystem extends Component {
  frame = optional(SpriteFrame);
  /** The values that differ from the usual ones, as JSON text. */
  saved = '';
  /** Design units for one unit of length. */
  unit = 100;

  duration = 5;
  capacity = 100;
  loop = true;
  playOnAwake = true;
  /**
   * Handed to the view beside `settings`, not as part of them.
   */
  simulationSpeed = 1;
  startDelay = constant(0);
  startLifetime = constant(5);
  startColor = plainColor();
  scaleSpace = 1;
  startSize3D = false;
  /**
   * Only this size reaches `settings`; the Y and Z sizes are kept without effect on the picture,
   * whatever `startSize3D` says.
   */
  startSizeX = constant(1);
  startSizeY = constant(1);
  startSizeZ = constant(1);
  startSpeed = constant(5);
  startRotation3D = false;
  /** In radians. */
  startRotationX = constant(0);
  startRotationY = constant(0);
  /**
   * The one turn that is drawn, since the picture is flat.
   */
  startRotationZ = constant(0);
  gravityModifier = constant(0);
  rateOverTime = constant(10);
  rateOverDistance = constant(0);
  /** Without a number of repeats they go on for ever. */
  bursts: {
    time: number;
    count: ReturnType<typeof constant>;
    repeatCount: number;
    repeatInterval: number;
  }[] = [];

  /**
   * Of these, `settings` uses the switch, the type, `scale`, `radius`, `angle` and `arc`. The
   * casts to `number` let a field take other values than its first one.
   */
  shapeModule = {
    enable: false,
    shapeType: ShapeType.cone as number,
    emitFrom: EmitLocation.volume as number,
    position: triple(),
    rotation: triple(),
    scale: triple(1),
    alignToDirection: false,
    randomDirectionAmount: 0,
    sphericalDirectionAmount: 0,
    randomPositionAmount: 0,
    boxThickness: triple(),
    radius: 1,
    radiusThickness: 1,
    angle: 25,
    length: 5,
    arc: 360,
    arcMode: 0,
    arcSpread: 0,
    arcSpeed: constant(1),
  };
  velocityOvertimeModule = { enable: false, ...axes(), speedModifier: constant(1), space: 1 };
  forceOvertimeModule = { enable: false, ...axes(), space: 1 };
  /**
   * Only `size` is drawn, even with `separateAxes` on.
   */
  sizeOvertimeModule = { enable: false, separateAxes: false, size: constant(1), ...axes() };
  rotationOvertimeModule = { enable: false, separateAxes: false, ...axes() };
  colorOverLifetimeModule = { enable: false, color: plainColor() };
  /**
   * Nothing from here down to `renderer` goes into `settings`; it is there for code and saved text
   * that set it.
   */
  textureAnimationModule = {
    enable: false,
    numTilesX: 1,
    numTilesY: 1,
    animation: 0,
    frameOverTime: constant(1),
    startFrame: constant(0),
    cycleCount: 1,
    randomRow: false,
    rowIndex: 0,
  };
  limitVelocityOvertimeModule = {
    enable: false,
    separateAxes: false,
    limit: constant(0),
    limitX: constant(0),
    limitY: constant(0),
    limitZ: constant(0),
    dampen: 0,
    space: 1,
  };
  trailModule = {
    enable: false,
    /** Whose way the trails follow. */
    system: null as ParticleSystem | null,
    // Relies on being called as a method of the module, since `this` is the module here and not
    // the particle system.
    onInit(system: ParticleSystem): void {
      this.system = system;
    },
    lifeTime: constant(1),
    widthRatio: constant(1),
    minParticleDistance: 0.1,
    colorOverTrail: plainColor(),
    colorOvertime: plainColor(),
    space: 0,
    widthFromParticle: true,
    colorFromParticle: false,
  };
  noiseModule = {
    enable: false,
    octaves: 1,
    octaveScale: 2,
    octaveMultiplier: 0.5,
    noiseFrequency: 0.5,
    strengthX: 1,
    strengthY: 1,
    strengthZ: 1,
  };
  renderer = {
    renderMode: 0,
    alignSpace: AlignSpace.view as number,
    sortingFudge: 0,
    velocityScale: 1,
    lengthScale: 1,
  };

  override onLoad(): void {
    // Saved values win over those set before the node entered the scene. The assignment is
    // shallow: a module in the text replaces the whole default object, so it has to bring each
    // field that `settings` reads from it.
    if (this.saved) Object.assign(this, JSON.parse(this.saved));
  }

  /** By now the code that made the component has also filled it. */
  override start(): void {
    // Runs after `onLoad`, so the saved values are already in these fields.
    const { settings, simulationSpeed, playOnAwake, frame } = this;
    this.node.addComponent(ParticleView, { settings, simulationSpeed, playOnAwake, frame });
  }

  /** As much of it as can be drawn. */
  get settings(): ParticleSettings {
    const { unit, shapeModule: shape, sizeOvertimeModule: size, rotationOvertimeModule: rotation } = this;
    // Keeps both ends of a range: 2 to 4 with a factor of 100 gives 200 to 400.
    const scaled = (range: ReturnType<typeof constant>, factor: number): [number, number] => {
      const [from, to] = spreadOf(range);
      return [from * factor, to * factor];
    };
    // For values that the view takes as a single number: a range of 2 to 4 becomes 3, and its
    // spread is lost.
    const middle = (range: ReturnType<typeof constant>) => (spreadOf(range)[0] + spreadOf(range)[1]) / 2;
    // Only the first and the last key are used, so they must stand in order of time, and a fade in
    // and out between two equal ends does not show.
    const alphas = this.colorOverLifetimeModule.color.gradient.alphaKeys;
    // Lengths are multiplied by `unit` and angles become degrees. A gravity modifier of 0.5 at
    // unit 100 gives 0.5 * 9.8 * 100 = 490. Modules that are switched off give neutral values: no
    // spin, size and opacity of 1 throughout, and an arc of 0.
    return {
      duration: this.duration,
      loop: this.loop,
      capacity: this.capacity,
      startDelay: middle(this.startDelay),
      rateOverTime: middle(this.rateOverTime),
      bursts: this.bursts.map(({ time, count, repeatCount, repeatInterval }) => ({
        time,
        count: Math.round(middle(count)),
        // JSON has no word for numbers without end. Without a pause that many would come at once.
        repeatCount: repeatInterval > 0 ? (repeatCount ?? Number.POSITIVE_INFINITY) : 1,
        repeatInterval,
      })),
      startLifetime: scaled(this.startLifetime, 1),
      startSpeed: scaled(this.startSpeed, unit),
      startSize: scaled(this.startSizeX, unit),
      startRotation: scaled(this.startRotationZ, 1 / RADIANS),
      startColor: colorsOf(this.startColor),
      gravity: middle(this.gravityModifier) * FALL * unit,
      spin: rotation.enable ? scaled(rotation.z, 1 / RADIANS) : 0,
      sizeOverLifetime: size.enable ? [spreadOf(size.size)[1], spreadOf(size.size, true)[1]] : [1, 1],
      opacityOverLifetime:
        this.colorOverLifetimeModule.enable && alphas.length > 0
          ? [alphas[0]!.alpha / 255, alphas.at(-1)!.alpha / 255]
          : [1, 1],
      shape: shape.enable ? this.#shape() : { arc: 0 },
    };
  }

  #shape(): ParticleSettings['shape'] {
    // A box gives a width and a height from `scale`; the other shapes give a radius and ignore
    // `scale`.
    const { shapeType, scale, radius, angle, arc } = this.shapeModule;
    if (shapeType === ShapeType.box)
      return { width: scale.x * this.unit, height: scale.y * this.unit, arc: 0 };
    // The cone's angle is measured from its axis, so 25 opens to 50 degrees. Types not in the
    // table, such as the circle, find nothing and take `arc`. With `??` a cone of angle 0 keeps
    // its 0.
    const spread = { [ShapeType.cone]: 2 * angle, [ShapeType.hemisphere]: 180 }[shapeType] ?? arc;
    return { radius: radius * this.unit, arc: spread };
  }
}
