/** Milliseconds between two looks at the device's clock, and what no wait between them can be. */
const LOOK = 1000;
const LEAP = 5 * LOOK;

/**
 * For hosts that have no other clock than the device's, which its owner can set: milliseconds that run on when he does.
 * While the program is suspended, they stand still.
 */
export function steadyClock(): () => number {
  let passed = 0;
  let last = Date.now();
  const now = () => {
    const step = Date.now() - last;
    last += step;
    if (step > 0 && step < LEAP) passed += step;
    return passed;
  };
  setInterval(now, LOOK);
  return now;
}
