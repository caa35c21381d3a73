import { resources } from '#engine/bundles';
import type { Component } from '#engine/component';
import { FIELD_UNIT } from '#engine/field/projection';
import { clipsOf } from '#engine/motion/node-animation';
import { ParticleView } from '#engine/motion/particles';
import { SpineView } from '#engine/motion/spine';
import { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { Visual } from '#engine/ui/visual';
import { CCError } from '#startup/cc-log';
import { DRD } from '../drd';
import { beginLoad } from '../latest-load';
import { ModelObject } from '../model-object';
import type { ModelLook } from '../player/looks';
import { ports } from '../ports';
import { instanceOf } from '../prefab-manage';
import { sysData } from '../sys-data';
import { setLayer } from './sprites';

/** What the fight's components of heroes offer to the code that dresses them. */
export interface HeroUnit extends Component {
  /** 1 sword, 2 mage, 3 gun, 0 none of them. */
  otype: number;
  updateWeapon(look: string): void;
  updateHalo(look: string): void;
  updateGodEquip(look: string): void;
  updateWing(look: string): void;
}

/** A new node that keeps its prefab loaded. */
async function loadInstance(path: string): Promise<Node | Error> {
  const prefab = await resources.load('prefab', path);
  return prefab instanceof Error ? prefab : instanceOf(prefab);
}

/** The new node in place of all that the holder held; null when it cannot be loaded or is no longer wanted. */
async function fillHolder(path: string, holder: Node): Promise<Node | null> {
  const isWanted = beginLoad(holder);
  const node = await loadInstance(path);
  if (node instanceof Error) {
    CCError(node.message, path);
    return null;
  }
  if (holder.ending || !isWanted()) {
    node.destroy();
    return null;
  }
  holder.destroyAllChildren();
  place(node, holder);
  return node;
}

function place(node: Node, holder: Node): void {
  setLayer(node, holder);
  holder.addChild(node);
}

/** A new instance, or null. The caller that places it keeps its prefab. */
export async function loadPrefab(path: string): Promise<Node | null> {
  const prefab = await resources.load('prefab', path);
  if (!(prefab instanceof Error)) return instantiate(prefab);
  CCError(prefab.message, path);
  return null;
}

/** The hero as a unit of a fight, not yet placed. */
export async function loadRole(look: ModelLook): Promise<HeroUnit | null> {
  const node = await loadInstance(DRD.hero.path + look.model);
  if (node instanceof Error) {
    CCError(node.message);
    return null;
  }
  const unit = node.components.find((component): component is HeroUnit => 'updateWeapon' in component);
  if (!unit) {
    CCError('no unit:', look.model);
    node.destroy();
    return null;
  }
  unit.updateWeapon(look.weapon);
  unit.updateHalo(look.mount);
  unit.updateGodEquip(look.god);
  unit.updateWing(look.wing);
  unit.otype = ['jian', 'fashi', 'qiang'].findIndex(kind => look.model.includes(kind)) + 1;
  return unit;
}

const NEAREST = 800;

/** Models of views that opened later lie in front. */
function placeInDepth(holder: Node, step: number): void {
  const depth = step * ports.viewManage.getViewCount() - 900;
  holder.setPosition(holder.x, holder.y, Math.min(depth, NEAREST));
}

/** The hero in a view. */
export async function loadUIRole(look: ModelLook, holder: Node): Promise<Node | null> {
  const node = await fillHolder(DRD.model.role + look.model, holder);
  if (!node) return null;
  const model = node.getComponent(ModelObject);
  model?.setWeapon(look.weapon);
  model?.setZF(look.mount);
  model?.setGod(look.god);
  model?.setWing(look.wing);
  placeInDepth(holder, 350);
  return node;
}

export async function loadUIRoleModel(
  path: string,
  weapon: string,
  mount: string | null,
  holder: Node,
  depth = 0,
  tools = '',
): Promise<Node | null> {
  const node = await fillHolder(path, holder);
  if (!node) return null;
  const model = node.getComponent(ModelObject);
  model?.setWeapon(weapon);
  model?.setZF(mount ?? '');
  if (tools) model?.setTools(tools);
  if (depth === 0) placeInDepth(holder, 270);
  else holder.setPosition(holder.x, holder.y, Math.min(depth, NEAREST));
  return node;
}

export async function loadUItModel(path: string, holder: Node): Promise<Node | false> {
  return (await fillHolder(path, holder)) ?? false;
}

export async function loadUItModelByPet(petId: number, holder: Node): Promise<Node | null> {
  const pet = sysData.sysPet?.findById(petId);
  const node = pet ? await fillHolder(DRD.model.pet + pet.modle, holder) : null;
  if (!pet || !node) return null;
  node.setScale(pet.zoom / 100);
  node.flat = true;
  node.setEulerAngles(0, pet.angle, 0);
  return node;
}

/** Components that make a model fight say so by this; a model that is only shown does without them. */
interface FightPart {
  onlyInFights?: boolean;
}

/** Not yet placed. */
export async function loadUItBossModel(monsterId: number): Promise<Node | null> {
  const monster = sysData.sysMonster?.findMonsterById(monsterId);
  return monster ? loadMonsterModel(monster.modle) : null;
}

/** The model of a monster, only to be looked at. Not yet placed. */
export async function loadMonsterModel(name: string): Promise<Node | null> {
  const node = await loadInstance(DRD.monster.path + name);
  if (node instanceof Error) return null;
  for (const component of [...node.components]) {
    if ((component.constructor as FightPart).onlyInFights) component.destroy();
  }
  return node;
}

/** A monster to be looked at, in place of all that the holder held. */
export async function showMonster(monsterId: number, holder: Node): Promise<void> {
  const isWanted = beginLoad(holder);
  const node = await loadUItBossModel(monsterId);
  if (!node) return;
  if (holder.ending || !isWanted()) {
    node.destroy();
    return;
  }
  holder.destroyAllChildren();
  place(node, holder);
  node.setScale(FIELD_UNIT);
  clipsOf(node)?.play('idle');
}

/** Not yet placed. */
export async function loadUItBossStartEffect(monsterId: number): Promise<Node | null> {
  const effect = sysData.sysMonster?.findMonsterById(monsterId)?.appearanceEffect;
  const node = effect && effect !== '0' && (await loadInstance(DRD.monster.effect + effect));
  return !node || node instanceof Error ? null : node;
}

export async function loadSoulSprite(holder: Node, name: string): Promise<SpineView | null> {
  const isWanted = beginLoad(holder);
  const spine = await resources.load('spine', DRD.spine.spineAni + name);
  if (spine instanceof Error) {
    CCError(spine.message);
    return null;
  }
  if (holder.ending || !isWanted()) return null;
  holder.destroyAllChildren();
  const node = new Node(name);
  const view = node.addComponent(SpineView, { spine });
  place(node, holder);
  return view;
}

/** Shows a model or an effect. With `replaces`, what the holder held goes. */
export async function setModel(
  path: string,
  holder: Node,
  replaces = true,
  size = FIELD_UNIT,
): Promise<void> {
  const scale = size / FIELD_UNIT;
  if (replaces) {
    (await fillHolder(path, holder))?.setScale(scale);
    return;
  }
  const node = await loadInstance(path);
  if (node instanceof Error) CCError(node.message, path);
  else if (holder.ending) node.destroy();
  else {
    node.setScale(scale);
    place(node, holder);
  }
}

export function playParticles(node: Node): void {
  for (const particles of node.getComponentsInChildren(ParticleView)) particles.restart();
}

export function setParticleSpeed(node: Node, speed: number): void {
  for (const particles of node.getComponentsInChildren(ParticleView)) particles.simulationSpeed = speed;
}

/** Calls back at the end, at once when the node has nothing to play. */
export function playAnimation(node: Node, ended?: () => void): void {
  const clips = clipsOf(node);
  if (!clips?.play()) ended?.();
  else if (ended) clips.once('finished', ended);
}

export function setNodeGray(node: Node, grey: boolean): void {
  for (const visual of node.getComponentsInChildren(Visual)) if ('grey' in visual) visual.grey = grey;
}
