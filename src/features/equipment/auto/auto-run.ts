import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import type { EquipView } from '../screen/equip-view';
import { askForArena } from './ask-for-arena';
import { hasFullTickets } from './judgement';
import { wishesOf } from './wishes';

const { ItemIdBox } = ItemIdStatic;

/** Seconds from one look at the run to the next. */
const PATIENCE = 0.5;
/** Looks in which the last enemies may still leave boxes. */
const LAST_LOOKS = 6;

/**
 * Automatic opening: the hero strikes by himself, which opens boxes, and the server sells what drops and is not wanted.
 * Here it begins and ends.
 */
export class AutoRun {
  /** Looks since the boxes were used up. */
  #dryLooks = 0;

  constructor(readonly screen: EquipView) {}

  get #isOn(): boolean {
    return this.screen.valid && playerData.role.getAutoData().autoType;
  }

  /** Tells the server first what to keep. False if that has failed: then nothing runs. */
  async drawBox(): Promise<boolean> {
    const isHeard = await this.#tellWishes(true);
    if (isHeard && this.screen.valid) this.#switch(true);
    return isHeard;
  }

  stop(): void {
    this.#switch(false);
  }

  /** After the start of the game, the run of the last visit goes on: by the wishes of this device. */
  goOn(): void {
    if (!this.#isOn) return;
    void this.#tellWishes(false);
    this.#watch();
  }

  async #tellWishes(isWaitedFor: boolean): Promise<boolean> {
    const { quality, mustRise, needsBoth, groups } = wishesOf(playerData.role.getAutoData());
    const [attr_1 = [], attr_2 = []] = groups;
    const settings = {
      qualityMin: quality,
      fightUp: Number(mustRise),
      attrCondi: Number(needsBoth),
      attr_1: [...attr_1],
      attr_2: [...attr_2],
      extend: '',
    };
    const route = GameRoute.connector_equipHandler_autoSetting;
    return (await gameApi.ask(route, settings, isWaitedFor)) !== undefined;
  }

  #watch(): void {
    this.screen.schedule(this.#look, PATIENCE);
  }

  #switch(isOn: boolean): void {
    const { role } = playerData;
    role.getAutoData().autoType = isOn;
    role.saveAutoData();
    this.screen.unschedule(this.#look);
    this.screen.setAutoRed();
    overallEventTarget.emit('onAutoFight', isOn);
    if (isOn) this.#watch();
  }

  #look = (): void => {
    const { bag, equip, role } = playerData;
    if (role.getAutoData().scroll && hasFullTickets()) {
      this.stop();
      askForArena();
      return;
    }
    const isDry = bag.getAmount(ItemIdBox) < 1 && equip.getEquipSlot0().length === 0 && this.screen.isOnTop();
    this.#dryLooks = isDry ? this.#dryLooks + 1 : 0;
    if (this.#dryLooks <= LAST_LOOKS) return;
    this.stop();
    showPropSourceView(ItemIdBox);
  };
}

/** Whether boxes are opened also while the player is away. */
export function opensWhileAway(): boolean {
  const { offline } = playerData.role.getAutoData();
  return offline !== 0 && sysData.sysFuncOpen.IsOpenFunction(Functions.OFFLINE_OPENING);
}
