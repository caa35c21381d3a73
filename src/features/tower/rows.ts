declare module '#features/copies/rows' {
  interface CopyParams {
    /** Floors to be cleared before one can be climbed after the other by itself. */
    EternalTowerAuto: number;
    /** Seconds until the next one then begins. */
    EternalTowerAutoCD: number;
  }
}

export {};
