/*
 * Fills the valley with the prefabs that features have registered for it, then sets the player's
 * hero down among them. Opening loads all the places side by side and keeps each entry under its
 * function number; only when every load has ended is the hero placed, named and dressed. From then
 * on red points and a change of skin reach the screen through refresh and #dress.
 */
import { resources } from '#engine/bundles';
import { ref } from '#engine/refs';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { type InPark, placesInPark } from '#state/slots/park';
import { sysData } from '#state/sys-data';
import { FullScreenView } from '#ui/views/full-screen-view';
import { WalkGround } from '#ui/walk/walk-ground';
import { ParkEntry } from './park-entry';

const HOME = { x: 0, y: -190 };

/** The valley in which the player's home lies. What stands there is put there by the features (`inPark`). */
export class ParkView extends FullScreenView {
  ground = ref(WalkGround);
  /** By the number of their function. */
  readonly entries = new Map<number, ParkEntry>();

  /** All that belongs there has come; the hero is the last. */
  get isBuilt(): boolean {
    return this.ground.hero !== null;
  }

  override async start(): Promise<void> {
    const { sysFuncOpen } = sysData;
    const there = [...placesInPark()].filter(([functionId]) => sysFuncOpen.hasScreen(functionId));
    await Promise.all(there.map(place => this.#build(...place)));
    // The view may be gone by the time the prefabs are there, and then no hero may be placed.
    if (!this.valid) return;
    // Where he can walk depends on what stands there.
    const hero = this.ground.placeHero(HOME);
    hero._setRoleName(playerData.role._roleData.name ?? '', playerData.getPlayerId());
    hero.setPet(playerData.getHeroPet()?.id ?? 0);
    this.#dress();
    overallEventTarget.on('SkinSetChange', this.#dress, this);
    this.refresh();
    watchDots(this, this.refresh);
  }

  async #build(functionId: number, { prefab, at: [x, y] }: InPark): Promise<void> {
    const found = await resources.load('prefab', prefab);
    // A prefab that fails to load leaves its place empty and does not hold up the others.
    if (found instanceof Error || !this.valid) return;
    const node = instanceOf(found);
    const entry = node.getComponent(ParkEntry)!;
    entry.functionId = functionId;
    // `at` gives the foot of the building: with an anchorY of 0.5 and a height of 200 the node is
    // raised by 100, so that its lower edge lies on y.
    node.setPosition(x, y + node.anchorY * node.height);
    this.ground.standing.addChild(node);
    this.entries.set(functionId, entry);
  }

  #dress = (): void => {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    const { hero } = this.ground;
    hero?.loadModel(playerData.getNewModel(roleType, equipSkinSet));
    hero?.setCh(playerData.getTittle(equipSkinSet));
  };

  override refresh = (): void => {
    for (const entry of this.entries.values()) entry.refresh();
  };
}
