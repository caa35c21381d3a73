/*
 * Fetches the player's data of this arena and then has the red points of both arenas looked at
 * again, anew whenever the day changes.
 */
import { Component } from '#engine/component';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';

export async function fetchSeason(): Promise<void> {
  // Awaited, so that the dots are judged by the new data.
  await playerData.arenaData.loginGetCrossArenaData();
  tellRed(RedPointType.crossArena, RedPointType.arena);
}

/** Each day brings tickets, and some of them a new season. */
export class CrossArenaClock extends Component {
  override onLoad(): void {
    overallEventTarget.on('updateDayAlarmClock', () => void fetchSeason(), this);
  }
}
