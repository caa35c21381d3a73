/*
 * Reads three of the player's choices from the device when constructed, each under its own key
 * together with the player's id, and keeps them in fields. A new sell choice is stored as soon as
 * it is set, whereas changes to the auto settings last only in memory until `saveAutoData` is
 * called.
 */
import type { PlayerInfo } from '#messages/records/player-info';
import { DeviceSetting } from '#state/device-setting';
import { PlayDataKey } from '#state/drd';
import { type AutoSettings, EquipSell, usualAutoSettings } from '../equipment/auto/settings';

/** A day on which the player wanted no more questions. */
interface QuietDay {
  id: number;
  year: number;
  month: number;
  date: number;
}

/** What the player has chosen, kept on the device. */
export class RoleSettings {
  autoData: AutoSettings;
  equipSell: EquipSell;
  /** Before draws. */
  extractShop: QuietDay | null;
  readonly #auto: DeviceSetting<AutoSettings>;
  readonly #sell: DeviceSetting<EquipSell>;

  constructor({ playerId = 0 }: PlayerInfo) {
    this.#auto = new DeviceSetting(PlayDataKey.equioAuto, playerId);
    this.#sell = new DeviceSetting(PlayDataKey.equipSell, playerId);
    // Stored values win over the usual ones, and a setting that is absent from the stored record
    // keeps its usual value.
    this.autoData = { ...usualAutoSettings(), ...this.#auto.load() };
    this.equipSell = this.#sell.load() ?? EquipSell.sell;
    this.extractShop = new DeviceSetting<QuietDay>(PlayDataKey.extractShop, playerId).load();
  }

  getAutoData(): AutoSettings {
    return this.autoData;
  }

  saveAutoData(): void {
    this.#auto.save(this.autoData);
  }

  getEquipSell(): EquipSell {
    return this.equipSell;
  }

  setEquipSell(choice: EquipSell): void {
    this.equipSell = choice;
    this.#sell.save(choice);
  }
}
