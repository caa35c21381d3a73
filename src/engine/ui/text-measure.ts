/*
 * Answers how wide a line of text is and how far apart lines stand, through one shared measurer:
 * an estimate from code points until `setTextMeasurer` replaces it for all later calls.
 */
import type { TextMeasurer, TextStyle } from './text-style';

const FULL_WIDTH = 0x2e80;

/** Chinese characters are as wide as high, Latin ones about half of that. */
const estimate: TextMeasurer = {
  width(text, style) {
    let ems = 0;
    for (const character of text) ems += character.codePointAt(0)! >= FULL_WIDTH ? 1 : 0.55;
    return ems * style.size;
  },
  lineHeight: style => style.size * 1.25,
};

let measurer = estimate;

export function setTextMeasurer(next: TextMeasurer): void {
  measurer = next;
}

export const textWidth = (text: string, style: Readonly<TextStyle>): number => measurer.width(text, style);

/**
 * A style's 0 falls through to the measurer; the estimate then gives 12.5 for size 10.
 */
export const lineHeight = (style: Readonly<TextStyle>): number =>
  style.lineHeight || measurer.lineHeight(style);
