import { GameRoute } from '#messages/game-route';
import { PinusEventCode, PinusSocket } from './connection/pinus-socket';
import { type Overlays, ports } from './connection/ports';
import { limit } from './connection/timers';
import type { AreaData } from './game-api';

const PATIENCE = 6000;

/** Without a scene, a connection that fails does not come back. */
const UNSEEN: Overlays = { valid: false, startShortLoad() {}, endShortLoad() {}, netLoad() {} };

/** The port follows. */
export function addressOf({ host }: AreaData): string {
  const base = ports.getWsSocketUrl();
  // A named host stands before many servers, told apart by their path.
  return base.includes('com') ? `${base}/${host || 'game_server'}/` : base;
}

/** Whether the area lets the player in: asked by a login on a connection of its own, so that a running game goes on. */
export function isAdmitted(area: AreaData): Promise<boolean> {
  const { id: userId = 0, token = '' } = ports.getUserData() ?? {};
  const { serverId, connPort } = area;
  const socket = new PinusSocket(UNSEEN, () => token);
  return new Promise(resolve => {
    const end = (isIn: boolean) => {
      stopWaiting();
      socket.exit();
      resolve(isIn);
    };
    const stopWaiting = limit(PATIENCE, () => end(false));
    socket.eventCallback = code => code === PinusEventCode.EVENT_CLOSE && end(false);
    socket.readyCallback = () => {
      const login = { userId, token, serverId };
      socket.request(GameRoute.connector_loginHandler_login, login, ({ errorCode }) => end(!errorCode));
    };
    socket.connect(`${addressOf(area)}${connPort}`);
  });
}
