import { WHOLE } from '#state/utils';

/** Tables count in units of 100,000. */
export const share = (value: number): number => value / WHOLE;
