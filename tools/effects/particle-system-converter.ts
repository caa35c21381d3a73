/*
 * Turns the parsed documents of one effect into a tree of nodes with particle systems. References
 * between documents are resolved by id first, then nodes are created from the root downwards, each
 * receiving its transform, its system and its renderer settings before its children follow. The
 * map of files has to be filled before createPrefab runs, because materials, pictures and meshes
 * are looked up in it on the way. Along the way files in use are handed to the copying callback,
 * and the path of each node's main picture is collected for whoever writes the result.
 */
import { Component } from '#engine/component';
import { AlignSpace, ParticleSystem } from '#engine/motion/particle-system';
import { constant } from '#engine/motion/particle-values';
import { Node } from '#engine/node';
import { CCLog, CCWarn } from '#startup/cc-log';
import {
  applyColorOverLifetimeModule,
  applyForceOvertimeModule,
  applyLimitVelocityOvertimeModule,
  applyNoiseModule,
  applyRotationOvertimeModule,
  applyShapeModule,
  applySizeOvertimeModule,
  applyTextureAnimationModule,
  applyTrailModule,
  applyVelocityOvertimeModule,
} from './modules';
import type {
  GameObjectSource,
  Num,
  Reference,
  RendererSource,
  SourceDocument,
  SourceFile,
  SystemSource,
  TransformSource,
} from './source';
import { applyCurveRange, applyGradientRange, isOn } from './values';

/** Design units for one unit of length there. */
const UNIT = 100;

/**
 * Only its length matters: it is cut from the end of a description's path, so "a/dot.png.meta"
 * becomes "a/dot.png".
 */
const META = '.meta';

/**
 * Every texture of a material is copied, but only the one in this place becomes the picture of the
 * node.
 */
const MAIN_TEXTURE = '_MainTex';

/**
 * Just the modes that need extra work or a warning. Other codes are passed to the renderer as they
 * are.
 */
const RenderMode = { stretched: 1, mesh: 4, none: 5 } as const;

/** To what particles turn their faces, by the codes of the files. */
const alignments: Readonly<Record<string, number>> = {
  0: AlignSpace.view,
  1: AlignSpace.world,
  2: AlignSpace.local,
  3: AlignSpace.view,
  4: AlignSpace.view,
};

/**
 * A component whose id matches no document stays in the list as undefined, so readers must allow
 * for gaps. The children are filled in only once a transform has been found among the components.
 */
interface GameObject {
  json: GameObjectSource;
  cmps: (SourceDocument | undefined)[];
  children?: Reference[];
}

/** By the ids of their transforms. */
type GameObjects = ReadonlyMap<string, GameObject>;

/**
 * Ids are compared as texts. They can be longer than a number holds exactly, so converting them
 * could make two different ids equal.
 */
const idOf = ({ fileID }: { fileID: Num }): string => String(fileID);
const isNone = (reference: Reference): boolean => idOf(reference) === '0';

/** Builds effects of another engine under its own node. */
export class ParticleSystemConverter extends Component {
  /** Files of the other project by their ids. */
  guid2file: ReadonlyMap<string, SourceFile> = new Map();
  /** Takes a file along that an effect uses. */
  doCopySourceFile: (path: string) => void = () => {};
  /** What the particles of a node look like. */
  readonly textures = new Map<Node, string>();

  /**
   * Sorts the documents before linking them, so an object may stand before or after its components
   * in the file.
   */
  createPrefab(documents: readonly SourceDocument[]): void {
    const objects: GameObject[] = [];
    const others = new Map<string, SourceDocument>();
    for (const document of documents) {
      if (document.sourceType === 'GameObject')
        objects.push({ json: document as GameObjectSource, cmps: [] });
      else others.set(idOf(document), document);
    }
    // Children and fathers refer to transforms, not to the objects that own them, hence the map
    // from a transform's id to its object.
    const byTransform = new Map<string, GameObject>();
    let root: GameObject | undefined;
    for (const object of objects) {
      object.cmps = object.json.m_Component.map(({ component }) => others.get(idOf(component)));
      for (const document of object.cmps) {
        if (document?.sourceType !== 'Transform') continue;
        const { m_Children, m_Father } = document as TransformSource;
        byTransform.set(idOf(document), object);
        object.children = m_Children;
        // The root is the object whose transform has no father. Should several qualify, the last
        // one is built.
        if (isNone(m_Father)) root = object;
      }
    }
    // Without a root nothing is created; the documents are logged to show what the file did
    // contain.
    if (!root) {
      CCLog([...others.values()]);
      CCLog('no root');
      return;
    }
    CCLog('创建预制体', root.json.m_Name);
    this.createNode(this.node, root, byTransform);
  }

  /**
   * Works depth first: the node joins its parent, takes its components, and then calls this method
   * again for each child. The object map is only read, so the whole tree shares it.
   */
  createNode(parent: Node, { json, cmps, children = [] }: GameObject, objects: GameObjects): void {
    const node = new Node(json.m_Name);
    parent.addChild(node);
    // The renderer belongs to the particle system, which therefore has to be on the node before
    // the renderer's document is applied.
    for (const document of inOrder(cmps)) {
      if (document?.sourceType === 'Transform') this.applyTransform(node, document as TransformSource);
      else if (document?.sourceType === 'ParticleSystem')
        this.applyParticleSystem(node, document as SystemSource);
      else if (document?.sourceType === 'ParticleSystemRenderer')
        this.applyParticleSystemRenderer(node, document as RendererSource);
    }
    // A child without an object in the map is logged and left out, and its siblings are still
    // built.
    for (const child of children) {
      const object = objects.get(idOf(child));
      if (object) this.createNode(node, object, objects);
      else CCLog(`fileID:${idOf(child)} child is not exist`);
    }
  }

  /** Only what can be seen from the front: the depth and turns into it have no place on a screen. */
  applyTransform(node: Node, { m_LocalPosition, m_LocalRotation, m_LocalScale }: TransformSource): void {
    // Lengths are scaled to design units, so an x of 1.5 becomes 150. Scales are plain ratios and
    // stay as they are.
    if (m_LocalPosition) node.setPosition(Number(m_LocalPosition.x) * UNIT, Number(m_LocalPosition.y) * UNIT);
    if (m_LocalScale) node.setScale(Number(m_LocalScale.x), Number(m_LocalScale.y));
    if (!m_LocalRotation) return;
    // By its type only w may be absent, and it then counts as 1, as in a rotation that turns
    // nothing.
    const [x, y, z, w] = [m_LocalRotation.x, m_LocalRotation.y, m_LocalRotation.z, m_LocalRotation.w].map(
      part => Number(part ?? 1),
    ) as [number, number, number, number];
    // Takes the turn around z out of the quaternion, in degrees. With x = y = 0 and z = w = 0.7071
    // this is atan2(1, 0), which gives 90.
    node.angle = (Math.atan2(2 * (w * z + x * y), 1 - 2 * (y * y + z * z)) * 180) / Math.PI;
  }

  /**
   * Adds the component that applyParticleSystemRenderer later looks up, and copies the main
   * settings before the modules.
   */
  applyParticleSystem(node: Node, source: SystemSource): void {
    const system = node.addComponent(ParticleSystem, { unit: UNIT });
    const { InitialModule: initial, EmissionModule: emission } = source;
    system.duration = Number(source.lengthInSec);
    system.capacity = Number(initial.maxNumParticles);
    system.loop = isOn(source.looping);
    system.playOnAwake = isOn(source.playOnAwake);
    system.simulationSpeed = Number(source.simulationSpeed);
    applyCurveRange(system.startDelay, source.startDelay);
    applyCurveRange(system.startLifetime, initial.startLifetime);
    applyGradientRange(system.startColor, initial.startColor);
    system.scaleSpace = Number(source.scalingMode);
    system.startSize3D = isOn(initial.size3D);
    // The first size serves as x and is needed in either case. The other two axes are read only
    // for sizes in three dimensions.
    applyCurveRange(system.startSizeX, initial.startSize);
    if (system.startSize3D) {
      applyCurveRange(system.startSizeY, initial.startSizeY);
      applyCurveRange(system.startSizeZ, initial.startSizeZ);
    }
    applyCurveRange(system.startSpeed, initial.startSpeed);
    system.startRotation3D = isOn(initial.rotation3D);
    if (system.startRotation3D) {
      applyCurveRange(system.startRotationX, initial.startRotationX);
      applyCurveRange(system.startRotationY, initial.startRotationY);
      applyCurveRange(system.startRotationZ, initial.startRotation);
    }
    applyCurveRange(system.gravityModifier, initial.gravityModifier);
    applyCurveRange(system.rateOverTime, emission.rateOverTime);
    applyCurveRange(system.rateOverDistance, emission.rateOverDistance);
    // The count, not the length of the list, says how many bursts are valid: with a count of 2 and
    // three entries the third is dropped. A count of 0 leaves the bursts of the system alone.
    const count = Number(emission.m_BurstCount);
    if (count > 0) system.bursts = (emission.m_Bursts ?? []).slice(0, count).map(burstOf);
    this.#applyModules(system, source);
  }

  /**
   * The shared helper ties the type of each source to its function, so a module cannot be paired
   * with the wrong one unnoticed.
   */
  #applyModules(system: ParticleSystem, source: SystemSource): void {
    const fill = <M extends { enabled: Num }>(
      module: { enable: boolean },
      from: M | undefined,
      apply: (system: ParticleSystem, from: M) => void,
    ) => {
      // A missing source counts as switched off. The flag is written in every case, but settings
      // are copied only for modules that are on, and it is already set when the function runs.
      module.enable = isOn(from?.enabled);
      if (from && module.enable) apply(system, from);
    };
    fill(system.noiseModule, source.NoiseModule, applyNoiseModule);
    fill(system.shapeModule, source.ShapeModule, applyShapeModule);
    fill(system.velocityOvertimeModule, source.VelocityModule, applyVelocityOvertimeModule);
    fill(system.forceOvertimeModule, source.ForceModule, applyForceOvertimeModule);
    fill(system.sizeOvertimeModule, source.SizeModule, applySizeOvertimeModule);
    fill(system.rotationOvertimeModule, source.RotationModule, applyRotationOvertimeModule);
    fill(system.colorOverLifetimeModule, source.ColorModule, applyColorOverLifetimeModule);
    fill(system.textureAnimationModule, source.UVModule, applyTextureAnimationModule);
    fill(system.limitVelocityOvertimeModule, source.ClampVelocityModule, applyLimitVelocityOvertimeModule);
    fill(system.trailModule, source.TrailModule, applyTrailModule);
  }

  /**
   * Does nothing on a node without a particle system, since the renderer is reached through it.
   */
  applyParticleSystemRenderer(node: Node, source: RendererSource): void {
    const renderer = node.getComponent(ParticleSystem)?.renderer;
    if (!renderer) return;
    renderer.renderMode = Number(source.m_RenderMode);
    // Alignments outside the table fall back to facing the view.
    renderer.alignSpace = alignments[source.m_RenderAlignment] ?? AlignSpace.view;
    // The sign is reversed: a fudge of 5 in the source is stored as -5.
    renderer.sortingFudge = -Number(source.m_SortingFudge);
    // Only the first material counts. An empty list gives undefined, which the method below
    // accepts.
    this.#copyTextures(source.m_Materials[0], node);
    if (renderer.renderMode === RenderMode.stretched) {
      renderer.velocityScale = Number(source.m_VelocityScale);
      // For a mesh the file is only taken along; its path is not stored on the renderer.
      renderer.lengthScale = Number(source.m_LengthScale);
    } else if (renderer.renderMode === RenderMode.mesh) this.#copy(source.m_Mesh);
    else if (renderer.renderMode === RenderMode.none) CCWarn('particles cannot be left undrawn');
  }

  /**
   * Goes from the material's id to its description and from there to its textures. An unknown
   * material, or one that was not parsed, ends up as an empty list.
   */
  #copyTextures(material: Reference | undefined, node: Node): void {
    if (!material || isNone(material)) return;
    const { Material } = this.guid2file.get(material.guid ?? '') ?? {};
    for (const entry of Material?.m_SavedProperties.m_TexEnvs ?? [])
      for (const [place, { m_Texture }] of Object.entries(entry)) {
        // Empty places are normal and skipped here; otherwise they would be logged below like
        // textures whose file is unknown.
        if (isNone(m_Texture)) continue;
        const path = this.#copy(m_Texture);
        if (!path) CCLog('texEnv:', entry);
        else if (place === MAIN_TEXTURE) this.textures.set(node, path);
      }
  }

  /** Its path, unless the file is unknown. */
  #copy(reference: Reference | undefined): string | undefined {
    // No reference, an id of 0 and an unknown guid all give undefined. A file used in several
    // places is passed to the callback each time.
    const file = reference && !isNone(reference) ? this.guid2file.get(reference.guid ?? '') : undefined;
    const path = file?.fullpath.slice(0, -META.length);
    if (path) this.doCopySourceFile(path);
    return path;
  }
}

/** What draws comes after what it draws. */
function inOrder(documents: GameObject['cmps']): GameObject['cmps'] {
  // Only this one arrangement is changed: transform, renderer, system becomes transform, system,
  // renderer. Any other list is returned as it came.
  const [first, second, third, ...others] = documents;
  return second?.sourceType === 'ParticleSystemRenderer' && third?.sourceType === 'ParticleSystem'
    ? [first, third, second, ...others]
    : documents;
}

/**
 * The type of a single burst, taken from the list's own declaration so that the two cannot drift
 * apart.
 */
type SourceBurst = NonNullable<SystemSource['EmissionModule']['m_Bursts']>[number];

/**
 * A cycle count of 0 means without end and becomes infinity, while '3' stays 3.
 */
function burstOf({
  time,
  countCurve,
  cycleCount,
  repeatInterval,
}: SourceBurst): ParticleSystem['bursts'][number] {
  // applyCurveRange fills an existing range, so one has to be made first.
  const count = constant(0);
  applyCurveRange(count, countCurve);
  return {
    time: Number(time),
    count,
    repeatCount: Number(cycleCount) || Number.POSITIVE_INFINITY,
    repeatInterval: Number(repeatInterval),
  };
}
