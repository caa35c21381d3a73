/*
 * Lists the fight handlers, at present one, as a readonly tuple.
 */
import { wildBossHandler } from './wild-boss-handler';

export const fightHandlers = [wildBossHandler] as const;
