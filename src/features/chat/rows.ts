/** A button of the chat. */
export interface ChannelRow {
  id: number;
  name: string;
}

/** Stickers are large and stand alone, small faces are what everybody knows. */
export const FaceType = { sticker: 1, small: 2 } as const;
export type FaceType = (typeof FaceType)[keyof typeof FaceType];

export interface FaceRow {
  /** Of four digits. */
  id: number;
  name: string;
  picture: string;
  type: FaceType;
}

/** Now and then, or once when the home screen starts. */
export const TipTime = { now: 0, start: 1 } as const;
export type TipTime = (typeof TipTime)[keyof typeof TipTime];

export interface SystemTipRow {
  id: number;
  space: TipTime;
  /** Of the main line; the last one is out. */
  range: [fromStage: number, toStage: number];
  name: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    messageRef: ChannelRow[];
    expressionStoreRef: FaceRow[];
    chatChannelRefs?: object[];
    systemChannelRef: SystemTipRow[];
  }
}
