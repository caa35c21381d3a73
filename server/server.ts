import { clientProtos, normalizeRoute, serverProtos } from '#messages/protos';
import type { RouteName } from '#messages/routes';
import { ErrorCodes } from '#startup/error-utils';
import { DAY, dayNumber, dayStart } from '#startup/game-calendar';
import { AreaStatus } from '#startup/web-server/enums';
import { Accounts } from './accounts';
import { type Area, areas } from './areas';
import { totalsOf } from './attributes';
import { Faults } from './faults';
import { type Context, Refusal, type Service } from './feature';
import { features } from './features';
import type { ServerClock } from './hand-clock';
import { type Player, Players } from './players';
import { Random } from './random';
import { type Link, Session } from './session';
import { isSigned } from './signature';
import { memory, type Storage } from './storage';

const LOGIN = 'connector.loginHandler.login';
const SAVE_DELAY = 200;
/** Milliseconds between two looks at the date at most: the clock of a machine can be set. */
const LOOK = 60_000;

const systemClock: ServerClock = {
  now: () => Date.now(),
  after(milliseconds, callback) {
    const timer = setTimeout(callback, milliseconds);
    return () => clearTimeout(timer);
  },
};

interface Options {
  /** The same seed and the same requests give the same game. */
  seed?: number;
  clock?: ServerClock;
  storage?: Storage;
}

/** The stand-in for the maker's servers: all areas, their players and the login, in one process. */
export class GameServer {
  readonly faults = new Faults();
  readonly random: Random;
  readonly clock: ServerClock;
  readonly accounts: Accounts;
  readonly players: Players;
  readonly areas: Area[];

  #storage: Storage;
  #firstStart: number;
  #sessions = new Set<Session>();
  #services = new Map<string, Service>();
  #stopSaving: (() => void) | undefined;
  #today: number;
  #stopDays!: () => void;

  constructor({ seed = 1, clock = systemClock, storage = memory }: Options = {}) {
    this.random = new Random(seed);
    this.clock = clock;
    this.#storage = storage;
    const saved = storage.load();
    this.accounts = new Accounts(saved?.accounts);
    this.players = new Players(saved?.players);
    this.#firstStart = saved?.firstStart ?? this.now;
    this.areas = areas(this.#firstStart);
    this.#today = dayNumber(this.now);
    this.#awaitDay();
    for (const service of features.flatMap(({ services = [] }) => services)) {
      this.#services.set(service.route, service);
    }
  }

  /** Seconds. */
  get now(): number {
    return Math.floor(this.clock.now() / 1000);
  }

  connect(link: Link): Session {
    const session = new Session(link, this);
    this.#sessions.add(session);
    return session;
  }

  left(session: Session): void {
    this.#sessions.delete(session);
    const { player } = session;
    // Another device may have taken his place.
    if (!player || this.sessionOf(player)) return;
    player.leftTime = this.clock.now();
    for (const feature of features) feature.leave?.(player, this.#context(player));
    this.saveSoon();
  }

  /** Nothing while the player is away. */
  sessionOf(player: Player): Session | undefined {
    return [...this.#sessions].find(session => session.player === player);
  }

  answer(session: Session, route: RouteName, body: object): object {
    try {
      const reply = this.#reply(session, route, body);
      const fault = serverProtos[normalizeRoute(route)]!.verify(reply);
      if (fault) throw new Error(fault);
      return reply;
    } catch (error) {
      if (error instanceof Refusal) return { errorCode: error.errorCode, errorMsg: error.message };
      console.error(`${route} failed`, error);
      return { errorCode: ErrorCodes.fail };
    }
  }

  saveSoon(): void {
    this.#stopSaving ??= this.clock.after(SAVE_DELAY, () => this.#save());
  }

  /** Players who are still there come back by themselves. */
  dropAll(): void {
    for (const session of this.#sessions) session.close();
  }

  close(): void {
    this.#stopDays();
    this.dropAll();
    if (this.#stopSaving) this.#save();
  }

  #awaitDay(): void {
    const left = (dayStart(dayNumber(this.now)) + DAY) * 1000 - this.clock.now();
    this.#stopDays = this.clock.after(Math.min(left, LOOK), () => {
      const today = dayNumber(this.now);
      if (today !== this.#today) this.#beginDay();
      this.#today = today;
      this.#awaitDay();
    });
  }

  #beginDay(): void {
    for (const { player } of this.#sessions) {
      if (player) for (const feature of features) feature.newDay?.(player, this.#context(player));
    }
    this.saveSoon();
  }

  #reply(session: Session, route: RouteName, body: object): object {
    if (route === LOGIN) return this.#login(session, body);
    const { player } = session;
    if (!player) return { errorCode: ErrorCodes.session_not_login };
    if (!isSigned(body, '_sign', session.token)) return { errorCode: ErrorCodes.sign_error };
    const service = this.#services.get(route);
    if (!service) return { errorCode: ErrorCodes.fail, errorMsg: `${route} is not served` };
    const whole = clientProtos[normalizeRoute(route)]!.complete(body);
    this.saveSoon();
    const context = this.#context(player);
    const answer = service.answer(player, whole as never, context);
    for (const feature of features) feature.answered?.(player, context);
    return answer;
  }

  #login(session: Session, body: { userId?: number; token?: string; serverId?: number }): object {
    const account = this.accounts.find(body.userId ?? 0);
    if (!account) return { errorCode: ErrorCodes.user_not_find };
    if (!account.token || body.token !== account.token) return { errorCode: ErrorCodes.token_error };
    if (!isSigned(body, '_sign', account.token)) return { errorCode: ErrorCodes.sign_error };
    const area = this.areas.find(({ serverId }) => serverId === body.serverId);
    if (!area || area.status === AreaStatus.Under || area.status === AreaStatus.Wait) {
      return { errorCode: ErrorCodes.server_not_init };
    }

    const player = this.players.enter(account.id, area.serverId);
    for (const other of this.#sessions) {
      if (other !== session && other.player === player) other.kick('session_repeat_login');
    }
    const context = this.#context(player);
    for (const feature of features) feature.begin?.(player, context);
    const reply = Object.assign({}, ...features.map(feature => feature.login?.(player, context)));
    player.loginTime = this.clock.now();
    session.player = player;
    session.token = account.token;
    this.saveSoon();
    return reply;
  }

  #context(player: Player): Context {
    const { now, random, players, areas } = this;
    const reached = (condition: number) => player.info.taskConditions?.[condition] ?? 0;
    const reach: Context['reach'] = (condition, value) => {
      const by = value - reached(condition);
      if (by === 0) return;
      player.info.taskConditions = { ...player.info.taskConditions, [condition]: value };
      const steps = features.map(feature => feature.progress?.(player, condition, value, by));
      push('onTaskUpdate', {
        taskStatus: Object.assign({}, ...steps),
        conditionRecord: { [condition]: value },
      });
    };
    const push: Context['push'] = (name, body, to = player) => this.sessionOf(to)?.push(name, body);
    return {
      now,
      random,
      players,
      areas,
      totals: (of = player) => totalsOf(of, features),
      push,
      count: (condition, by = 1) => reach(condition, reached(condition) + by),
      reach,
    };
  }

  #save(): void {
    this.#stopSaving?.();
    this.#stopSaving = undefined;
    this.#storage.save({
      firstStart: this.#firstStart,
      accounts: this.accounts.list,
      players: this.players.list,
    });
  }
}
