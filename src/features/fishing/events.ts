import type { FishInfo, FishingProcess } from '#messages/records/fish';
import type { FishingRefreshType } from './names';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** Somebody of the team has cast. */
    FishingTeamPlayerFishing: [process: FishingProcess];
    /** He has pulled; without a fish he has caught nothing. */
    FishingTeamPlayerPullFishing: [process: FishingProcess, fishInfo: FishInfo | undefined];
    /** A fish bites at somebody's line. */
    FishingTeamBait: [process: FishingProcess];
    /** The player's own fish comes nearer, in three steps from 0. */
    FishingTeamBaitComing: [process: FishingProcess, step: number];
    FishingRefresh: [tag: FishingRefreshType];
    FishingAuto: [];
    FishingGetAddTime: [];
    FishingGetCollection: [];
    FishingGetData: [];
    FishingGetProcess: [];
    FishingGetStart: [];
    FishingInvite: [];
    FishingTeamEnterRoom: [];
    FishingTeamPullRod: [];
  }
}
