import { settings } from '#settings';
import { pe_sdkStatus } from '../platform/definitions';

/**
 * Hosts of the web server. That of `dev` ends where the port begins; one that ends in a slash serves everything on one
 * port, told apart by the path. The test login puts the player's choice here.
 */
export const SERVER_DOMAIN: Record<pe_sdkStatus, string> = { ...settings.webServers };

const SECURE: readonly pe_sdkStatus[] = [pe_sdkStatus.corvane, pe_sdkStatus.pre, pe_sdkStatus.test];

export function webServerUrl(status: pe_sdkStatus): string {
  const domain = SERVER_DOMAIN[status];
  if (status === pe_sdkStatus.dev) return `http://${domain}3001/`;
  return `${SECURE.includes(status) ? 'https' : 'http'}://${domain}/web_server/`;
}

/** The request layer adds the area's path and the port. */
export function gameSocketUrl(status: pe_sdkStatus): string {
  const domain = SERVER_DOMAIN[status];
  const path = domain.endsWith('/') ? 'game_server/' : '';
  return `${SECURE.includes(status) ? 'wss' : 'ws'}://${domain}${path}`;
}
