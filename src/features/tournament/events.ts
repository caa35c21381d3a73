/*
 * Types the tournament's events, so that emitters and listeners agree on the payload. A round
 * accompanies the start or end of a single fight, not that of a whole phase.
 */
import type { PushOf } from '#messages/pushes';
import type { OccPVPCrossTimeStage, OccupationPVPTimeStage } from './kinds';

declare module '#state/event-payloads' {
  interface EventPayloads {
    OccPvPEventPush: [push: PushOf<'onAreaOccPvPEventPush'>];
    CrossOccPvPEventPush: [push: PushOf<'onCrossOccPvPEventPush'>];
    /** The timetable has come to this. */
    OccPvPStageInfo: [notice?: { stage: OccupationPVPTimeStage; round?: number }];
    CrossOccPvPStageInfo: [notice?: { stage: OccPVPCrossTimeStage; round?: number }];
    CrossOccPvPFightPlayEnd: [];
    OccPvPFightPlayEnd: [];
    OccPvPInfo: [];
    OccPvPResetTimer: [];
  }
}
