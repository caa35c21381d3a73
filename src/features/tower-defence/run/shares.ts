import { WHOLE } from '#state/utils/number-texts';

/** Tables count in units of 100,000. */
export const share = (value: number): number => value / WHOLE;
