/*
 * Draws the pictures for talk as SVG strings: bubbles with a tail, a panel of two opposing sides
 * and a few simple shapes. They are put together once, when the module loads, and are looked up by
 * name in `talk`. Later pieces of a body cover earlier ones, so the order of the pieces matters:
 * the shadows drawn here come first.
 */
import { gradients } from '#ui/theme';
import { box, disc, stretching } from './forms';
import type { Picture } from './picture';
import { beams, type Fill, fillBox, frame, inset, path } from './shapes';

/** What players say stands in these. A tail leads to whoever speaks; the other side leaves as much room. */
const TAIL = 20;

function bubble(fill: readonly [string, string], border: string, isOwn = false): Picture {
  const width = 104;
  const body = box(width - 2 * TAIL, 62, 20, TAIL, 0);
  // Runs from x 26 out to 6 and back to 24, so its root lies under the body, which begins at 20.
  const tail = `M${TAIL + 6} 18q-14 2 -20 -6q0 20 18 26Z`;
  // The tail comes twice: its border before the body, its fill after it, which covers the body's
  // border where the two join.
  const drawn = [
    fillBox({ ...body, y: 4 }, '#000', 'fill-opacity=".22"'),
    path(tail, border, `stroke="${border}" stroke-width="5" stroke-linejoin="round"`),
    fillBox(body, border),
    fillBox(inset(body, 3), fill),
    path(tail, fill[0]),
    frame(inset(body, 3), 2, '#ffffff80'),
  ].join('');
  // The tail ends at y 38, within the 40 that the slice keeps, so it is not stretched. Both sides
  // keep 46 of 104, so the mirrored bubble can use the same slice.
  return {
    width,
    height: 66,
    slice: [TAIL + 26, 40, TAIL + 26, 24],
    body: isOwn ? `<g transform="translate(${width} 0) scale(-1 1)">${drawn}</g>` : drawn,
  };
}

/** Two sides that face each other. */
function versus(): Picture {
  const [width, height] = [468, 158];
  const whole = box(width, height, 20);
  const light = [
    { at: 0, color: '#ffffff59' },
    { at: 1, color: '#ffffff00' },
  ];
  // `x` also makes the id of the clip path, so two sides need different values.
  const side = (d: string, fill: Fill, x: number) =>
    `<clipPath id="side${x}"><path d="${d}"/></clipPath><g clip-path="url(#side${x})">${path(d, fill)}${beams(x, 90, 260, 12, light)}</g>`;
  return {
    width,
    height: height + 4,
    density: 1.6,
    body: [
      fillBox({ ...whole, y: 4 }, '#000', 'fill-opacity=".2"'),
      fillBox(whole, ['#ffe17a', '#e8862a']),
      `<clipPath id="versus"><rect x="5" y="5" width="458" height="148" rx="15"/></clipPath><g clip-path="url(#versus)">`,
      side('M0 0H272L210 158H0Z', ['#8fd0ff', '#3b8de0'], 92),
      side('M272 0H468V158H210Z', ['#ff9d8a', '#dc4a3d'], 376),
      path('M266 0H278L216 158H204Z', '#fffbe6'),
      path('M0 96H468V158H0Z', '#141c33b8'),
      '</g>',
    ].join(''),
  };
}

export const talk: Record<string, Picture> = {
  talk: bubble(['#ffffff', '#fdf6e6'], '#e2c493'),
  talk_own: bubble(['#e9f9d4', '#c9f0a8'], '#8cc46a', true),
  talk_night: bubble(['#7b5fd6', '#4a3aa0'], '#c9b6ff'),
  talk_petal: bubble(['#ffe3ee', '#ffb9d3'], '#f0709f'),
  talk_dragon: bubble(['#fff0b8', '#ffc94f'], '#e8862a'),
  talk_leaf: bubble(['#e9f9d4', '#bfe9a0'], '#5fae4a'),
  /** Over somebody's head; the tip lies over the lower edge. */
  speech: stretching(
    60,
    52,
    16,
    body =>
      fillBox({ ...body, y: 3 }, '#000', 'fill-opacity=".18"') +
      fillBox(body, '#6b3f26') +
      fillBox(inset(body, 3), '#fff'),
    3,
  ),
  speech_tip: {
    width: 30,
    height: 22,
    body: path('M2 0H28L12 21Z', '#6b3f26') + path('M5 0H24L12 15Z', '#fff'),
  },
  talk_room: stretching(64, 240, 20, body => fillBox(body, ['#46589a', '#28325f'])),
  versus: versus(),
  play: disc(
    84,
    gradients.gold,
    path('M31 24L61 42L31 60Z', '#fff', 'stroke="#fff" stroke-width="8" stroke-linejoin="round"'),
  ),
};
