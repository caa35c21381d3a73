import { onTestFinished, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { HomeView } from '#ui/home/home-view';
import { HomeInfo } from '#ui/home/info/home-info';
import { startPlay } from './play/bench';

/** The player at the home screen, as if all features were there and open. `give` adds what they would bring. */
export async function startHomeStage() {
  const play = await startPlay();
  // Until what the start of the game asks for has come.
  await play.run(1);
  const node = play.find('homeView')!;
  const mocks = [
    vi.spyOn(resources, 'has').mockReturnValue(true),
    vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true),
    // For the server they are closed, and it refuses.
    vi.spyOn(gameApi.loginRequestApi, 'requestOpened').mockResolvedValue(),
    vi.spyOn(gameApi, 'catchUp').mockReturnValue(),
  ];
  onTestFinished(() => {
    for (const mock of mocks) mock.mockRestore();
  });
  const view = node.getComponent(HomeView)!;
  view.updateHomeviewBtn();
  return {
    play,
    view,
    info: node.getComponent(HomeInfo)!,
    role: playerData.role._roleData,
    /** Holders of the player's state. What else they are asked they deny. */
    give(holders: Record<string, object>): void {
      for (const [name, members] of Object.entries(holders))
        Object.assign(playerData, { [name]: denying(members) });
    },
    /** Members of accessors of tables, for this test. The others stay as they are. */
    giveTables(accessors: Record<string, object>): void {
      const before = Object.keys(accessors).map(name => [name, Reflect.get(sysData, name)] as const);
      for (const [name, accessor] of before)
        Object.assign(sysData, { [name]: Object.assign(Object.create(accessor ?? null), accessors[name]) });
      onTestFinished(() => void Object.assign(sysData, Object.fromEntries(before)));
    },
  };
}

function denying(members: object): object {
  const get = (_: object, name: string) => (name in members ? Reflect.get(members, name) : () => false);
  return new Proxy(members, { get: get as never });
}

export type HomeStage = Awaited<ReturnType<typeof startHomeStage>>;
