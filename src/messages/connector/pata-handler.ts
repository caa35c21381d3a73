import { handler, route } from '#messages/handler';

/** The rotate tower. */
export const pataHandler = handler('connector.pataHandler', {
  onPataInfo: route(),
  onPataFight: route(),
});
