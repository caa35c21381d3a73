export interface TextStyle {
  /** Name of a font of pictures, as the fight's numbers have; "" for the usual letters. */
  font: string;
  /** Height of a character in design units. */
  size: number;
  /** "#rrggbb" or "#rrggbbaa". */
  color: string;
  bold: boolean;
  outlineColor: string;
  /** 0 for none. */
  outlineWidth: number;
  /** Soft darker edge below, as on buttons; "" for none. */
  shadowColor: string;
  /** Three colours from top to bottom in place of `color`. */
  gradient: [string, string, string] | null;
  /** Distance of the lines; 0 for the font's own. */
  lineHeight: number;
}

/**
 * Measures as the painter draws. Texts are broken into lines by the engine, so that a run without a screen, which
 * has an estimate with the same interface, breaks them by the same rules.
 */
export interface TextMeasurer {
  /** Of a single line, in design units. */
  width(text: string, style: Readonly<TextStyle>): number;
  /** The font's own distance of lines. */
  lineHeight(style: Readonly<TextStyle>): number;
}
