/*
 * Checks how `divide` spreads files over parts and when it refuses a package. The limits are a few
 * kilobytes, so that sums can be followed by hand; they are given in KB, while all sizes go in as
 * bytes.
 */
import { describe, expect, test } from 'vitest';
import { divide } from './divide';

const KB = 1024;
const limits = { main: 4, part: 4, total: 12 };
type Sizes = Record<string, number>;

test('a bundle that is too large for a part goes on in others; what comes first lies alone', () => {
  const sizes = {
    'main/a.json': KB,
    'resources/a.png': 3 * KB,
    'resources/b.png': 2 * KB,
    'resources/c.png': KB,
    'data/a.json': KB,
  };
  // Files are placed from the smallest up: c and b make 3 KB, and a would make 6 of 4, so it opens
  // `resources_2`.
  expect(Object.fromEntries(divide(sizes, { main: 3 * KB }, limits))).toEqual({
    main: ['main/a.json'],
    resources: ['resources/c.png', 'resources/b.png'],
    resources_2: ['resources/a.png'],
    data: ['data/a.json'],
  });
  // Here c may not join b, though both would fit; with a it fills `resources_2` to exactly 4 KB,
  // which is still allowed.
  expect(Object.fromEntries(divide(sizes, {}, limits, ['resources/b.png']))).toEqual({
    main: ['main/a.json'],
    resources: ['resources/b.png'],
    resources_2: ['resources/c.png', 'resources/a.png'],
    data: ['data/a.json'],
  });
});

describe('a package that the host would refuse is an error', () => {
  test.each<{ code: Sizes; files: Sizes; error: string }>([
    { code: { main: 4 }, files: { 'main/a.json': 1 }, error: 'the main package has 5 KB of 4 KB' },
    { code: { features: 5 }, files: {}, error: 'the features package has 5 KB of 4 KB' },
    { code: {}, files: { 'data/a.json': 5 }, error: 'data/a.json alone has 5 KB of 4 KB' },
    {
      code: { main: 4 },
      files: { 'data/a.json': 4, 'data/b.json': 4, 'data/c.json': 1 },
      error: 'has 13 KB of 12 KB',
    },
  ])('$error', ({ code, files, error }) => {
    const inBytes = (sizes: Sizes) =>
      Object.fromEntries(Object.entries(sizes).map(([name, size]) => [name, size * KB]));
    expect(() => divide(inBytes(files), inBytes(code), limits)).toThrow(error);
  });
});
