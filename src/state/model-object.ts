import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { CCError } from '#startup/cc-log';
import { DRD } from './drd';
import { playerData } from './player-data';

/** The path of a halo, in the quality that the player has chosen. */
export const haloPath = (look: string): string => `${DRD.effect.halo}${look}${playerData.modelLevel}`;

const within = (folder: string) => (look: string) => folder + look;

/** Parts of a hero's model that carry something, and where the models for them lie. */
const places = {
  weapon: within('model/weapon/'),
  back: within('model/weapon/'),
  halo: haloPath,
  artifact: within('model/godequip/'),
  wing: within('model/wing/'),
} as const;

/** Dresses the hero's model on its node. A look is the name of a model; an empty one takes off what was worn. */
export class ModelObject extends Component {
  /** What each part shall wear, whether it has come or not. */
  #wanted: Partial<Record<keyof typeof places, string>> = {};

  setWeapon(look: string): void {
    void this.#wear('weapon', look);
  }

  /** The halo under the hero's feet. */
  setZF(look: string): void {
    void this.#wear('halo', look);
  }

  setGod(look: string): void {
    void this.#wear('artifact', look);
  }

  setWing(look: string): void {
    void this.#wear('wing', look);
  }

  /** In his hand in place of the weapon, which he then carries on his back. */
  setTools(look: string): void {
    void this.#wear('back', this.#wanted.weapon ?? '');
    this.setWeapon(look);
  }

  async #wear(place: keyof typeof places, look: string): Promise<void> {
    this.#wanted[place] = look;
    const view = this.getComponent(ModelView);
    if (!look) {
      view?.wear(place, null);
      return;
    }
    const model = await resources.load('model', places[place](look));
    if (model instanceof Error) CCError(model.message);
    else if (this.valid && this.#wanted[place] === look) view?.wear(place, model);
  }
}
