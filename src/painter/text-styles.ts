import { CanvasTextMetrics, Color, DOMAdapter, FillGradient, TextStyle as PixiStyle } from 'pixi.js';
import type { TextMeasurer, TextStyle } from '#engine/ui/text-style';

const FAMILIES = ['Noto Sans CJK SC', 'PingFang SC', 'Microsoft YaHei', 'sans-serif'];
export const FONT_FAMILY = FAMILIES.map(name => (name.includes(' ') ? `'${name}'` : name)).join(', ');

/** Distance of lines in heights of a character. */
const LINE = 1.25;
/** Of the edge below the letters, in design units. */
const SHADOW = 2;

const styles = new Map<string, PixiStyle>();

/** The same object for the same look: PixiJS draws equal texts once for each style object. */
export function pixiStyle(style: Readonly<TextStyle>, align: 'left' | 'center' | 'right'): PixiStyle {
  const { size, color, bold, outlineColor, outlineWidth, shadowColor, gradient, lineHeight } = style;
  const key = [
    size,
    color,
    bold,
    outlineColor,
    outlineWidth,
    shadowColor,
    gradient,
    lineHeight,
    align,
  ].join();
  let known = styles.get(key);
  if (!known) {
    known = new PixiStyle({
      fontFamily: FAMILIES,
      fontSize: size,
      fontWeight: bold ? 'bold' : 'normal',
      lineHeight: lineHeight || size * LINE,
      align,
      fill: gradient ? fromTop(gradient) : color,
      // Half of a stroke lies below the letters.
      stroke: outlineWidth > 0 ? { color: outlineColor, width: outlineWidth * 2, join: 'round' } : undefined,
      dropShadow: shadowColor
        ? {
            color: shadowColor,
            alpha: new Color(shadowColor).alpha,
            angle: Math.PI / 2,
            distance: SHADOW,
            blur: 1,
          }
        : undefined,
    });
    styles.set(key, known);
  }
  return known;
}

function fromTop(colors: readonly string[]): FillGradient {
  const colorStops = colors.map((color, i) => ({ offset: i / (colors.length - 1), color }));
  return new FillGradient({ start: { x: 0, y: 0 }, end: { x: 0, y: 1 }, colorStops, textureSpace: 'local' });
}

/** Widths that are kept; more than the texts of some views. */
const MOST_WIDTHS = 10_000;

/** Browsers keep a kilobyte of each text that a canvas has measured, until the canvas goes. PixiJS has one, too. */
function newContext() {
  Object.assign(CanvasTextMetrics, { __canvas: undefined, __context: undefined });
  return DOMAdapter.get().createCanvas(1, 1).getContext('2d')!;
}

export function canvasMeasurer(): TextMeasurer {
  let context = newContext();
  const widths = new Map<string, number>();
  return {
    width(text, { size, bold }) {
      const font = `${bold ? 'bold ' : ''}${size}px ${FONT_FAMILY}`;
      const key = `${font}:${text}`;
      let width = widths.get(key);
      if (width === undefined) {
        if (widths.size >= MOST_WIDTHS) {
          widths.clear();
          context = newContext();
        }
        context.font = font;
        width = context.measureText(text).width;
        widths.set(key, width);
      }
      return width;
    },
    lineHeight: style => style.size * LINE,
  };
}
