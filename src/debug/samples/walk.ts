/*
 * Places the player's hero among other figures on a walking ground and keeps those others moving.
 * Each sample chooses positions and passes them to one function, which shows the view, sets up the
 * hero and lets the others enter. Afterwards the figures are sent about, either to random points
 * of the ground or, in the quiz, between the places of the crowd. The figures must have entered
 * before this, since only those present at that moment are set going.
 */
import type { Vec2 } from '#engine/vec3';
import { playerData } from '#state/player-data';
import type { ViewObject } from '#ui/views/view-object';
import type { MapFigure } from '#ui/walk/map-figure';
import { WalkGround } from '#ui/walk/walk-ground';
import type { Samples } from '../samples';

const names = ['云朵', '小山', '月影', '青柠', '追风少年', '雷霆老王', '木槿', '风筝', '阿澈', '晨星'];
/**
 * Six careers against ten names: a pairing comes back only after 30 figures, so in a crowd of 40
 * the figure at index 30 matches the one at index 0.
 */
const careers = [1, 11, 20, 4, 15, 23];

/** Seconds until those who were placed begin to move. */
const PAUSE = 4;

/** The player's hero with his pet among others. */
async function fill(
  view: ViewObject,
  own: Vec2,
  others: readonly Vec2[],
  isCrowd = false,
): Promise<WalkGround> {
  // The ground is looked up only once the view has been shown.
  await view.show();
  const ground = view.node.getComponentInChildren(WalkGround)!;
  const hero = ground.placeHero(own);
  const { roleType = 1, equipSkinSet } = playerData.role._roleData;
  hero.loadModel(playerData.getNewModel(roleType, equipSkinSet));
  hero._setRoleName('星野旅人', 1);
  hero.speed = 260;
  // The hero goes without a pet in a crowd, where the others are nameless as well.
  if (!isCrowd) hero.setPet(11_117);
  // Set before anyone enters, so it already holds for the first figure.
  ground.crowd.isNameless = isCrowd;
  for (const [i, place] of others.entries()) {
    const name = names[i % names.length]!;
    // Ids count up from 9001, so no two figures of one call share an id.
    ground.crowd.enter({ id: 9001 + i, name, role_type: careers[i % careers.length]! }, place);
  }
  return ground;
}

/** From time to time each goes to another place. */
function wander(figure: MapFigure, anywhere: () => Vec2): void {
  // The next walk is scheduled from the callback of the last, so walks follow one another instead
  // of piling up at a fixed interval. Pauses between them last from 0 to just under 4 seconds.
  const goOn = () =>
    figure.walkTo(anywhere(), undefined, () => figure.scheduleOnce(goOn, Math.random() * PAUSE));
  // The first walk begins 4 to 8 seconds after the start, at a different moment for each figure,
  // so they do not all set off together.
  figure.scheduleOnce(goOn, PAUSE + Math.random() * PAUSE);
}

function wanderAbout({ crowd, from, to }: WalkGround): void {
  // Gives low up to, but not including, high.
  const between = (low: number, high: number) => low + Math.random() * (high - low);
  for (const figure of crowd.figures)
    wander(figure, () => ({ x: between(from[0], to[0]), y: between(from[1], to[1]) }));
}

/** Rows of a crowd on one half of the stage, from the back. */
function half(side: -1 | 1): Vec2[] {
  // The counts add up to 20 places a side. For side 1, row 1, i = 1 the place is x = 50 + 62 + 24
  // = 136 and y = 6 - 74 - 18 = -86; side -1 mirrors x to -136. Odd rows shift outwards and odd
  // columns sit lower, which breaks up the grid.
  return [3, 4, 5, 4, 4].flatMap((count, row) =>
    Array.from({ length: count }, (_, i) => ({
      x: side * (50 + i * 62 + (row % 2) * 24),
      y: 6 - row * 74 - (i % 2) * 18,
    })),
  );
}

export default {
  'samples/grounds': async (view: ViewObject) => {
    const places: [number, number][] = [
      [-210, -206],
      [214, -206],
      [-170, -330],
      [176, -330],
      [4, 96],
      [-130, 40],
      [140, 40],
      [-560, -200],
      [620, -240],
    ];
    const ground = await fill(
      view,
      { x: 0, y: -345 },
      places.map(([x, y]) => ({ x, y })),
    );
    // With fewer than three figures nobody speaks.
    ground.crowd.figures[2]?.speech.say('宝箱开了！', 60);
    wanderAbout(ground);
  },
  'samples/boss': async (view: ViewObject) => {
    const places: [number, number][] = [
      [-290, -100],
      [-180, -250],
      [130, -330],
      [300, -210],
      [290, 30],
    ];
    const ground = await fill(
      view,
      { x: -40, y: -330 },
      places.map(([x, y]) => ({ x, y })),
    );
    wanderAbout(ground);
  },
  'samples/quiz': async (view: ViewObject) => {
    // The 40 places serve twice, as starting positions and as the later destinations.
    const places = [...half(-1), ...half(1)];
    const { crowd } = await fill(view, { x: -110, y: -320 }, places, true);
    // The index runs from 0 to 39, so a place is always found. Nothing keeps two figures from
    // choosing the same one.
    for (const figure of crowd.figures)
      wander(figure, () => places[Math.floor(Math.random() * places.length)]!);
  },
} satisfies Samples;
