import { clientProtos, normalizeRoute } from '#messages/protos';
import type { ReplyOf, RouteName } from '#messages/routes';
import { contextOf } from '#server/context';
import { Refusal } from '#server/feature';
import { features } from '#server/features/index';
import { isOpenTo } from '#server/open-functions';
import type { Player } from '#server/players';
import type { Body } from '#startup/game-api';
import type { FunctionOpenId } from '#state/public-def/functions';
import { habits } from './habits';

const services = new Map(
  features.flatMap(({ services = [], needs, otherNeeds = {} }) =>
    services.map(({ route, answer }) => [
      route,
      { answer, needs: otherNeeds[route] === undefined ? needs : otherNeeds[route] },
    ]),
  ),
);
const hearers = {
  asked: features.filter(({ asked }) => asked),
  answered: features.filter(({ answered }) => answered),
};

/** Uses all that makes his hero stronger as soon as he can pay for it. The server hears it directly: taps take no time. */
export class KeenPlayer {
  /** The level of the strongest boss that he has beaten: in copies he goes no further. */
  courage = 0;
  /** Seconds that he has spent elsewhere than on the main line. */
  away = 0;
  /** How often he has been somewhere today. */
  visits: Record<string, number> = {};

  /** Jade that he does not spend on draws. */
  saves = 0;
  /** What follows from the time alone has been done up to here. */
  #upTo = 0;

  constructor(readonly player: Player) {}

  /** `isBack` is called each time that he comes back from elsewhere. */
  grow(isBack?: () => void): void {
    for (const habit of habits) {
      habit(this);
      if (this.away > 0) isBack?.();
    }
  }

  /** Nothing when it was refused. */
  ask<R extends RouteName>(route: R, body: Body<R>): ReplyOf<R> | undefined {
    const { player } = this;
    const { answer, needs } = services.get(route)!;
    if (needs && !this.isOpen(needs)) return undefined;
    const context = contextOf(player);
    const whole = clientProtos[normalizeRoute(route)]!.complete(body);
    try {
      if (context.now > this.#upTo) for (const feature of hearers.asked) feature.asked!(player, context);
      this.#upTo = context.now;
      const reply = answer(player, whole as never, context, body as never);
      for (const feature of hearers.answered) feature.answered!(player, context);
      return reply as ReplyOf<R>;
    } catch (error) {
      if (error instanceof Refusal) return undefined;
      throw error;
    }
  }

  held(itemId: number): number {
    return this.player.items[itemId] ?? 0;
  }

  isOpen(functionId: number): boolean {
    return isOpenTo(this.player, functionId as FunctionOpenId);
  }
}
