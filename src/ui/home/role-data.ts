import type { PlayerInfo } from '#messages/records/player-info';
import { playerData } from '#state/player-data';

/** Of the role; empty as long as there is none. */
export const roleData = (): PlayerInfo => playerData.role?._roleData ?? {};
