/*
 * Gathers all drawn art in one map, in which icons.ts looks up names that begin with `kit/` or
 * `scene/`. `parts` holds the pieces of the interface, made mostly by the functions of forms.ts
 * from the colours, gradients and radii of the theme; the scene pictures come ready from their own
 * modules. `named` puts the folder before each key, and `kit` joins both groups. Everything is
 * built once, while the module loads: a later change to the theme has no effect on it, and an
 * unknown icon name in any drawing makes the import fail.
 */
import { colors, gradients, qualities, radii } from '#ui/theme';
import { backdrops } from './backdrops';
import { buildings } from './buildings';
import { cards } from './cards';
import { characters } from './characters';
import { fairyArt } from './fairies';
import { farm } from './farm';
import {
  badge,
  barFill,
  box,
  button,
  card,
  cell,
  chevron,
  column,
  cross,
  disc,
  fixed,
  glint,
  light,
  minusSign,
  nav,
  panel,
  pill,
  plusSign,
  rays,
  seat,
  star,
  stretching,
  tintedCard,
  triangle,
} from './forms';
import { emojiAt, glyphAt } from './icon-sets';
import { land } from './land';
import { mine } from './mine';
import { pages } from './pages';
import { park } from './park';
import type { Picture } from './picture';
import { pondArt } from './pond';
import { practice } from './practice';
import { props } from './props';
import { scenes } from './scenes';
import { fillBox, frame, inset, path, radial, raised, stroke } from './shapes';
import { siegeArt } from './siege';
import { smallGames } from './small-games';
import { talk } from './talk';
import { war } from './war';

/**
 * The pictures that views are built of, drawn from the theme. A shadow underneath belongs to its picture: a button
 * of 84 units has a face of 80.
 */

/** Something soft and friendly for lists that hold nothing yet. */
const empty: Picture = {
  width: 220,
  height: 180,
  body: [
    radial(110, 156, 92, 16, [
      { at: 0, color: 'rgba(60,40,20,.28)' },
      { at: 1, color: 'rgba(60,40,20,0)' },
    ]),
    emojiAt('package', 54, 34, 124),
    emojiAt('sleeping-face', 120, 88, 64),
    emojiAt('zzz', 164, 44, 44),
  ].join(''),
};

/**
 * The opaque ground of the `boss` track. The tracks `bar` and `life` are translucent black instead
 * and let the scene show through.
 */
const dark = '#1d2440';

/** Lies over the head that a player has chosen. */
const headFrame = (edge: string, middle: string, light: string) =>
  fixed(
    108,
    108,
    body => frame(body, 11, edge) + frame(inset(body, 2), 7, middle) + frame(inset(body, 4), 2, light),
    { radius: 54 },
  );

/**
 * Many entries are made to lie on each other, so their measures belong together. A fill is as high
 * as its track less both margins: 14 in the 18 of `bar`, 20 in the 24 of `bar_panel`, but 24 in
 * the 30 of `boss`, whose frame is 3 wide. Qualities count from 1; `disc_0` comes from an extra
 * plate put before them, so that `disc_1` and `cell_1` share a quality. The slice of 80 on
 * `ribbon` keeps its folds whole, which end at x 72. `talk` and `cards` come last and would
 * replace an entry of the same name.
 */
const parts: Record<string, Picture> = {
  white: { width: 4, height: 4, density: 1, body: fillBox(box(4, 4), '#fff') },

  // Grounds
  panel: panel(),
  panel_dark: stretching(
    56,
    56,
    radii.panel,
    body => fillBox(body, '#141c33e6') + frame(body, 2, '#ffffff33'),
  ),
  row: panel(),
  row_own: panel('#ffe7a6'),
  row_off: panel('#e3dac8', '#8d7a68'),
  card: card(colors.card, colors.cardBorder),
  card_on: card('#fff3c9', '#f7a823', 4),
  /** These take the colours of a quality. */
  card_fill: stretching(48, 48, 12, body => fillBox(body, '#fff')),
  card_edge: stretching(48, 48, 12, body => frame(body, 4, '#fff')),
  /** Skills, also those of four stars. */
  ...Object.fromEntries(
    qualities.flatMap(({ plate, light }, i) => [
      [`card_${i + 1}`, tintedCard(light, plate[1])],
      [`card_star_${i + 1}`, tintedCard(light, '#ffb52b')],
    ]),
  ),
  card_well: card('#f3e2bf', '#e7d2a8', 2),
  strip: pill(50, body => fillBox(body, colors.strip)),
  line: { width: 8, height: 3, body: fillBox(box(8, 3), colors.cardBorder), slice: [2, 1, 2, 1] },
  title: button(gradients.gold),
  ribbon: {
    width: 360,
    height: 92,
    slice: [80, 10, 80, 10],
    body: [
      path('M4 30H90V88H4L26 59Z', ['#d8842a', '#b9641a']),
      path('M356 30H270V88H356L334 59Z', ['#d8842a', '#b9641a']),
      path('M40 76L72 88V76Z', '#8a4510'),
      path('M320 76L288 88V76Z', '#8a4510'),
      raised(box(280, 72, 14, 40, 4), gradients.gold, { shadow: 0 }),
    ].join(''),
  },
  tooltip: stretching(48, 48, 14, body => fillBox(body, '#141c33eb') + frame(body, 2, '#ffffff40')),
  tooltip_tip: { width: 24, height: 14, body: path('M0 0H24L12 14Z', '#141c33eb') },
  bubble: stretching(
    64,
    52,
    20,
    body => fillBox({ ...body, y: 3 }, '#000', 'fill-opacity=".18"') + fillBox(body, '#fff'),
    4,
  ),
  bubble_tip: { width: 24, height: 16, body: path('M2 0H22Q16 6 10 16Q8 8 2 0Z', '#fff') },
  ground: column(750, 700, gradients.ground),
  top_bar: column(750, 96, gradients.nav),
  shade: { width: 8, height: 8, density: 1, body: fillBox(box(8, 8), colors.shade) },
  arch: {
    width: 240,
    height: 300,
    density: 1.5,
    body: `<radialGradient id="arch-light" gradientUnits="userSpaceOnUse" cx="120" cy="105" r="230"><stop stop-color="#657ac6"/><stop offset="1" stop-color="#3a4a80"/></radialGradient>${fillBox(
      box(240, 300, [120, 44]),
      'url(#arch-light)',
    )}`,
  },

  // Buttons
  button_gold: button(gradients.gold),
  button_blue: button(gradients.blue),
  button_green: button(gradients.green),
  button_red: button(gradients.red),
  button_grey: button(gradients.grey),
  button_box: fixed(
    190,
    150,
    body => raised(body, [gradients.gold[0], '#f08a24'], { light: 5, dark: 12, shadow: 8 }),
    { radius: 40, below: 8 },
  ),
  close: disc(64, gradients.red, cross(64)),
  back: fixed(64, 64, body => raised(body, gradients.gold) + stroke('M36 20L25 31L36 42', '#fff', 7), {
    radius: radii.button,
    below: 4,
  }),
  plus: disc(36, gradients.green, plusSign(36), { light: 2, dark: 3, shadow: 2 }),
  minus: disc(36, gradients.red, minusSign(36), { light: 2, dark: 3, shadow: 2 }),
  help: disc(
    44,
    gradients.blue,
    `${stroke('M16.5 17.5Q16.5 12 22 12T27.5 17Q27.5 20 24 22Q22 23.3 22 25.5', '#fff', 4.5)}<circle cx="22" cy="32" r="2.8" fill="#fff"/>`,
    { light: 2, dark: 4, shadow: 3 },
  ),
  exchange: disc(64, gradients.blue, glyphAt('cycle', 13, 13, 38), { light: 3, dark: 4, shadow: 3 }),
  previous: chevron(true),
  next: chevron(false),
  tab_on: button(gradients.gold),
  tab_off: button(gradients.tab),
  check_on: fixed(38, 38, body => fillBox(body, '#45b14a') + stroke('M12 20L17 25.5L27 13', '#fff', 4), {
    radius: radii.badge,
  }),
  check_off: fixed(38, 38, body => fillBox(body, colors.cardBorder) + fillBox(inset(body, 3), colors.card), {
    radius: radii.badge,
  }),
  switch_on: fixed(
    84,
    44,
    body =>
      fillBox(body, '#45b14a') +
      raised(box(36, 36, 18, 44, 3), ['#fff', '#eef3ea'], { light: 0, dark: 4, shadow: 2 }),
    { radius: 22 },
  ),
  switch_off: fixed(
    84,
    44,
    body =>
      fillBox(body, '#c9b99c') +
      raised(box(36, 36, 18, 4, 3), ['#fff', '#f1ece2'], { light: 0, dark: 4, shadow: 2 }),
    { radius: 22 },
  ),
  input: stretching(
    48,
    52,
    14,
    body => fillBox(body, colors.cardBorder) + fillBox(inset(body, 3), '#fffdf6'),
  ),
  nav: nav(gradients.nav),
  nav_on: nav(gradients.gold),

  // Items
  cell_0: cell(['#ead9b6', '#dcc59a'], '#ffffff59'),
  cell_dark: cell(['#2b3766', '#222b50'], '#ffffff2e'),
  /** Earth to dig in, and the dark board under it. */
  cell_soil: cell(['#cf9a62', '#a06b3c']),
  board: stretching(
    64,
    64,
    radii.panel,
    body => fillBox(body, '#1a1340') + frame(body, 8, '#f7a823') + frame(body, 4, '#ffe39a'),
  ),
  ...Object.fromEntries(qualities.map(({ plate }, i) => [`cell_${i + 1}`, cell(plate)])),
  ...Object.fromEntries(
    [['#958b80', '#6f665f'] as const, ...qualities.map(({ plate }) => plate)].map((plate, i) => [
      `disc_${i}`,
      seat(plate),
    ]),
  ),
  disc_grey: seat(gradients.grey),
  disc_green: seat(gradients.green),
  disc_blue: seat(gradients.blue),
  disc_violet: seat(gradients.violet),
  disc_gold: seat(gradients.gold),
  cell_chosen: stretching(
    104,
    104,
    radii.cell + 4,
    body => frame(body, 7, '#c2620a') + frame(inset(body, 1), 5, '#ffe06b'),
  ),
  cell_cover: stretching(48, 48, radii.cell, body => fillBox(body, '#0d1226a6')),
  /** A round place for what has yet to open; its name in grey can be read on it. */
  disc_closed: fixed(96, 96, body => fillBox(body, '#bfc8da') + frame(body, 4, '#8d99b6'), { radius: 48 }),
  disc_cover: fixed(96, 96, body => fillBox(body, '#0d1226a6'), { radius: 48 }),
  head_wood: headFrame('#6b3f1d', '#b97a3f', '#e0ab6c'),
  head_silver: headFrame('#5f6d83', '#c3cedd', '#ffffff'),
  head_gold: headFrame('#a85c0c', '#ffc53d', '#fff1b0'),
  head_star: headFrame('#4b2596', '#a067f0', '#e3ccff'),
  lock: { width: 44, height: 44, body: emojiAt('locked', 0, 0, 44) },

  // Numbers and signs
  pill: pill(44, body => fillBox(body, colors.pill) + frame(body, 2, '#ffffff33')),
  pill_plain: pill(46, body => fillBox(body, colors.plate)),
  chat: pill(40, body => fillBox(body, colors.chat)),
  badge_green: badge('#45b14a'),
  badge_blue: badge('#2f8fe8'),
  badge_violet: badge('#8d4fe0'),
  badge_gold: badge('#f08a24'),
  badge_red: badge('#e8503f'),
  badge_grey: badge('#9a8f80'),
  dot: fixed(22, 22, body => fillBox(body, '#fff') + fillBox(inset(body, 3), colors.alert), { radius: 11 }),
  star_on: star(1),
  star_off: star(0.3),
  up: triangle(colors.gain, true),
  down: triangle(colors.loss, false),

  // Bars: the fills lie 2 units inside their tracks
  bar: pill(18, body => fillBox(body, '#00000066') + frame(body, 2, '#ffffff59')),
  bar_panel: pill(24, body => fillBox(body, '#d9c193') + frame(body, 2, '#c4a66f')),
  bar_green: barFill(14, ['#9bff8a', '#3fc249']),
  bar_gold: barFill(20, ['#ffe27a', '#f7a823']),
  bar_blue: barFill(20, ['#8fd6ff', '#2f8fe8']),
  bar_panel_green: barFill(20, ['#a5ec8e', '#45b14a']),
  life: pill(14, body => fillBox(body, '#00000073') + frame(body, 2, '#fff')),
  life_green: barFill(10, '#5be06b'),
  life_red: barFill(10, '#ff6a55'),
  life_blue: barFill(10, '#6cc5ff'),
  life_white: barFill(10, '#fff'),
  boss: pill(30, body => fillBox(body, dark) + frame(body, 3, '#fff3cf')),
  boss_red: barFill(24, ['#ff9b7d', '#e23a2e']),
  boss_gold: barFill(24, ['#ffe27a', '#f08a24']),
  boss_violet: barFill(24, ['#d7a8ff', '#8d4fe0']),
  boss_blue: barFill(24, ['#8fd6ff', '#2f8fe8']),
  boss_green: barFill(24, ['#a5ec8e', '#45b14a']),
  slider_knob: disc(40, ['#fff', '#f1e6cf'], '', { light: 0, dark: 4, shadow: 3 }),

  // Light and shadow; white ones take the tint of their sprite
  shadow: {
    width: 120,
    height: 36,
    density: 1,
    body: radial(60, 18, 60, 18, [
      { at: 0, color: 'rgba(20,24,40,.34)' },
      { at: 0.55, color: 'rgba(20,24,40,.24)' },
      { at: 1, color: 'rgba(20,24,40,0)' },
    ]),
  },
  glow: light(200, [
    [0, 0.95],
    [0.35, 0.5],
    [1, 0],
  ]),
  rays: rays(320, 14),
  sweep: {
    width: 90,
    height: 120,
    density: 1,
    body: `<linearGradient id="sweep-light"><stop stop-color="#fff" stop-opacity="0"/><stop offset=".5" stop-color="#fff" stop-opacity=".7"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>${path('M45 0H90L45 120H0Z', 'url(#sweep-light)')}`,
  },
  particle: light(
    32,
    [
      [0, 1],
      [0.4, 0.75],
      [1, 0],
    ],
    2,
  ),
  glint: glint(32),
  speck: fixed(12, 12, body => fillBox(body, '#fff'), { radius: 6 }),
  confetti: fixed(14, 10, body => fillBox(body, '#fff'), { radius: 3 }),

  empty,
  ...talk,
  ...cards,
};

/**
 * Turns a record into the pairs that the `Map` constructor takes: a key `bed` in the folder
 * `scene` becomes `scene/bed` with the same picture object, not a copy. The return type is needed,
 * since TypeScript would otherwise infer an array of mixed strings and pictures rather than pairs.
 */
const named = (folder: string, pictures: Record<string, Picture>) =>
  Object.entries(pictures).map(([name, picture]): [string, Picture] => [`${folder}/${name}`, picture]);

/**
 * The folder names must match those that `find` in icons.ts tests for, because it looks up the
 * whole name, prefix included. All scene records are merged into one object first, so when two of
 * them use the same key the later one wins without a warning: a `bed` in `mine` would replace the
 * one from `farm`. The same key in `kit` and `scene` does no harm, as the prefix keeps them apart.
 * `ReadonlyMap` guards against changes only at compile time, and `resolveIcon` remembers its
 * results, so a picture swapped later would not reach names already resolved.
 */
export const kit: ReadonlyMap<string, Picture> = new Map([
  ...named('kit', parts),
  ...named('scene', {
    ...scenes,
    ...backdrops,
    ...props,
    ...buildings,
    ...land,
    ...farm,
    ...mine,
    ...practice,
    ...pages,
    ...park,
    ...pondArt,
    ...siegeArt,
    ...fairyArt,
    ...smallGames,
    ...characters,
    ...war,
  }),
]);

/**
 * Full names with their folder, ready for `resolveIcon`, in the order of insertion: the kit first,
 * then the scenes. Each call builds a new array, so a caller may sort or change it without
 * touching the map. Icons under `emoji/`, `big/`, `part/` and `skill/` are not among them, as they
 * are found by other ways.
 */
export const kitNames = (): string[] => [...kit.keys()];
