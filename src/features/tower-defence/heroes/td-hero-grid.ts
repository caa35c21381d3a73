import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import type { PetRow } from '#features/pets/rows';
import { sysData } from '#state/sys-data';
import type { TDPetRow } from '../rows';
import type { TDGameCtrl } from '../run/td-game-ctrl';
import { TDBuff107 } from './buffs/aura';
import type { AttrMap } from './buffs/td-buff';
import { nextQualityOf, SET } from './joining';
import { TDHeroCtrl } from './td-hero-ctrl';

/** Where one, two or three pets stand on a seat, and how large they are. */
const stands: readonly (readonly [scale: number, ...places: [x: number, y: number][]])[] = [
  [0.9, [0, 0]],
  [0.68, [-27, 2], [27, -5]],
  [0.6, [-35, 4], [35, 4], [0, -9]],
];

/** A round seat that takes some pets of one kind. */
export class TDHeroGrid extends Component {
  /** Its children are the pets. */
  grid = ref(Node);
  /** In the colour of the quality. */
  ring = ref(Sprite);
  plus = ref(Node);
  /** Shows that the pets on this seat can be joined into one of the next quality. */
  joinMark = ref(Node);
  /** Shows while it is held, and while another one is held over it. */
  picked = ref(Node);
  objective = ref(Node);
  gameCtrl!: TDGameCtrl;
  heroId = 0;
  _configData: TDPetRow | null = null;
  attackRange2 = 0;
  /** What its own pets give each other. */
  readonly myBuffs: AttrMap = new Map();
  /** Where it belongs. Two seats that change places change this first. */
  place: Vec2 = { x: 0, y: 0 };

  get heroes(): TDHeroCtrl[] {
    return this.grid.children.flatMap(node => node.getComponent(TDHeroCtrl) ?? []);
  }

  get heroCount(): number {
    return this.grid.children.length;
  }

  /** The pet stays hidden until it has flown here. */
  addHero(pet: PetRow): TDHeroCtrl | null {
    const row = sysData.sysTowerDefend.tdAttrConfigMap.get(pet.id);
    const isFree = this.heroCount === 0;
    if (!row || (!isFree && (this.heroId !== pet.id || this.heroCount >= row.upperlimit))) return null;
    this.heroId = pet.id;
    this._configData = row;
    this.attackRange2 = row.range ** 2;
    const node = new Node(pet.name);
    node.active = false;
    this.grid.addChild(node);
    const hero = node.addComponent(TDHeroCtrl);
    hero.init(this.gameCtrl, this, pet);
    this.sumAuras();
    this.#draw();
    return hero;
  }

  /** The last one that has come. */
  removeHero(): void {
    const node = this.grid.children.at(-1);
    if (!node) return;
    node.destroy();
    this.gameCtrl.heroCount--;
    if (this.heroCount === 0) {
      this.heroId = 0;
      this._configData = null;
    }
    this.sumAuras();
    this.gameCtrl.flushAura();
    this.#draw();
    this.setPos();
  }

  /** Auras go with the pets that have them. */
  sumAuras(): void {
    this.myBuffs.clear();
    for (const hero of this.heroes) {
      for (const aura of hero.node.getComponents(TDBuff107)) aura.getBuffs1(this.myBuffs);
    }
  }

  setPos(): void {
    const shown = this.grid.children.filter(({ active }) => active);
    const [scale = 1, ...places] = stands[Math.min(shown.length, stands.length) - 1] ?? [];
    for (const [i, node] of shown.entries()) {
      const [x, y] = places[i % places.length]!;
      node.setPosition(x, y);
      node.setScale(scale);
    }
  }

  #draw(): void {
    const quality = sysData.sysPet.findById(this.heroId)?.quality;
    this.plus.active = !quality;
    this.ring.node.active = !!quality;
    this.joinMark.active = this.heroCount >= SET && nextQualityOf(this.heroId) !== undefined;
    if (quality) this.ring.color = sysData.sysPet.getPetQualityColor(quality);
  }

  setSelect(isPicked: boolean): void {
    this.picked.active = isPicked;
  }

  setObjective(isTarget: boolean): void {
    this.objective.active = isTarget;
  }

  /** A direction of 1 is to the left. */
  setMove(isMoving: boolean, direction: number): void {
    for (const hero of this.heroes) {
      hero.move = isMoving;
      if (isMoving) hero.lookTo(direction < 0);
    }
  }
}
