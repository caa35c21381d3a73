import { areaHandlers } from './area';
import { connectorHandlers } from './connector';
import { crossHandlers } from './cross';
import type { Values } from './fields';
import { fightHandlers } from './fight';
import type { Handler, stamp, status } from './handler';

type Known =
  | (typeof connectorHandlers)[number]
  | (typeof areaHandlers)[number]
  | (typeof crossHandlers)[number]
  | (typeof fightHandlers)[number];

type Handlers = { [H in Known as H['name']]: H['routes'] };

/** Every route that has a message: server, handler and method joined by dots. */
export type RouteName = { [H in keyof Handlers]: `${H}.${keyof Handlers[H] & string}` }[keyof Handlers];

type RouteOf<R extends RouteName> = R extends `${infer S}.${infer H}.${infer M}`
  ? `${S}.${H}` extends infer N extends keyof Handlers
    ? Handlers[N][M & keyof Handlers[N]]
    : never
  : never;

type Part<T, K extends string> = T extends Record<K, infer F> ? F : never;

/** The body that a route takes. */
export type RequestOf<R extends RouteName> = Values<Part<RouteOf<R>, 'request'> & typeof stamp>;

/** What a route answers; every field may be absent. */
export type ReplyOf<R extends RouteName> = Values<Part<RouteOf<R>, 'reply'> & typeof status>;

export const handlers: readonly Handler[] = [
  ...connectorHandlers,
  ...areaHandlers,
  ...crossHandlers,
  ...fightHandlers,
];

/** All routes, in the order of the tables. */
export function routeNames(): RouteName[] {
  return handlers.flatMap(({ name, routes }) =>
    Object.keys(routes).map(method => `${name}.${method}` as RouteName),
  );
}
