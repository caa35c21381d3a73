/*
 * Runs scenes inside a browser page and judges most of them by the colours that reach the screen.
 * Each test opens a page, lets `run` call one exported function of the scenes module there, and
 * then compares either colour names from a screenshot or what the function returned. The scenes
 * count y upwards from the bottom of 1334, the places here count downwards: a sprite at 1259 has
 * its middle at 75.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type SourcePages, startSourcePages } from '#tests/source-pages';

const SCENES = '/tests/browser/painter-scenes.ts';

let pages: SourcePages;
beforeAll(async () => {
  pages = await startSourcePages();
});
// `pages` stays undefined when starting fails, and then there is nothing to close.
afterAll(() => pages?.close());

type Place = readonly [x: number, y: number];

/** Names of the colours at places of the page. */
async function colorsAt(page: Page, places: readonly Place[]): Promise<string[]> {
  // The page itself decodes the screenshot. Picture and places go in as an argument, because a
  // function sent to the page cannot see the variables out here.
  const png = (await page.screenshot()).toString('base64');
  const pixels = await page.evaluate(
    async ({ png, places }) => {
      const image = new Image();
      image.src = `data:image/png;base64,${png}`;
      await image.decode();
      const canvas = new OffscreenCanvas(image.width, image.height);
      const context = canvas.getContext('2d')!;
      context.drawImage(image, 0, 0);
      return places.map(([x, y]) => [...context.getImageData(x, y, 1, 1).data]);
    },
    { png, places },
  );
  return pixels.map(nameOf);
}

const names: Record<string, string> = {
  '100': 'red',
  '010': 'green',
  '001': 'blue',
  '110': 'yellow',
  '101': 'pink',
  '011': 'cyan',
};

function nameOf([red = 0, green = 0, blue = 0]: number[]): string {
  // The bare background, matched exactly. Its parts all round to 0, so below it would come out as
  // "other".
  if (red === 0x1d && green === 0x24 && blue === 0x40) return 'nothing';
  const isGrey = Math.max(red, green, blue) - Math.min(red, green, blue) < 3;
  if (isGrey) return red < 3 ? 'black' : 'grey';
  // A part counts as 1 from 128 on: 255, 0, 255 gives "101", pink.
  return names[[red, green, blue].map(part => Math.round(part / 255)).join('')] ?? 'other';
}

/** The four quarters of what is 100 wide, from the upper left. */
const quartersOf = (x: number, y: number): Place[] => [
  [x - 25, y - 25],
  [x + 25, y - 25],
  [x - 25, y + 25],
  [x + 25, y + 25],
];

test('draws each kind of visual where and as the engine has it', async () => {
  const { page, run } = await pages.open();
  await run(SCENES, 'looks');
  // Places follow from the sizes. The shorter bar is 40 wide, from 175 to 215, so 200 lies in its
  // right half and 250 beyond it. The clock runs to 216 degrees, and the lower left place is at
  // 225. The tiles repeat after 20 pixels, so 347 is red like 327.
  const cases: [what: string, places: Place[], colors: string][] = [
    ['simple', quartersOf(75, 75), 'red green blue yellow'],
    ['turned counter-clockwise', quartersOf(225, 75), 'green yellow red blue'],
    ['mirrored', quartersOf(375, 75), 'green red yellow blue'],
    ['tinted', quartersOf(525, 75), 'red black blue red'],
    ['grey', quartersOf(675, 75), 'grey grey grey grey'],
    ['sliced', quartersOf(75, 225), 'red green blue yellow'],
    ['a shorter bar', quartersOf(225, 225), 'green nothing yellow nothing'],
    [
      'tiled',
      [
        [327, 177],
        [337, 177],
        [347, 177],
        [327, 187],
      ],
      'red green red blue',
    ],
    ['filled from below', quartersOf(525, 225), 'nothing nothing blue yellow'],
    ['filled like a clock', quartersOf(675, 225), 'nothing green nothing yellow'],
    [
      'masked',
      [
        [55, 355],
        [30, 330],
      ],
      'red nothing',
    ],
    [
      'with a hole',
      [
        [205, 355],
        [160, 310],
      ],
      'nothing red',
    ],
    ['text', [[375, 375]], 'cyan'],
    // 100 pixels for a unit; two units nearer are drawn 0.7 lower.
    ['in a field', quartersOf(375, 667 + 70), 'red green blue yellow'],
  ];
  const seen = await colorsAt(
    page,
    cases.flatMap(([, places]) => places),
  );
  // `splice` takes the colours off the front, so this must go through the cases in the order in
  // which their places were asked for.
  const found = cases.map(([what, places]) => [what, seen.splice(0, places.length).join(' ')]);
  expect(Object.fromEntries(found)).toEqual(
    Object.fromEntries(cases.map(([what, , colors]) => [what, colors])),
  );
});

test('follows the tree, and comes back after the graphics card has lost everything', async () => {
  const { page, run } = await pages.open();
  await run(SCENES, 'changes');
  const places: Place[] = [
    [50, 50],
    [350, 100],
    [200, 100],
    [500, 50],
    [650, 50],
    // The field has ended.
    [50, 1142],
  ];
  // Blue at 200, 100 proves the new order of the siblings: that quarter is blue, which the red
  // tint of the other sprite would turn black.
  const colors = ['nothing', 'blue', 'blue', 'nothing', 'nothing', 'nothing'];
  expect(await colorsAt(page, places)).toEqual(colors);
  // The picture of before, at half the size.
  expect(
    await colorsAt(page, [
      [188 + 25, 334 + 25],
      [188 + 100, 334 + 25],
    ]),
  ).toEqual(['red', 'red']);
  // Only after the context is back can the same places show the same colours.
  expect(await run(SCENES, 'loseContext')).toBe(true);
  expect(await colorsAt(page, places)).toEqual(colors);
});

test('nothing shows beside a notch, and pictures of the screen leave it out', async () => {
  const { page, run } = await pages.open();
  await run(SCENES, 'notched');
  expect(await colorsAt(page, quartersOf(75, 40 + 50))).toEqual(['red', 'green', 'blue', 'yellow']);
  expect(await colorsAt(page, quartersOf(225, 40))).toEqual(['nothing', 'nothing', 'blue', 'yellow']);
  // The picture starts at 188, 360 and is half the size: 25, 12 in it stands for 50, 24 below the
  // notch, in the red quarter.
  const inPicture: Place[] = [
    [188 + 25, 360 + 12],
    [188 + 50, 360 + 12],
    [188 + 25, 360 + 37],
    [188 + 50, 360 + 37],
  ];
  expect(await colorsAt(page, inPicture)).toEqual(['red', 'green', 'blue', 'yellow']);
});

test('a field shows in the picture that its camera takes, and not on the screen', async () => {
  const { page, run } = await pages.open();
  await run(SCENES, 'filmed');
  // A unit is 50 pixels wide in the picture, whose middle is at 188, 334. The unit shows there,
  // where it moved after the capture was asked for; before, it stood 100 pixels further left.
  const middles: Place[] = [
    [176, 322],
    [200, 322],
    [176, 346],
    [200, 346],
  ];
  expect(await colorsAt(page, middles)).toEqual(['red', 'green', 'blue', 'yellow']);
  expect(await colorsAt(page, quartersOf(375, 667))).toEqual(['nothing', 'nothing', 'nothing', 'nothing']);
});

test('rests while all that moves is covered', async () => {
  const { run } = await pages.open();
  // One answer each for opacity 255, 0 and 255 of the root.
  expect(await run(SCENES, 'drawsWhileMoving')).toEqual([true, false, true]);
});

test('takes Chinese letters only when they are chosen, and no more than fit', async () => {
  const { page, run } = await pages.open();
  await run(SCENES, 'editBox');
  await page.mouse.click(375, 667);
  const keyboard = await page.context().newCDPSession(page);
  // Letters still being composed are not yet text of the box.
  await keyboard.send('Input.imeSetComposition', { text: 'nihao', selectionStart: 5, selectionEnd: 5 });
  expect(await run(SCENES, 'typed')).toBe('');
  await keyboard.send('Input.insertText', { text: '你好' });
  expect(await run(SCENES, 'typed')).toBe('你好');
  // The box holds at most 3 letters and has 2, so only the first of these gets in.
  await keyboard.send('Input.insertText', { text: '世界' });
  expect(await run(SCENES, 'typed')).toBe('你好世');
  // As when a keyboard comes up.
  await page.setViewportSize({ width: 750, height: 1000 });
  // The box shrinks with the page, from 100 to 75 pixels, so its top is 37.5 above the new middle.
  // Polling gives the layout time to follow.
  await expect.poll(async () => (await page.locator('input').boundingBox())?.y).toBeCloseTo(500 - 37.5, 0);
  await page.mouse.click(100, 100);
  expect(await page.locator('input').count()).toBe(0);
});

test('plays sounds to their end, but not while they are paused or the player is away', async () => {
  const { page, run } = await pages.open();
  // Browsers keep a page silent until then.
  await page.mouse.click(10, 10);
  // The paused sound is resumed while the player is away, so it ends only after his return. The
  // endless and the stopped one never report an end.
  expect(await run(SCENES, 'sounds')).toEqual({
    afterPause: ['whole'],
    away: ['whole'],
    afterwards: ['whole', 'paused'],
  });
});

test('canvases that have measured many texts go: the browser keeps each of them as long', async () => {
  const { run } = await pages.open();
  expect(await run(SCENES, 'keepsCanvasAfter', 5000)).toBe(true);
  expect(await run(SCENES, 'keepsCanvasAfter', 20_000)).toBe(false);
});
