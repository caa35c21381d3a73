/*
 * Runs the groups of benchmarks one after another and prints a table for each. A group loads its
 * module when its turn comes, measures, and turns the results into lines that set one value
 * against another. An error is printed and the next group still runs.
 */
import { built } from './built';

interface Line {
  what: string;
  ours: string;
  against: string;
  /** What counts: times differ from machine to machine. */
  ratio: number;
}

/**
 * Keeps three significant digits whatever the size: 1234.5 becomes 1230 and 0.012345 becomes
 * 0.0123.
 */
const round = (value: number) => Number(value.toPrecision(3));

/**
 * The ratio comes from the unrounded values: 2 ms against 4 ms gives 0.5. Where both are costs,
 * below 1 means that the first is lower.
 */
const line = (what: string, ours: number, other: number, unit: string): Line => ({
  what,
  ours: `${round(ours)} ${unit}`,
  against: `${round(other)} ${unit}`,
  ratio: round(ours / other),
});

/** Each loads only what it measures, so that one that fails leaves the others standing. */
const groups: Record<string, () => Promise<Line[]>> = {
  async 'messages, against protobufjs'() {
    const { benchMessages } = await built<typeof import('./messages')>('tests/bench/messages.ts');
    return benchMessages().map(({ name, ours, theirs }) => line(name, ours, theirs, 'µs'));
  },
  async tables() {
    const { benchTables } = await import('./tables');
    const { parsing, lookUps } = await benchTables();
    // The ratio of many to few tells how a look-up grows with its table: near 1 if size does not
    // matter, towards 100 if it goes through the rows.
    const { few, many } = lookUps;
    return [
      line('read in pieces, against at once', parsing.inPieces, parsing.atOnce, 'ms'),
      line('longest pause while reading, against a frame', parsing.longestWait, 1000 / 60, 'ms'),
      ...(['items', 'windowTips', 'looks'] as const).map(name =>
        line(`look-up in ${name}, against a 100th of the rows`, many[name], few[name], 'ns'),
      ),
    ];
  },
  async fights() {
    const { benchFights } = await built<typeof import('./fights')>('tests/bench/fights.ts');
    // Set against 1, the ratio is the value itself, and here more is better, unlike in lines that
    // compare costs.
    const { secondsPerSecond } = await benchFights();
    return [line('time fought, against the time it takes', secondsPerSecond, 1, 's')];
  },
  async 'home screen of a player who comes back'() {
    const { benchHome } = await import('./home');
    const { program, home, pictures, all } = await benchHome();
    return [
      line('until it shows, against the start of the program', home, program, 'ms'),
      line('sheets of pictures, against all', pictures.sheets, all.sheets, ''),
      line('their textures, against all', pictures.megabytes, all.megabytes, 'MB'),
    ];
  },
  async 'frame of a fight with 40 units'() {
    const { benchDrawing } = await import('./drawing');
    // Both parts are set against their sum, so the two ratios add up to about 1: 2 ms of drawing
    // and 6 ms of game give 0.25 and 0.75.
    const { drawing, game } = await benchDrawing();
    return [
      line('drawing, against the whole frame', drawing, drawing + game, 'ms'),
      line('the game itself, against the same', game, drawing + game, 'ms'),
    ];
  },
  async 'frames that features have set up, against 8 ms'() {
    const { benchScenes } = await import('./drawing');
    const times = [...(await benchScenes())];
    return times.map(([name, { drawing, game }]) => line(name, drawing + game, 8, 'ms'));
  },
  async 'painter, against PixiJS'() {
    const { benchPainter } = await import('./painter');
    const { sprites, stillTree, rows, labels } = await benchPainter();
    return [
      line('frame with 10,000 moving sprites, against bare ones', sprites.ours, sprites.pixi, 'ms'),
      line('frame of a still tree, against a 100th of its nodes', stillTree.large, stillTree.small, 'µs'),
      line('panel of 200 rows opened, against @pixi/layout', rows.ours.open, rows.layout.open, 'ms'),
      line('the same panel scrolled', rows.ours.scroll, rows.layout.scroll, 'ms'),
      line('left by 200 labels opened 100 times, against bare ones', labels.ours, labels.pixi, 'kB'),
    ];
  },
};

// The game tells what happens in it.
console.info = () => {};

for (const [group, measure] of Object.entries(groups)) {
  console.log(`\n${group}`);
  try {
    // The description becomes the key of the row, so it has to be unique within a group; of two
    // equal ones only the later would show.
    console.table(Object.fromEntries((await measure()).map(({ what, ...numbers }) => [what, numbers])));
  } catch (error) {
    console.error(error);
    // Sets the code without leaving, so that later groups still run and the process yet ends as
    // failed.
    process.exitCode = 1;
  }
}
