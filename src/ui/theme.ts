/**
 * The look of the game: every colour, radius and text style. Lengths are design units (the screen is 750 wide).
 * Pictures are drawn from this table by the build, texts are styled from it while the game runs.
 */

/** Colours from top to bottom. */
export type Gradient = readonly [top: string, bottom: string];

export const colors = {
  text: '#5b3a20',
  textSecond: '#a2713f',
  textLight: '#ffffff',
  textOutline: '#3b2a1a',
  power: '#b4571b',
  gain: '#2f9e44',
  loss: '#dc3d33',
  /** The same on dark grounds. */
  gainLight: '#9be58a',
  lossLight: '#ff9d8a',
  /** Values of rare attributes, and those to which something is added. */
  rare: '#669837',
  rareRaised: '#bb6c2c',
  link: '#7fc4ff',
  alert: '#ff3b30',

  panel: '#fdf1d8',
  panelBorder: '#7a4a25',
  panelLine: '#fffaf0',
  card: '#fff7e6',
  cardBorder: '#e2c493',
  strip: '#ffe9b8',

  /** See-through dark grounds of what lies over scenery. */
  pill: '#141c33d6',
  plate: '#14203fbf',
  chat: '#00000066',
  shade: '#05081499',
} as const;

export const gradients = {
  gold: ['#ffd65a', '#f7a823'],
  blue: ['#6cc5ff', '#2f8fe8'],
  green: ['#8fe07a', '#45b14a'],
  red: ['#ff8b7a', '#e8503f'],
  violet: ['#d7a8ff', '#8d4fe0'],
  orange: ['#ffd38a', '#f08a24'],
  grey: ['#d3d6da', '#9aa1aa'],
  nav: ['#5a70b6', '#3c4c8c'],
  tab: ['#60a6df', '#327ece'],
  ground: ['#3a4a80', '#1d2440'],
} as const satisfies Record<string, Gradient>;

/** By quality, 1 first. `text` is readable on panels, `light` on dark grounds. */
export const qualities = [
  { plate: ['#c9d2d9', '#8d9aa6'], text: '#6b7782', light: '#dfe6ec' },
  { plate: ['#9be58a', '#4fae4c'], text: '#3b9138', light: '#9be58a' },
  { plate: ['#8fd0ff', '#3b8de0'], text: '#2a78c8', light: '#8fd0ff' },
  { plate: ['#d7a8ff', '#8d4fe0'], text: '#7b3fd0', light: '#d7a8ff' },
  { plate: ['#fff2a0', '#e2c136'], text: '#7f7200', light: '#f6ec78' },
  { plate: ['#ffcb8f', '#ee7d1f'], text: '#cb640b', light: '#ffba70' },
  { plate: ['#ff9d8a', '#dc3d33'], text: '#cf3327', light: '#ff9484' },
  { plate: ['#ffc0d6', '#df5a8e'], text: '#c43a70', light: '#ffb0cb' },
  { plate: ['#a8f2ff', '#1fabc8'], text: '#0b7f98', light: '#8fecfc' },
  { plate: ['#ffe27a', '#d68f00'], text: '#9a5f00', light: '#ffca38' },
] as const satisfies readonly { plate: Gradient; text: string; light: string }[];

/** Whoever holds a place on a map: his land, and his roofs and flags. */
export const owners = {
  none: { land: '#e9e2b4', roof: '#c9c3b4' },
  blue: { land: '#92d0f0', roof: '#5db4ff' },
  green: { land: '#a9df86', roof: '#86dc72' },
  red: { land: '#f9af9a', roof: '#ff7d6b' },
  violet: { land: '#cdb3f3', roof: '#c294ff' },
  gold: { land: '#fbd57c', roof: '#ffc25c' },
} as const;

export type Owner = keyof typeof owners;

export const radii = { panel: 22, card: 20, button: 18, cell: 18, nav: 26, badge: 10 } as const;

/** Left out is what the text does not have. */
export interface TextStyle {
  size: number;
  color: string;
  bold?: boolean;
  /** Drawn around the letters; the width is what shows of it on each side. */
  outlineColor?: string;
  outlineWidth?: number;
  /** A darker edge below the letters. */
  shadowColor?: string;
  /** From top to bottom, in place of `color`. */
  gradient?: [string, string, string];
}

/** White over scenery and dark grounds. */
const outlined = (size: number, outlineWidth = 3, color: string = colors.textLight): TextStyle => ({
  size,
  color,
  bold: true,
  outlineColor: colors.textOutline,
  outlineWidth,
});

/** White on buttons and title plates. */
const shaded = (size: number): TextStyle => ({
  size,
  color: colors.textLight,
  bold: true,
  shadowColor: '#00000059',
});

/** Dark on panels. */
const plain = (size: number, color: string = colors.text): TextStyle => ({ size, color, bold: true });

/** A number that jumps out of a fighter. */
const hit = (top: string, middle: string, foot: string, outlineColor: string): TextStyle => ({
  size: 44,
  color: middle,
  bold: true,
  outlineColor,
  outlineWidth: 3,
  gradient: [top, middle, foot],
});

const named = <Name extends string>(styles: Record<Name, TextStyle>) => styles;

export const textStyles = named({
  logo: { ...outlined(132, 9), gradient: ['#fff7c2', '#ffd65a', '#f7931e'] },
  banner: { ...outlined(64, 7), gradient: ['#fff7c2', '#ffd65a', '#f7931e'] },
  title: outlined(36),
  name: outlined(26),
  /** Over scenery, for the dark colours of qualities. */
  nameDark: { ...outlined(26, 3, colors.text), outlineColor: colors.textLight },
  caption: outlined(22),
  big: outlined(32),
  label: outlined(20, 2.5),
  count: outlined(20, 2),
  power: outlined(24, 3, '#ffe17a'),
  number: { size: 24, color: colors.textLight, bold: true },
  chat: { size: 20, color: colors.textLight },
  talk: { size: 24, color: colors.text },
  hint: { size: 22, color: '#c8d2f0' },

  plate: shaded(36),
  buttonBig: shaded(32),
  button: shaded(28),
  buttonSmall: shaded(24),
  tab: shaded(26),
  badge: { size: 20, color: colors.textLight, bold: true },

  heading: plain(30),
  body: plain(22),
  value: plain(23),
  second: plain(22, colors.textSecond),
  note: plain(20, colors.textSecond),
  tiny: plain(20, colors.textSecond),
  strength: plain(25, colors.power),
  gain: plain(22, colors.gain),
  loss: plain(22, colors.loss),

  hitWhite: hit('#ffffff', '#ffffff', '#cfd9e4', colors.textOutline),
  hitYellow: hit('#fff7b0', '#ffe05a', '#ffb52e', '#5a3311'),
  hitBlue: hit('#e2f6ff', '#9ad6ff', '#4fa9ff', '#143a6e'),
  hitGreen: hit('#efffe0', '#a5f08c', '#52c745', '#1c4f1d'),
  hitOrange: hit('#ffecc0', '#ffb35c', '#ff7d1a', '#5f2506'),
  hitRed: hit('#ffd9cc', '#ff8d76', '#ff412c', '#5c0f12'),
  hitViolet: hit('#fbe9ff', '#dda6ff', '#a95cff', '#3c1466'),
  hitOwn: hit('#ff7a70', '#ee2f3c', '#b3101f', colors.textLight),
});

export type TextStyleName = keyof typeof textStyles;

/** What takes the place of styles for dark grounds where a text stands on a panel. */
export const onPanels: Partial<Record<TextStyleName, TextStyleName>> = { hint: 'second' };
