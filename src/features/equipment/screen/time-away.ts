import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { opensWhileAway } from '../auto/auto-run';
import type { BoxOpening } from './box-opening';
import { OpenedBy } from './opened-boxes';

/** Seconds away that are worth opening boxes for, and drops from which on none are opened. */
const LEAST_AWAY = 60;
const MOST_WAITING = 10;
/** Until the server is asked again, if it has not said how long he was away. */
const LATER = 60;

function isWorthIt(secondsAway: number): boolean {
  const { bag, equip } = playerData;
  return (
    secondsAway >= LEAST_AWAY &&
    bag.getAmount(ItemIdStatic.ItemIdBox) >= sysData.sysEquip.equipboxdata.OfflineOpeningLimit &&
    equip.getEquipSlot0().length < MOST_WAITING &&
    opensWhileAway()
  );
}

/** Opens the boxes that the hero would have opened while the player was away. */
export async function requestOfflineBox(screen: BoxOpening): Promise<void> {
  const info = await gameApi.ask(GameRoute.connector_equipHandler_boxMultiInfo, {});
  if (!screen.valid) return;
  if (!info) screen.scheduleOnce(() => void requestOfflineBox(screen), LATER);
  else if (isWorthIt(info.offlineSec ?? 0)) await openMany(screen);
}

async function openMany(screen: BoxOpening): Promise<void> {
  const { bag, equip } = playerData;
  const reply = await gameApi.ask(GameRoute.connector_equipHandler_openBoxMulti, {});
  if (!reply) {
    await equip.updateEquip();
    return;
  }
  const { amount = 0, newAmount, rewards, equips = [] } = reply;
  bag.reducePopNum(ItemIdStatic.ItemIdBox, amount);
  void bag.resultData(rewards);
  screen.checkBoxAmount(newAmount);
  if (equips.length > 0) {
    equip.drawEquip(equips);
    screen.showWaiting();
    screen.offerDrops(reply);
    return;
  }
  if (!rewards?.length) return;
  greetings.add(Greeting.drops, () =>
    viewManage.open(DRD.viewObject.luckyBagTips, view => view.initOpenBoxDesc(reply, OpenedBy.absence)),
  );
}
