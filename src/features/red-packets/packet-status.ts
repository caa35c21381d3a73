/** What a packet is to the player who asks for it. */
export const PacketStatus = {
  /** His own, to be sent. */
  toSend: 1,
  /** Nothing is left for him in it. */
  gone: 2,
  toOpen: 3,
  /** He has taken enough for today. */
  tomorrow: 4,
} as const;
export type PacketStatus = (typeof PacketStatus)[keyof typeof PacketStatus];
