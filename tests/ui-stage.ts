import { vi } from 'vitest';
import { usePorts } from '#state/ports';
import { put, startStage } from '#state/testing/stage';
import type { ViewObject } from '#ui/views/view-object';
import { nameAssetFaults } from './game-bundles';
import { arrived, builtScene } from './ui-scene';

/** The player in front of the screen. */
export const PLAYER = 7;

/** The stage of the state, with the views of the game in place of what only remembers them. */
export async function startUiStage() {
  nameAssetFaults();
  const stage = startStage();
  stage.login({ playerInfo: { playerId: PLAYER, name: '星野', roleType: 1 } });
  const amounts: Record<number, number> = {};
  /** What was stored in the bag, as item and amount. */
  const stored: [itemId: number, amount: number][] = [];
  const role = {
    _roleData: { playerId: PLAYER, name: '星野', roleType: 1, equipSkinSet: {} },
    areaName: '一区',
    getTaskConditions: () => 0,
    getMainTask: () => undefined,
    needFinishNumTask: () => 0,
  };
  const bag = {
    getAmount: (id: number) => amounts[id] ?? 0,
    addPopNum: (itemId: number, amount: number) => void stored.push([itemId, amount]),
    resultData: (changes: { itemId: number; amount: number }[] = []) => {
      stored.push(...changes.map(({ itemId, amount }): [number, number] => [itemId, amount]));
    },
  };
  put({ role, bag });
  const manager = await builtScene();
  for (const layer of [manager.layer0, manager.layer1]) layer.setSize(750, 1334);
  usePorts({ ...stage.ports, viewManage: manager });
  const tips: string[] = [];
  vi.spyOn(manager, 'showTips').mockImplementation(text => void tips.push(text));
  return {
    ...stage,
    manager,
    amounts,
    stored,
    role,
    tips,
    /** Loads, fills and shows a view. */
    open: <View extends ViewObject>(path: string, fill: (view: View) => void = () => {}): Promise<View> =>
      arrived(
        new Promise<View>(resolve => {
          manager.shortLoad(path, (view: View) => {
            fill(view);
            void Promise.resolve(view.show()).then(() => resolve(view));
          });
        }),
      ),
  };
}

export type UiStage = Awaited<ReturnType<typeof startUiStage>>;
