/** On this device: the id of the boss that the player fights, or "0". */
export const IN_ROOM = 'wildBossInRoom';
