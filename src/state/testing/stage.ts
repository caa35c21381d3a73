import { vi } from 'vitest';
import '#engine/components';
import { Node } from '#engine/node';
import { useClock } from '#startup/clock';
import { gameApi, type LoginReply, MsgCode, type Result } from '#startup/game-api';
import { copyTables } from '../../../tools/tables/read-tables';
import { core } from '../core';
import { plugIn } from '../feature';
import { playerData } from '../player-data';
import { type OpenedView, usePorts, type ViewManage } from '../ports';
import { TaskConditionType } from '../public-def/tasks';
import { sysData } from '../sys-data';

// Unless the whole game is there.
if (!sysData.isPlugged('sysItem')) plugIn(core);

/** A condition that always holds, and one that never does. */
export const MET = [TaskConditionType.system_onlineMinute, 0];
export const UNMET = [TaskConditionType.system_onlineMinute, 1440];

/** 1 May 2024, 12:00 on the server. */
export const NOON = 1_714_536_000;

type Call = [method: string, ...args: unknown[]];

export interface SeenView {
  path: string;
  calls: Call[];
}

/** Takes any call and any value, and remembers the calls. */
function dummyView(path: string): { seen: SeenView; view: OpenedView } {
  const calls: Call[] = [];
  const members: Record<string | symbol, unknown> = { node: new Node(path) };
  const view = new Proxy(members, {
    get: (_, name) =>
      name in members ? members[name] : (...args: unknown[]) => calls.push([String(name), ...args]),
  });
  return { seen: { path, calls }, view: view as unknown as OpenedView };
}

type Answer = Partial<Result<object>> | undefined;

/**
 * The state with the tables of the game, a clock by hand, and in place of the view manager and the server something
 * that remembers what it was asked.
 */
export function startStage() {
  let time = NOON * 1000;
  useClock({ wall: () => time, steady: () => time });
  const seen = {
    tips: [] as string[],
    views: [] as SeenView[],
    overlay: false,
    openNames: [] as string[],
    requests: [] as [route: string, body: object][],
    scenes: 0,
  };
  const open = (path: string, loaded: (view: never) => void) => {
    const { seen: entry, view } = dummyView(path);
    seen.views.push(entry);
    loaded(view as never);
  };
  const viewManage: ViewManage = {
    valid: true,
    startShortLoad() {
      seen.overlay = true;
    },
    endShortLoad() {
      seen.overlay = false;
    },
    netLoad: () => {},
    shortLoad: open,
    open: (path, fill?: (view: never) => unknown) =>
      open(path, (view: OpenedView) => {
        fill?.(view as never);
        view.show();
      }),
    loadBundle: (bundle, path, loaded) => open(`${bundle}:${path}`, loaded),
    errands: { mayOpen: () => true, insist: show => show() },
    whenAllSeen: then => then(),
    getViewByName: name => (seen.openNames.includes(name) ? dummyView(name).view : null),
    getViewCount: () => 1,
    closeAllView: () => void seen.tips.push('all closed'),
    showTips: text => void seen.tips.push(text),
    showTips1: (...tip) => void seen.tips.push(JSON.stringify(tip)),
  };
  const ports = {
    gameVersion: 'v1',
    viewManage,
    loadMainScene: async () => {
      seen.scenes++;
      return true;
    },
  };
  usePorts(ports);

  const answers = new Map<string, Answer>();
  vi.spyOn(gameApi, 'request').mockImplementation((async (
    route: string,
    body: object,
    callback?: (result: Answer) => void,
  ) => {
    seen.requests.push([route, body]);
    const answer = answers.get(route) ?? { code: MsgCode.TIME_OUT, msg: 'time out' };
    callback?.(answer);
    return answer;
  }) as never);

  sysData.init(copyTables());

  return {
    ...seen,
    seen,
    ports,
    /** What the server replies on a route from now on; without it, requests time out. */
    reply: (route: string, data: object) => void answers.set(route, { code: MsgCode.OK, data }),
    refuse: (route: string, errorCode = 500) =>
      void answers.set(route, { code: MsgCode.ERROR, data: { errorCode } }),
    /** Seconds. */
    wait(seconds: number) {
      time += seconds * 1000;
    },
    login: (login: LoginReply = {}) => playerData.init({ curServerTime: NOON, ...login }),
  };
}

/** Members that a feature would have brought. */
export function put(holders: Record<string, unknown>): void {
  Object.assign(playerData, holders);
}

export function putTables(accessors: Record<string, unknown>): void {
  Object.assign(sysData, accessors);
}
