import { BossEvent } from '#battle/effects/clip-relays';
import { resize, setEffectSpeed } from '#battle/effects/placing';
import { clipsOf } from '#engine/motion/node-animation';
import type { Node } from '#engine/node';
import { beginLoad } from '#state/latest-load';
import { sysData } from '#state/sys-data';
import { loadUItBossModel, loadUItBossStartEffect, playParticles, setLayer } from '#state/utils';

/** Of a model and an effect for fights, to the units of the interface. */
const MODEL_SCALE = 100;

/** Stands in for whoever was there. False if he has come too late. */
function takePlace(model: Node, monsterId: number, holder: Node, isWanted: () => boolean): boolean {
  if (holder.ending || !isWanted()) {
    model.destroy();
    return false;
  }
  holder.destroyAllChildren();
  setLayer(model, holder);
  holder.addChild(model);
  model.setScale((rowOf(monsterId)?.scale[0] ?? 1) * MODEL_SCALE);
  clipsOf(model)?.play('idle');
  return true;
}

/** The boss in place of whoever stood there, moving. */
export async function showBoss(monsterId: number, holder: Node): Promise<void> {
  const isWanted = beginLoad(holder);
  const model = await loadUItBossModel(monsterId);
  if (model) takePlace(model, monsterId, holder, isWanted);
}

const rowOf = (monsterId: number) =>
  sysData.sysWildBoss.getWildBossModelConfigByName(
    sysData.sysMonster.findMonsterById(monsterId)?.modle ?? '',
  );

/** The same for the list, where each boss has a place and a size of its own and shows how it comes. */
export async function updateWildBossModel(monsterId: number, holder: Node): Promise<void> {
  const isWanted = beginLoad(holder);
  // Nobody stands under the name of another one.
  holder.destroyAllChildren();
  const [model, effect] = await Promise.all([loadUItBossModel(monsterId), loadUItBossStartEffect(monsterId)]);
  if (!model || !takePlace(model, monsterId, holder, isWanted)) {
    effect?.destroy();
    return;
  }
  const row = rowOf(monsterId);
  if (row) {
    const [x, y, z] = row.scale;
    model.setPosition(...row.pos);
    model.setScale(x * MODEL_SCALE, y * MODEL_SCALE, z * MODEL_SCALE);
  }
  if (!effect) return;
  setLayer(effect, holder);
  resize(effect, MODEL_SCALE);
  setEffectSpeed(effect, 2);
  holder.addChild(effect);
  playParticles(effect);
  const marks = effect.getComponent(BossEvent);
  if (!marks) return;
  const enter = (clip: string) => {
    if (!model.valid) return;
    model.active = true;
    clipsOf(model)?.play(clip);
  };
  model.active = false;
  marks.onStageEventHandler = () => enter('start');
  marks.onStageEndEventHandler = () => {
    enter('idle');
    effect.destroy();
  };
}
