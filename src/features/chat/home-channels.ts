import { ChannelType } from '#state/public-def/chat';
import { decoded, getLocalStorage, setLocalStorage } from '#state/utils';

const KEY = 'chat_set_state';

/** In the order of the choices. */
const channels: readonly number[] = [
  ChannelType.WORLD,
  ChannelType.CROSS,
  ChannelType.FAMILY,
  ChannelType.NEWS,
  ChannelType.TEAM,
  ChannelType.SYSTEM,
];

/** Nothing stored means that all are on. */
export function chosenChannels(): boolean[] {
  const list = decoded<number[]>(getLocalStorage(KEY), []);
  return channels.map((_, i) => list.length === 0 || !!list[i]);
}

export function chooseChannels(chosen: readonly boolean[]): void {
  setLocalStorage(KEY, JSON.stringify(chosen.map(Number)));
}

/** Whether the home screen shows what is said there. */
export const isShownAtHome = (channel: number): boolean =>
  chosenChannels()[channels.indexOf(channel)] ?? true;
