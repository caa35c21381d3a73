import type { SpriteFrame } from '../asset';
import { Visual } from '../ui/visual';

/** Always the same, or anything between two values. */
export type Range = number | readonly [from: number, to: number];

/** Numbers are design units and seconds, angles degrees. Left out is what has its usual value. */
export interface ParticleSettings {
  /** How long particles are sent out; with `loop` they begin anew after it. Default 5. */
  duration?: number;
  loop?: boolean;
  /** Particles at a time. Default 100. */
  capacity?: number;
  startDelay?: number;
  /** Particles a second. Default 10. */
  rateOverTime?: number;
  /** Many at once: `count` at `time` and, `repeatInterval` apart, `repeatCount` times in all. */
  bursts?: readonly { time: number; count: number; repeatCount?: number; repeatInterval?: number }[];
  startLifetime?: Range;
  startSpeed?: Range;
  startSize?: Range;
  startRotation?: Range;
  /** "#rrggbb"; particles take any of several. */
  startColor?: string | readonly string[];
  /** Added to the speed each second, downwards. */
  gravity?: number;
  /** Turn per second. */
  spin?: Range;
  /** Factors on the size at birth and at the end. */
  sizeOverLifetime?: readonly [number, number];
  /** The same for the opacity, 0 to 1. */
  opacityOverLifetime?: readonly [number, number];
  /** Where particles are born, and the middle and width of the directions they take. 90 is up. */
  shape?: { width?: number; height?: number; radius?: number; direction?: number; arc?: number };
  /** Light that adds to what lies behind. */
  glows?: boolean;
}

/** As it is seen now, from the middle of the node. */
export interface Particle {
  x: number;
  y: number;
  /** Width; the height follows the picture. */
  size: number;
  angle: number;
  color: string;
  opacity: number;
}

const between = (range: Range, share: number) =>
  typeof range === 'number' ? range : range[0] + (range[1] - range[0]) * share;

/** 0 to 1, always the same for a particle and one of its qualities. */
function chance(particle: number, quality: number): number {
  let hash = Math.imul(particle + 1, 0x9e3779b1) ^ Math.imul(quality + 1, 0x85ebca6b);
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d);
  hash = Math.imul(hash ^ (hash >>> 13), 0x297a2d39);
  return ((hash ^ (hash >>> 16)) >>> 0) / 2 ** 32;
}

/**
 * A cloud of small pictures. Where a particle is follows from its number and the time alone, so that nothing has to
 * be reckoned for a cloud that nobody looks at.
 */
export class ParticleView extends Visual {
  private picture: SpriteFrame | null = null;
  settings: ParticleSettings = {};
  playOnAwake = true;
  /** Factor on the time. */
  simulationSpeed = 1;
  #time = 0;
  /** When no more are sent out: the end of the duration, or `stop`. */
  #lastBirth = 0;
  #playing = false;

  get frame(): SpriteFrame | null {
    return this.picture;
  }
  set frame(frame: SpriteFrame | null) {
    if (frame === this.picture) return;
    frame?.addRef();
    this.picture?.decRef();
    this.picture = frame;
    this.looksDifferent();
  }

  /** True until the last particle is gone. */
  get playing(): boolean {
    return this.#playing;
  }

  /** Goes on if it plays already. */
  play(): void {
    if (!this.#playing || this.#time > this.#lastBirth) this.restart();
  }

  restart(): void {
    const { startDelay = 0, duration = 5, loop } = this.settings;
    this.#time = -startDelay;
    this.#lastBirth = loop ? Number.POSITIVE_INFINITY : duration;
    this.#playing = true;
    this.looksDifferent();
  }

  /** Sends out no more; what flies ends its way. */
  stop(): void {
    this.#lastBirth = Math.min(this.#lastBirth, this.#time);
  }

  override onEnable(): void {
    if (this.playOnAwake) this.play();
  }

  override animate(dt: number): void {
    if (!this.#playing) return;
    this.#time += dt * this.simulationSpeed;
    if (this.#time > this.#lastBirth + this.#longestLife) this.#playing = false;
    this.looksDifferent();
  }

  /** From the oldest to the youngest. */
  get particles(): readonly Particle[] {
    const alive: Particle[] = [];
    if (!this.#playing) return alive;
    const { capacity = 100, startLifetime = 1 } = this.settings;
    const since = this.#time - this.#longestLife;
    for (const [number, birth] of this.#births(since)) {
      const age = this.#time - birth;
      const life = between(startLifetime, chance(number, 0));
      if (age < life) alive.push(this.#particle(number, age, life));
    }
    return alive.slice(-capacity);
  }

  override copied(): void {
    this.picture?.addRef();
  }

  override dispose(): void {
    this.frame = null;
  }

  get #longestLife(): number {
    const { startLifetime = 1 } = this.settings;
    return typeof startLifetime === 'number' ? startLifetime : Math.max(...startLifetime);
  }

  /** Number and time of those born after a time, until now. */
  #births(since: number): [number: number, time: number][] {
    const { rateOverTime = 10, bursts = [], duration = 5, loop } = this.settings;
    const until = Math.min(this.#time, this.#lastBirth);
    const births: [number, number][] = [];
    for (let i = Math.max(0, Math.ceil(since * rateOverTime)); i < until * rateOverTime; i++) {
      births.push([i, i / rateOverTime]);
    }
    const firstRound = loop ? Math.max(0, Math.floor(since / duration)) : 0;
    const lastRound = loop ? Math.floor(until / duration) : 0;
    for (let round = firstRound; round <= lastRound; round++) {
      for (const { time, count, repeatCount = 1, repeatInterval = 0 } of bursts) {
        for (let repeat = 0; repeat < repeatCount; repeat++) {
          const birth = round * duration + time + repeat * repeatInterval;
          if (birth < since) continue;
          if (birth > until || time + repeat * repeatInterval > duration) break;
          // Numbers of their own, far from those of the steady stream.
          const first = 1e6 + Math.round(birth * 1000) * 100;
          for (let i = 0; i < count; i++) births.push([first + i, birth]);
        }
      }
    }
    return bursts.length > 0 ? births.sort((a, b) => a[1] - b[1]) : births;
  }

  #particle(number: number, age: number, life: number): Particle {
    const { startSpeed = 100, startSize = 20, startRotation = 0, spin = 0, gravity = 0 } = this.settings;
    const { startColor = '#ffffff', shape = {}, sizeOverLifetime = [1, 1] } = this.settings;
    const { opacityOverLifetime = [1, 0] } = this.settings;
    const { width = 0, height = 0, radius = 0, direction = 90, arc = 360 } = shape;
    const heading = ((direction + (chance(number, 1) - 0.5) * arc) * Math.PI) / 180;
    const way = radius * Math.sqrt(chance(number, 2)) + between(startSpeed, chance(number, 3)) * age;
    const share = age / life;
    const colors = typeof startColor === 'string' ? [startColor] : startColor;
    return {
      x: (chance(number, 4) - 0.5) * width + Math.cos(heading) * way,
      y: (chance(number, 5) - 0.5) * height + Math.sin(heading) * way - (gravity * age * age) / 2,
      size: between(startSize, chance(number, 6)) * between(sizeOverLifetime, share),
      angle: between(startRotation, chance(number, 7)) + between(spin, chance(number, 8)) * age,
      color: colors[Math.floor(chance(number, 9) * colors.length)] ?? '#ffffff',
      opacity: between(opacityOverLifetime, share),
    };
  }
}
