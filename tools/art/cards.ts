/*
 * Draws the envelopes and the grounds of chat cards as SVG pictures. Envelopes have a fixed size
 * and are layered by hand, while the grounds go through stretching; both put a border below and
 * inset the paper within it. Callers pick them by name from the record at the end.
 */
import type { Gradient } from '#ui/theme';
import { box, stretching } from './forms';
import type { Picture } from './picture';
import { fillBox, frame, inset, path, sparkle, sprinkle } from './shapes';

/** Red packets: gifts in an envelope, closed by a golden seal. */
function envelope(paper: Gradient, flap: Gradient, border: string): Picture {
  const [width, height] = [200, 252];
  // Basis of three layers: the shadow 5 units lower, the border, and the paper inset by 5. The
  // picture is 5 units higher than this box to hold the shadow.
  const whole = box(width, height, 20);
  // The flap's edge sinks to y = 121 in the middle, halfway between 84 and its control point at
  // 158, and there the seal covers it.
  return {
    width,
    height: height + 5,
    density: 1.6,
    body: [
      fillBox({ ...whole, y: 5 }, '#000', 'fill-opacity=".25"'),
      fillBox(whole, border),
      fillBox(inset(whole, 5), paper),
      sprinkle(16, { x: 20, y: 140, w: 160, h: 95 }, '#ffe9a8'),
      path('M5 24Q5 5 24 5H176Q195 5 195 24V92Q100 166 5 92Z', '#000', 'fill-opacity=".18"'),
      path('M5 24Q5 5 24 5H176Q195 5 195 24V84Q100 158 5 84Z', flap),
      path('M5 84Q100 158 195 84V90Q100 164 5 90Z', '#ffd65a'),
      '<circle cx="100" cy="122" r="37" fill="#c9761a"/>',
      '<circle cx="100" cy="119" r="36" fill="#ffd65a"/>',
      '<circle cx="100" cy="119" r="28" fill="none" stroke="#e8962a" stroke-width="4"/>',
      sparkle(100, 119, 22, '#fff8dc'),
    ].join(''),
  };
}

/** Behind what players show each other in the chat. */
const ground = (paper: Gradient, border: string): Picture =>
  stretching(
    64,
    120,
    20,
    body => fillBox(body, border) + fillBox(inset(body, 4), paper) + frame(inset(body, 8), 2, '#ffffff59'),
    4,
  );

export const cards: Record<string, Picture> = {
  card_red: ground(['#ff7a66', '#dc3d33'], '#a52a22'),
  card_gold: ground(['#ffcf6b', '#f08a24'], '#a8521a'),
  card_night: ground(['#8a6be8', '#4a3aa0'], '#2f2470'),
  card_sea: ground(['#6cc5ff', '#2f7fd0'], '#1f558f'),
  envelope_1: envelope(['#ff7a66', '#dc3d33'], ['#ff9180', '#e8503f'], '#a52a22'),
  envelope_2: envelope(['#b483f5', '#7b3fd0'], ['#caa0ff', '#8d4fe0'], '#53279a'),
  envelope_3: envelope(['#ffb347', '#e8722a'], ['#ffcf6b', '#f08a24'], '#a8521a'),
};
