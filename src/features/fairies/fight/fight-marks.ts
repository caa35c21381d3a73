import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { NodePool } from '#engine/pools';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Vec2 } from '#engine/vec3';
import { audioManage } from '#state/audio-manage';
import { changeNumToK } from '#state/utils';
import { RisingTexts } from '#ui/kit/rising-texts';
import type { AdjoinAdd } from '../state/tf-fight-term-mgr';
import { type EffectKind, TFEffect } from './tf-effect';

const SLIDE = { in: 0.8, stay: 1, out: 0.8, away: 1000 };
const THROW = 0.18;
/** For a wave. */
const COINS = 5;

/** Seconds between two sounds of fairies: many of them strike at once. */
const QUIET = 0.12;

/** What shows over those who fight: bars, numbers, flashes, gains on their way, warnings. */
export class FightMarks extends Component {
  pfInfoBar = ref(Prefab);
  nodeInfoContainer = ref(Node);
  /** Damage of monsters, and of fairies. */
  nodeFightNumContainer = ref(RisingTexts);
  ownHurtTexts = ref(RisingTexts);
  /** What fairies win by their neighbours. */
  giftTexts = ref(RisingTexts);
  nodeEffectContainer = ref(Node);
  hit = ref(Prefab);
  blast = ref(Prefab);
  merge = ref(Prefab);
  heal = ref(Prefab);
  thrown = ref(Prefab);
  nodeFlyingContainer = ref(Node);
  nodePfGold = ref(Prefab);
  nodePfPower = ref(Prefab);
  nodeGold = ref(Node);
  nodeBoots = ref(Node);
  nodeWarning = ref(Node);
  nodeBossWarning = ref(Node);
  warningText = ref(Label);
  readonly #poolInfoBar = new NodePool();
  readonly #thrown = new NodePool();
  readonly #poolEffects = {
    hit: new NodePool(),
    blast: new NodePool(),
    merge: new NodePool(),
    heal: new NodePool(),
  };
  #quiet = 0;

  override onDestroy(): void {
    for (const pool of [this.#poolInfoBar, this.#thrown, ...Object.values(this.#poolEffects)]) pool.clear();
  }

  override update(dt: number): void {
    this.#quiet -= dt;
  }

  playSound(sound: string): void {
    if (this.#quiet > 0) return;
    this.#quiet = QUIET;
    void audioManage.playOneShot(`sound/${sound}`);
  }

  getInfoBar(): Node {
    const bar = this.#poolInfoBar.get() ?? instantiate(this.pfInfoBar);
    this.nodeInfoContainer.addChild(bar);
    return bar;
  }

  putInfoBar(bar: Node): void {
    this.#poolInfoBar.put(bar);
  }

  showFightNum(value: number, place: Vec2, isCritical: boolean, isMonster: boolean): void {
    const texts = isMonster ? this.nodeFightNumContainer : this.ownHurtTexts;
    texts.show(place, `-${changeNumToK(value, 1)}`, isCritical ? 1.25 : 0.8);
  }

  /** What somebody has won by a new neighbour rises over her. */
  showGift({ x, y }: Node, before: AdjoinAdd, now: AdjoinAdd): void {
    const names = { hpPercent: '生命', atkSpdPercent: '速度', atkPercent: '攻击' } as const;
    const won = (Object.keys(names) as (keyof AdjoinAdd)[]).flatMap(key => {
      const more = Math.round(100 * (now[key] - before[key]));
      return more > 0 ? [`${names[key]}+${more}%`] : [];
    });
    if (won.length > 0) this.giftTexts.show({ x, y: y + 70 }, won.join(' '), 0.6);
  }

  /** At a place of the field; with somebody to follow, that far away from him. */
  showEffect(place: Vec2, kind: EffectKind, follow?: Node): void {
    const node = this.#poolEffects[kind].get() ?? instantiate(this[kind]);
    this.nodeEffectContainer.addChild(node);
    node.setPosition(place.x, place.y);
    const effect = node.getComponent(TFEffect)!;
    if (follow) effect.setFollow(follow, place);
    effect.play(kind);
  }

  putEffect(node: Node, kind: EffectKind): void {
    this.#poolEffects[kind].put(node);
  }

  /** What a monster throws from afar. */
  throwAt(from: Vec2, to: Vec2): void {
    const node = this.#thrown.get() ?? instantiate(this.thrown);
    this.nodeEffectContainer.addChild(node);
    node.setPosition(from.x, from.y);
    tween(node)
      .to(THROW, { x: to.x, y: to.y })
      .call(() => this.#thrown.put(node))
      .start();
  }

  /** From a place of the field to where it is counted. */
  fly(kind: 'gold' | 'boots', from: Vec2, field: Node): void {
    const [prefab, counter] =
      kind === 'gold' ? [this.nodePfGold, this.nodeGold] : [this.nodePfPower, this.nodeBoots];
    const layer = this.nodeFlyingContainer;
    const node = instantiate(prefab);
    layer.addChild(node);
    const start = layer.fromWorld(field.toWorld(from));
    const end = layer.fromWorld(counter.worldPosition);
    node.setPosition(start.x, start.y);
    tween(node)
      .to(0.25, { y: start.y + 40 }, 'quadOut')
      .to(0.45, { x: end.x, y: end.y }, 'quadIn')
      .call(() => node.destroy())
      .start();
  }

  /** A wave has been won: its gold comes out of the gate. */
  showWon(wave: number, field: Node): void {
    this.showWarning(`守住了第${wave}波`, false);
    for (let i = 0; i < COINS; i++)
      this.scheduleOnce(() => this.fly('gold', { x: 330 + 30 * (i % 3), y: 40 * (i % 2) }, field), 0.1 * i);
  }

  /** Comes in from the side, stays for a moment, and goes. */
  showWarning(text: string, isBoss: boolean, done?: () => void): void {
    const node = this.nodeWarning;
    this.nodeBossWarning.active = isBoss;
    this.warningText.text = text;
    stopTweens(node);
    node.active = true;
    node.x = -SLIDE.away;
    tween(node)
      .to(SLIDE.in, { x: 0 }, 'cubicOut')
      .delay(SLIDE.stay)
      .to(SLIDE.out, { x: SLIDE.away }, 'cubicIn')
      .call(() => {
        node.active = false;
        done?.();
      })
      .start();
  }
}
