/*
 * Exercises the helpers that features and views share, from paging and scrolling to the player's
 * profile on the host. Every test gets a new stage and an empty scene, and console output is
 * muted. Views and requests are not real: the stage records them, and the tests compare the
 * records. The profile tests also swap the host and the loader of the box, so they must set both
 * up before they ask.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { ScrollView } from '#engine/ui/scroll-view';
import type { Outcome } from '#host/answer';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import type { HostSettings, UserInfo } from '#host/services';
import { weChatHost } from '#host/wechat';
import { gameApi } from '#startup/game-api';
import { weChatStandIn } from '#tests/hosts/wechat';
import { PageData } from './page-data';
import { NOON, put, startStage } from './testing/stage';
import * as Utils from './utils';

let stage: ReturnType<typeof startStage>;
beforeEach(() => {
  stage = startStage();
  game.loadScene('test');
  for (const level of ['info', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  useHost(browserHost());
});

/**
 * The position is relative to the parent, so offsets add up through nested nodes.
 */
function nodeIn(parent: Node, width: number, height: number, x = 0, y = 0): Node {
  const node = new Node();
  node.setSize(width, height);
  node.setPosition(x, y);
  parent.addChild(node);
  return node;
}

it('pages through a list', () => {
  const page = new PageData(1, 10);
  expect(page.getPageIndex()).toEqual({ startPos: 0, endPos: 9 });
  page.nextPage();
  expect(page.getPageIndex()).toEqual({ startPos: 10, endPos: 19 });
  page.pageFinish = true;
  // A reset goes back to the given page, takes the new size and clears the mark of the last page.
  page.reset(1, 5);
  expect([page.getPageIndex(), page.pageFinish]).toEqual([{ startPos: 0, endPos: 4 }, false]);
});

it('tells which edges of the screen a node passes', () => {
  // The visible area is 750 wide and 1334 high.
  const node = nodeIn(game.scene, 100, 200, 20, 1300);
  // Positive values lie beyond the edge. The node is centred on (20, 1300), so its top is at 1400,
  // 66 above 1334, and its left side at -30.
  expect(Utils.checkIfNodeInScreen(node)).toMatchObject({
    top: true,
    bottom: false,
    left: true,
    right: false,
    outTop: 66,
    outBottom: -1200,
    outLeft: 30,
    outRight: -680,
  });
});

it('scrolls a list to a node', () => {
  const view = nodeIn(game.scene, 300, 400, 200, 600);
  const content = nodeIn(view, 300, 2000);
  content.setAnchor(0.5, 1);
  content.setPosition(0, 200);
  // The row sits 20 below the centre of a holder that is 900 below the top of the content, which
  // makes the offset 920.
  const row = nodeIn(nodeIn(content, 300, 100, 0, -900), 50, 50, 0, -20);
  const list = view.addComponent(ScrollView, { content });
  Utils.scrollToTarget(row, list);
  for (let i = 0; i < 40; i++) game.step(0.02);
  expect(list.offset.y).toBeCloseTo(920);
});

it('lets the first of repeated taps through, with its arguments and its object', () => {
  const seen: unknown[] = [];
  // A plain function, not an arrow, because the test checks that the object reaches it as this.
  const button = {
    name: 'b',
    tap: Utils.debounce(function (this: { name: string }, count: number) {
      seen.push([this.name, count]);
    }),
  };
  button.tap(1);
  button.tap(2);
  stage.wait(0.29);
  // 0.29 s after the first tap is still too early, 0.31 s is enough. The blocked tap does not
  // start the wait again.
  button.tap(3);
  stage.wait(0.02);
  button.tap(4);
  expect(seen).toEqual([
    ['b', 1],
    ['b', 4],
  ]);
});

it('counts the days of a running activity', () => {
  // Opened exactly one day ago, activity 7 is on its second day; the unknown 8 gives 0.
  put({ activityData: { activityOpenTimeMap: new Map([[7, NOON - 86_400]]) } });
  expect([7, 8].map(Utils.getActivityOpenDay1)).toEqual([2, 0]);
});

it('copies records and lists, and shares the rest', () => {
  const node = new Node();
  const value = { list: [{ a: 1 }, null], node };
  const copy = Utils.deepCopy(value);
  expect(copy).toEqual(value);
  // A change in the copied row must not reach the original, while the node stays the same object
  // in both.
  copy.list[0]!.a = 2;
  expect([value.list[0], copy.node]).toEqual([{ a: 1 }, node]);
  expect(Utils.shuffleArray([1, 2, 3]).sort()).toEqual([1, 2, 3]);
});

it('opens the help window that the text needs', () => {
  // An id of 0 opens no window, so only the call with 7 leaves a view, filled before it is shown.
  Utils.openHelpWindow(0);
  Utils.openHelpWindow(7);
  expect(stage.views).toEqual([{ path: 'view/home/common/help_window', calls: [['initData', 7], ['show']] }]);
});

describe('details of another player', () => {
  const DETAIL = 'area.areaHandler.getPlayerDetailShow';

  it('are asked for and shown', () => {
    stage.reply(DETAIL, { friendRelate: 1 });
    // Nothing is awaited: the mocked request runs the callback before it returns.
    gameApi.setApi.getPlayerDetailInfo(7);
    expect(stage.requests).toEqual([[DETAIL, { targetId: 7, serverId: 0 }]]);
    expect(stage.views).toEqual([
      { path: 'view/playerDetailInfo', calls: [['show'], ['initView', { friendRelate: 1 }]] },
    ]);
    expect(stage.seen.overlay).toBe(false);
  });

  it('open nothing without a player or an answer', () => {
    gameApi.setApi.getPlayerDetailInfo(0, 1);
    expect(stage.requests).toEqual([]);
    // No reply is set for the route, so the request times out; the loading overlay must still be
    // gone.
    gameApi.setApi.getPlayerDetailInfo(7, 1);
    expect([stage.views, stage.seen.overlay]).toEqual([[], false]);
  });
});

describe('profile on the host', () => {
  const profile: UserInfo = { nickName: '冒险者' };

  /** The host's button lies over that of our box; what `tap` answers is the player's. */
  function startHost(isGranted: boolean) {
    const { api } = weChatStandIn();
    const button = { tap: (_: object) => {}, style: {}, destroyed: 0 };
    useHost(
      weChatHost({
        ...api,
        getSetting: ({ success }: Outcome<HostSettings>) =>
          success?.({ authSetting: { 'scope.userInfo': isGranted } }),
        createUserInfoButton: ({ style }) => {
          button.style = style;
          return {
            // Keeps the handler, so that a test can play the player's tap with an answer of its
            // choice.
            onTap: tap => Object.assign(button, { tap }),
            destroy: () => void button.destroyed++,
          };
        },
      }),
    );
    return button;
  }

  function provideBox() {
    const node = nodeIn(game.scene, 400, 300);
    const place = nodeIn(game.scene, 95, 45, 375, 667);
    const box = {
      node,
      btnTxt2: { node: nodeIn(place, 10, 10) },
      init() {},
      show() {},
      close: () => node.destroy(),
    };
    // The ports hold this same object, so the new loader works at once, but only for requests made
    // after it.
    stage.ports.viewManage.shortLoad = (_path: string, loaded: (view: never) => void) => loaded(box as never);
    return box;
  }
  // Lets waiting promises run first, so that the host's button exists before a test looks at it.
  const settled = () => new Promise(setImmediate);

  it('is there at once when the player has agreed before, and nowhere else', async () => {
    expect(await Utils.getWxUserInfo()).toBeNull();
    startHost(true);
    expect(await Utils.getWxUserInfo()).toMatchObject(profile);
  });

  it.each([
    ['agrees', { userInfo: profile }, profile],
    ['refuses', { errMsg: 'deny' }, null],
  ])('comes when the player %s', async (_, answer, result) => {
    const button = startHost(false);
    provideBox();
    const asked = Utils.getWxUserInfo();
    await settled();
    // The host's screen is 390 wide, ours 750 and 1334 high.
    expect(button.style).toMatchObject({ width: 52, left: 169 });
    // Lengths shrink by 390 / 750 = 0.52. A button of 100 by 50 around (375, 667) starts at 325 *
    // 0.52 = 169 from the left and 642 * 0.52 = 333.84 from the top.
    expect((button.style as { top: number }).top).toBeCloseTo(((1334 - 50) / 2) * (390 / 750));
    button.tap(answer);
    expect(await asked).toEqual(result);
    game.step(0.02);
    expect(button.destroyed).toBe(1);
  });

  it('is not waited for when the box is closed', async () => {
    const button = startHost(false);
    const box = provideBox();
    const asked = Utils.getWxUserInfo();
    await settled();
    // No tap ever comes, so closing must itself settle the request with null and remove the host's
    // button.
    box.close();
    game.step(0.02);
    expect([await asked, button.destroyed]).toEqual([null, 1]);
  });
});
