const NONE_LEFT = '#ff0000';

/** On the card of a mode that can be tried a few times a day. */
export const triesText = (left: number): string =>
  `挑战次数：${left > 0 ? left : `<color=${NONE_LEFT}>${left}</color>`}`;
