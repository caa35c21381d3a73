/*
 * Runs the converter on a small project written to a temporary folder and checks the markup and
 * the copied picture, then tests the conversion of single ranges and gradients directly. The
 * project's texts come from `range`, `color` and `PREFAB`, whose numbers return in the
 * expectations, so both have to change together.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, it, vi } from 'vitest';
import { EmitLocation, ParticleSystem, ShapeType } from '#engine/motion/particle-system';
import { constant, plainColor } from '#engine/motion/particle-values';
import { convert } from './convert';
import type { SourceGradient, SourceRange } from './source';
import { applyCurveRange, applyGradientRange } from './values';

// Keeps notes and warnings out of the test output; errors still show.
beforeEach(() => {
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});

/**
 * Too large for a JavaScript number, which at this size only hits multiples of 1024. Ids must
 * therefore stay text on their way through the reader, or the object and the references to it may
 * no longer match.
 */
const ID = '8234567890123456789';

/**
 * The fixed indentation is deeper than any place in `PREFAB` where a range is put, so the lines
 * stay children of `name`. One entry breaks in the middle of its braces, which the reader has to
 * join.
 */
const range = (scalar: number, name: string, mode = 0) => `${name}:
          serializedVersion: 2
          minMaxState: ${mode}
          scalar: ${scalar}
          minScalar: 1
          maxCurve:
            m_Curve:
            - {time: 0, value: 1, inSlope: 0, outSlope: 0, tangentMode: 0, inWeight: 0.3,
              outWeight: 0.3}
            m_PreInfinity: 2
            m_PostInfinity: 2`;

/**
 * Carries both a plain colour and a gradient, so the result shows which one the mode chose: 0
 * gives #ff8000 from `maxColor`, 1 the opacity 0.5 from `maxGradient`.
 */
const color = (mode: number) => `
      minMaxState: ${mode}
      maxColor: {r: 1, g: 0.5, b: 0, a: 1}
      maxGradient:
        key0: {r: 1, g: 1, b: 1, a: 0.5}
        ctime0: 65535
        atime0: 0
        m_Mode: 0
        m_NumColorKeys: 1
        m_NumAlphaKeys: 1`;

/** An effect with one system; what draws it stands before it. */
const PREFAB = `%YAML 1.1
%TAG !u! tag:example.com,2011:
--- !u!1 &${ID}
GameObject:
  m_Component:
  - component: {fileID: 11}
  - component: {fileID: 13}
  - component: {fileID: 12}
  m_Name: "\\u706B<1>"
--- !u!4 &11
Transform:
  m_GameObject: {fileID: ${ID}}
  m_LocalRotation: {x: 0, y: 0, z: 0.70710678, w: 0.70710678}
  m_LocalPosition: {x: 1, y: -0.5, z: 3}
  m_Children:
  - {fileID: 21}
  - {fileID: 99}
  m_Father: {fileID: 0}
--- !u!199 &13
ParticleSystemRenderer:
  m_Materials:
  - {fileID: 2100000, guid: aaa1,
    type: 2}
  m_RenderMode: 0
  m_RenderAlignment: 0
  m_SortingFudge: 10
--- !u!198 &12
ParticleSystem:
  lengthInSec: 2
  simulationSpeed: 1
  looping: 0
  playOnAwake: 1
  scalingMode: 1
  ${range(0, 'startDelay')}
  InitialModule:
    enabled: 1
    ${range(0.8, 'startLifetime', 3)}
    startColor:${color(0)}
    ${range(1, 'startSize', 1)}
    ${range(2, 'startSpeed')}
    ${range(0, 'gravityModifier')}
    maxNumParticles: 50
    size3D: 0
    rotation3D: 0
  EmissionModule:
    enabled: 1
    ${range(20, 'rateOverTime')}
    ${range(0, 'rateOverDistance')}
    m_BurstCount: 1
    m_Bursts:
    - time: 0.5
      ${range(7, 'countCurve')}
      cycleCount: 0
      repeatInterval: 0.01
  ShapeModule:
    enabled: 1
    type: 15
    m_Position: {x: 0, y: 0, z: 0}
    m_Rotation: {x: 0, y: 0, z: 0}
    m_Scale: {x: 2, y: 1, z: 1}
    boxThickness: {x: 0, y: 0, z: 0}
    alignToDirection: 0
    randomDirectionAmount: 0
    sphericalDirectionAmount: 0
    randomPositionAmount: 0
  ColorModule:
    enabled: 1
    gradient:${color(1)}
--- !u!1 &20
GameObject:
  m_Component:
  - component: {fileID: 21}
  m_Name: smoke
--- !u!4 &21
Transform:
  m_Children: []
  m_Father: {fileID: 11}
`;

it('an effect becomes markup of the game, with the pictures that it uses', () => {
  const folder = mkdtempSync(join(tmpdir(), 'effects-'));
  const file = (name: string, text: string) => writeFileSync(join(folder, name), text);
  file('fire.prefab', PREFAB);
  // The prefab names its material by guid, and the material its picture in the same way; the
  // `.meta` files lead from a guid to the file beside them.
  file('fire.mat.meta', 'fileFormatVersion: 2\nguid: aaa1\n');
  // The second texture has file id 0 and no guid, so it points to nothing and must not stop the
  // conversion.
  file(
    'fire.mat',
    `%YAML 1.1\n--- !u!21 &2100000\nMaterial:\n  m_SavedProperties:\n    m_TexEnvs:
    - _MainTex:\n        m_Texture: {fileID: 2800000, guid: bbb2, type: 3}
    - _BumpMap:\n        m_Texture: {fileID: 0}\n`,
  );
  file('flame.png.meta', 'fileFormatVersion: 2\nguid: bbb2\n');
  file('flame.png', 'picture');
  // The target's folder does not exist yet; `convert` makes it. It has to be called `view`, since
  // `convert` only names pictures whose path has such a folder in it.
  convert(folder, join(folder, 'fire.prefab'), join(folder, 'view/fire.xml'));
  const markup = readFileSync(join(folder, 'view/fire.xml'), 'utf8');
  expect(readFileSync(join(folder, 'view/flame.png'), 'utf8')).toBe('picture');
  // All that is needed has been read, so a failure in the checks below leaves no folder behind.
  rmSync(folder, { recursive: true });

  // The name arrives with its escape decoded and its "<" made fit for markup. Lengths grow a
  // hundredfold, so position 1 -0.5 becomes 100 -50, and the quaternion with z and w of 0.7071 is
  // a quarter turn. The child with id 99 has no document and is passed over.
  expect(markup).toContain(`<box name='火&lt;1>' width="10" height="10" at="100 -50" angle="90"`);
  expect(markup).toContain("<box name='smoke'");
  expect(markup).toContain("picture='view/flame'");
  // The JSON stands between single quotes, so the match ends at the next one. It is laid over a
  // new system to get back an object of the class.
  const system = Object.assign(new ParticleSystem(), JSON.parse(/saved='([^']*)'/.exec(markup)![1]!));
  // The sorting value changes its sign, and a module that the prefab lacks, such as the trails, is
  // off.
  expect(system).toMatchObject({
    duration: 2,
    loop: false,
    capacity: 50,
    renderer: { sortingFudge: -10 },
    startSizeX: { mode: 1, multiplier: 5 },
    startLifetime: { constantMin: 1, constantMax: 0.8 },
    shapeModule: { enable: true, shapeType: ShapeType.box, emitFrom: EmitLocation.shell },
    trailModule: { enable: false },
  });
  // Speed 2 becomes 200, and the size curve's value 1 with multiplier 5 becomes 500. A burst with
  // 0 cycles repeats without end.
  expect(system.settings).toMatchObject({
    rateOverTime: 20,
    startSpeed: [200, 200],
    startSize: [500, 500],
    startColor: ['#ff8000'],
    bursts: [{ time: 0.5, count: 7, repeatCount: Number.POSITIVE_INFINITY }],
    opacityOverLifetime: [0.5, 0.5],
    shape: { width: 200, height: 100 },
  });
});

// The mode decides which fields are filled: 0 one constant, 1 and 2 a multiplier, 3 two constants,
// the lower from `minScalar`.
it.each<[mode: number, scalar: number, expected: object]>([
  [0, 0.5, { constant: 0.5 }],
  [1, 1, { multiplier: 5 }],
  [1, 0.5, { multiplier: 2 }],
  [2, 3, { multiplier: 1 }],
  [3, 3, { constantMin: 2, constantMax: 3 }],
])('a range of mode %i with %d', (minMaxState, scalar, expected) => {
  const target = constant(0);
  // No curves are given, so the modes that use them must also cope without.
  applyCurveRange(target, { minMaxState, scalar, minScalar: 2 } satisfies SourceRange);
  expect(target).toMatchObject(expected);
});

it('colours and their opacity have times of their own', () => {
  // `key0` serves two lists: its colour belongs to `ctime0`, its opacity to `atime0`. Times run
  // from 0 to 65535, which becomes 1. With one colour key, the black of `key1` must not appear.
  const maxGradient: SourceGradient = {
    m_NumColorKeys: 1,
    m_NumAlphaKeys: 2,
    ctime0: 65_535,
    atime0: 0,
    atime1: 65_535,
    key0: { r: 1, g: 0, b: 0, a: 0.5 },
    key1: { r: 0, g: 0, b: 0, a: 1 },
  };
  const target = plainColor();
  applyGradientRange(target, { minMaxState: 1, maxGradient });
  // Half of 255 is 127.5: the colour rounds it to 128, while the opacity keys keep the fraction.
  expect(target.gradient.colorKeys).toEqual([{ time: 1, color: { r: 255, g: 0, b: 0, a: 128 } }]);
  expect(target.gradient.alphaKeys).toEqual([
    { alpha: 127.5, time: 0 },
    { alpha: 255, time: 1 },
  ]);
});
