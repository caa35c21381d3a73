/** Effects as files of another engine describe them. Numbers come as texts, since ids have more digits than a number holds. */

export type Num = number | string;

/**
 * The fourth part matters only for rotations, which are quaternions; setVector ignores it.
 */
export interface Vector {
  x: Num;
  y: Num;
  z: Num;
  w?: Num;
}

/**
 * Within a file the fileID alone finds a document. For other files the converter looks up the
 * guid.
 */
export interface Reference {
  /** 0 for none. */
  fileID: Num;
  /** Of another file. */
  guid?: string;
}

/**
 * Parts run from 0 to 1 and are multiplied by 255 on conversion.
 */
export interface SourceColor {
  r: Num;
  g: Num;
  b: Num;
  a: Num;
}

/**
 * Without m_Curve the converted curve has no keys.
 */
export interface SourceCurve {
  m_Curve?: {
    time: Num;
    value: Num;
    inSlope: Num;
    outSlope: Num;
    inWeight: Num;
    outWeight: Num;
    /**
     * 0 gives a cubic course, any other value a linear one.
     */
    tangentMode: Num;
  }[];
  /**
   * A missing code is treated as clamping to the outermost key.
   */
  m_PreInfinity?: Num;
  m_PostInfinity?: Num;
}

/**
 * The state decides which fields count. The scalar plays several parts: the constant itself, the
 * upper of two constants, or the factor of a single curve.
 */
export interface SourceRange {
  minMaxState: Num;
  scalar: Num;
  minScalar?: Num;
  maxCurve?: SourceCurve;
  minCurve?: SourceCurve;
}

/** `key0` to `key7` hold colours, `ctime0` and `atime0` the times of their colours and of their opacity. */
export interface SourceGradient {
  /**
   * Missing counts as 0.
   */
  m_Mode?: Num;
  m_NumColorKeys: Num;
  m_NumAlphaKeys: Num;
  [key: string]: Num | SourceColor | undefined;
}

/**
 * A single colour or gradient is read from the max fields; the min fields matter only for pairs.
 */
export interface SourceColorRange {
  minMaxState: Num;
  minColor?: SourceColor;
  maxColor?: SourceColor;
  minGradient?: SourceGradient;
  maxGradient?: SourceGradient;
}

/**
 * Read before anything else in a module; when it is 0 the rest is ignored.
 */
interface Module {
  enabled: Num;
}

/**
 * Not every field applies to every type: boxThickness is read for boxes only, angle and length for
 * cones only.
 */
export interface ShapeSource extends Module {
  type: Num;
  m_Position: Vector;
  m_Rotation: Vector;
  m_Scale: Vector;
  alignToDirection: Num;
  randomDirectionAmount: Num;
  sphericalDirectionAmount: Num;
  randomPositionAmount: Num;
  boxThickness: Vector;
  radius: { value: Num };
  radiusThickness: Num;
  angle: Num;
  length: Num;
  arc: { value: Num; mode?: Num; spread?: Num; speed?: SourceRange };
}

/**
 * Shared by modules with one range per axis. A missing inWorldSpace counts as off.
 */
interface AxesSource extends Module {
  x: SourceRange;
  y: SourceRange;
  z: SourceRange;
  inWorldSpace?: Num;
}

export interface VelocitySource extends AxesSource {
  speedModifier?: SourceRange;
}

export type ForceSource = AxesSource;

/**
 * With separate axes the curve stands for x, which is why only y and z appear beside it.
 */
export interface SizeSource extends Module {
  curve: SourceRange;
  y?: SourceRange;
  z?: SourceRange;
  separateAxes?: Num;
}

/** `curve` is the turn around the axis that points at the viewer. */
export interface RotationSource extends Module {
  curve: SourceRange;
  x?: SourceRange;
  y?: SourceRange;
  separateAxes?: Num;
}

export interface ColorSource extends Module {
  gradient: SourceColorRange;
}

/**
 * The flag is called separateAxis here, unlike separateAxes elsewhere, so it cannot be read by
 * shared code unchanged.
 */
export interface LimitSource extends AxesSource {
  magnitude: SourceRange;
  separateAxis?: Num;
  dampen: Num;
}

export interface TextureSource extends Module {
  mode: Num;
  tilesX: Num;
  tilesY: Num;
  animationType: Num;
  frameOverTime: SourceRange;
  startFrame: SourceRange;
  cycles: Num;
  rowMode: Num;
  /**
   * Read only when rowMode is 0.
   */
  rowIndex?: Num;
}

export interface TrailSource extends Module {
  mode: Num;
  lifetime: SourceRange;
  widthOverTrail: SourceRange;
  minVertexDistance: Num;
  colorOverTrail: SourceColorRange;
  colorOverLifetime: SourceColorRange;
  inWorldSpace: Num;
  sizeAffectsWidth: Num;
  inheritParticleColor: Num;
}

/**
 * Scale and multiplier are read only with more than one octave, and of each strength only the
 * scalar.
 */
export interface NoiseSource extends Module {
  octaves: Num;
  octaveScale: Num;
  octaveMultiplier: Num;
  frequency: Num;
  strength: SourceRange;
  strengthY: SourceRange;
  strengthZ: SourceRange;
}

/** One of the documents of a file. */
export interface SourceDocument {
  sourceType: string;
  fileID: Num;
}

export interface GameObjectSource extends SourceDocument {
  m_Name: string;
  /**
   * Each reference is wrapped in an object of its own, so it has to be unpacked before its id can
   * be looked up.
   */
  m_Component: { component: Reference }[];
}

/**
 * Father and children are ids of other transforms, never of game objects. A father of 0 marks the
 * root.
 */
export interface TransformSource extends SourceDocument {
  m_Father: Reference;
  m_Children: Reference[];
  m_LocalPosition?: Vector;
  m_LocalRotation?: Vector;
  m_LocalScale?: Vector;
}

export interface SystemSource extends SourceDocument {
  lengthInSec: Num;
  looping: Num;
  playOnAwake: Num;
  simulationSpeed: Num;
  startDelay: SourceRange;
  scalingMode: Num;
  /**
   * Settings a particle starts with. The Y and Z sizes matter only when size3D is on.
   */
  InitialModule: {
    maxNumParticles: Num;
    startLifetime: SourceRange;
    startColor: SourceColorRange;
    size3D: Num;
    startSize: SourceRange;
    startSizeY?: SourceRange;
    startSizeZ?: SourceRange;
    startSpeed: SourceRange;
    rotation3D: Num;
    startRotationX?: SourceRange;
    startRotationY?: SourceRange;
    startRotation?: SourceRange;
    gravityModifier: SourceRange;
  };
  EmissionModule: {
    rateOverTime: SourceRange;
    rateOverDistance: SourceRange;
    /**
     * Limits how many entries of m_Bursts are used.
     */
    m_BurstCount: Num;
    m_Bursts?: { time: Num; countCurve: SourceRange; cycleCount: Num; repeatInterval: Num }[];
  };
  /**
   * The converter also copes with a missing module and treats it as switched off.
   */
  NoiseModule: NoiseSource;
  ShapeModule: ShapeSource;
  VelocityModule: VelocitySource;
  ForceModule: ForceSource;
  SizeModule: SizeSource;
  RotationModule: RotationSource;
  ColorModule: ColorSource;
  UVModule: TextureSource;
  ClampVelocityModule: LimitSource;
  TrailModule: TrailSource;
}

/**
 * The two scales are read only for stretched particles, the mesh only in mesh mode.
 */
export interface RendererSource extends SourceDocument {
  m_RenderMode: Num;
  m_RenderAlignment: Num;
  m_SortingFudge: Num;
  m_Materials: Reference[];
  m_VelocityScale: Num;
  m_LengthScale: Num;
  m_Mesh?: Reference;
}

/** Textures by the names of their places in the material. */
export interface MaterialSource {
  /**
   * A list of small objects, each keyed by the name of a place, so reading it takes two nested
   * loops.
   */
  m_SavedProperties: { m_TexEnvs: Record<string, { m_Texture: Reference }>[] };
}

export interface SourceFile {
  /** Of its description: the path of the file itself, and ".meta". */
  fullpath: string;
  /**
   * Present only if the description belongs to a material whose own file exists and holds a
   * material document.
   */
  Material?: MaterialSource;
}
