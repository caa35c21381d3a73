/*
 * Gathers the handler declarations of this folder into one list, so that code needing all of them
 * can import a single value. Each handler carries its own full name, such as
 * `connector.mountHandler`, and its own routes; nothing is renamed or merged here. Importing a
 * handler does not enter it: a new one needs both its import and its place in the list.
 */
import { collectionHandler } from './collection-handler';
import { companionHandler } from './companion-handler';
import { companionNewHandler } from './companion-new-handler';
import { copyHandler } from './copy-handler';
import { equipHandler } from './equip-handler';
import { gActivityHandler } from './g-activity-handler';
import { giftPackHandler } from './gift-pack-handler';
import { godEquipHandler } from './god-equip-handler';
import { guildHandler } from './guild-handler';
import { guildPlayerHandler } from './guild-player-handler';
import { handbookHandler } from './handbook-handler';
import { holyEquipHandler } from './holy-equip-handler';
import { homeHandler } from './home-handler';
import { homeManorHandler } from './home-manor-handler';
import { homePrayHandler } from './home-pray-handler';
import { homePrayNewHandler } from './home-pray-new-handler';
import { homeResHandler } from './home-res-handler';
import { loginHandler } from './login-handler';
import { mainlineHandler } from './mainline-handler';
import { mountHandler } from './mount-handler';
import { onlineRewardsHandler } from './online-rewards-handler';
import { pataHandler } from './pata-handler';
import { playerHandler } from './player-handler';
import { pokerHandler } from './poker-handler';
import { privilegeHandler } from './privilege-handler';
import { reliqueHandler } from './relique-handler';
import { roleHandler } from './role-handler';
import { sevenSignHandler } from './seven-sign-handler';
import { shopHandler } from './shop-handler';
import { skillHandler } from './skill-handler';
import { skillNewHandler } from './skill-new-handler';
import { soulSpiritHandler } from './soul-spirit-handler';
import { stageHandler } from './stage-handler';
import { summonHandler } from './summon-handler';
import { tacticalHandler } from './tactical-handler';
import { testHandler } from './test-handler';
import { wingChapterHandler } from './wing-chapter-handler';
import { wingHandler } from './wing-handler';

/**
 * `as const` makes this a readonly tuple that keeps the exact type of each handler at its
 * position; without it the elements would widen to a union and the link between position and type
 * would be lost. Route names are unique only within a handler: `onPray` is in both
 * `homePrayHandler` and `homePrayNewHandler`, with different fields, so anything built from this
 * list must key by handler name as well as route.
 */
export const connectorHandlers = [
  equipHandler,
  loginHandler,
  testHandler,
  stageHandler,
  mainlineHandler,
  copyHandler,
  pataHandler,
  roleHandler,
  skillHandler,
  skillNewHandler,
  playerHandler,
  sevenSignHandler,
  onlineRewardsHandler,
  giftPackHandler,
  privilegeHandler,
  shopHandler,
  gActivityHandler,
  summonHandler,
  collectionHandler,
  companionHandler,
  companionNewHandler,
  mountHandler,
  handbookHandler,
  godEquipHandler,
  homeHandler,
  homePrayHandler,
  homePrayNewHandler,
  homeResHandler,
  homeManorHandler,
  reliqueHandler,
  guildHandler,
  guildPlayerHandler,
  holyEquipHandler,
  wingChapterHandler,
  wingHandler,
  pokerHandler,
  tacticalHandler,
  soulSpiritHandler,
] as const;
