/** From where the host has started the game. */
export const StartPlace = { other: 0, sideBar: 1, desktop: 2 } as const;
export type StartPlace = (typeof StartPlace)[keyof typeof StartPlace];
