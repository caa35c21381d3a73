import { type HostError, refused } from './answer';
import type { Socket, SocketEvents } from './host';

interface HostSocket {
  send(data: Uint8Array): void;
  close(): void;
}

/** The same course of events on every host: open, messages, perhaps one error, one close. */
export function guardedSocket(events: SocketEvents, connect: (events: SocketEvents) => HostSocket): Socket {
  let state: Socket['state'] = 'connecting';
  let socket: HostSocket | undefined;

  const lose = () => {
    if (state === 'closed') return;
    state = 'closed';
    events.close();
  };
  const fail = (error: HostError) => {
    if (state === 'closed') return;
    events.error(error);
    lose();
  };

  try {
    socket = connect({
      open() {
        // Some hosts cannot end a connection before it stands, and allow only a few at a time.
        if (state === 'closed') socket?.close();
        if (state !== 'connecting') return;
        state = 'open';
        events.open();
      },
      message(data) {
        if (state === 'open') events.message(data);
      },
      error: fail,
      close: lose,
    });
  } catch (error) {
    // The caller has no socket to compare with yet.
    setTimeout(() => fail(refused(error).error), 0);
  }

  return {
    get state() {
      return state;
    },
    send: data => socket?.send(data),
    close() {
      if (state === 'closed') return;
      state = 'closed';
      socket?.close();
    },
  };
}
