import { stamp, status } from './handler';
import { MessageType } from './message-type';
import { pushes } from './pushes';
import { FishInfo } from './records/fish';
import { handlers } from './routes';

export type Protos = Record<string, MessageType>;

/** A route's message is named like the route, without its dots. */
export function normalizeRoute(route: string): string {
  return route.replaceAll('.', '');
}

/** Version of the message definitions, told to the server in the handshake. */
export function getProtosVersion(): number {
  return 10001;
}

/** Requests by message name. */
export const clientProtos: Protos = { FishInfo };

/** Replies by the message name of their route, and pushes by their own. */
export const serverProtos: Protos = {};

for (const { name, routes } of handlers) {
  for (const [method, { request, reply }] of Object.entries(routes)) {
    const message = normalizeRoute(`${name}.${method}`);
    clientProtos[message] = new MessageType(message, { ...request, ...stamp });
    serverProtos[message] = new MessageType(message, { ...reply, ...status });
  }
}
for (const [name, fields] of Object.entries(pushes)) serverProtos[name] = new MessageType(name, fields);
