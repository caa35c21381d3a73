/** What has changed of a run. */
export const TFInfoType = {
  Hp: 0,
  Shield: 1,
  Damage: 2,
  Exp: 3,
  Boots: 4,
  Gold: 5,
  Term: 6,
  TermRefresh: 7,
  TermGetAll: 8,
  AdCount: 9,
  RefreshTime: 10,
  TermReviveTime: 11,
  AdvancedRefreshWave: 12,
} as const;
export type TFInfoType = (typeof TFInfoType)[keyof typeof TFInfoType];

declare module '#state/event-payloads' {
  interface EventPayloads {
    TFUpdateInfo: [type: TFInfoType];
    /** A wave begins, or has ended. */
    TFStartFight: [isOn: boolean];
    TFBootsUp: [isOn: boolean];
    TFEditMode: [isOn: boolean];
    TFElfPickUp: [id: number, type: number, level: number, isPicked: boolean, canMerge: boolean];
    TFElfMerge: [where: 'field' | 'ui'];
    /** How many stand on the floor. */
    TFElfOn: [count: number];
    TFExitFight: [];
    TFPlayTime: [];
    TFReset: [];
    TFTileOn: [];
    TFUpdateAdjoinAdd: [];
    TFUpdateAllInfo: [];
    TFWaveOver: [];
  }
}
