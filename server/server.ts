import { clientProtos, normalizeRoute, serverProtos } from '#messages/protos';
import type { RouteName } from '#messages/routes';
import { ErrorCodes } from '#startup/error-utils';
import { DAY, dayNumber, dayStart } from '#startup/game-calendar';
import { AreaStatus } from '#startup/web-server/enums';
import { type Area, areas } from './areas';
import { totalsOf } from './attributes';
import { Accounts } from './connection/accounts';
import { Faults } from './connection/faults';
import { type Link, Session } from './connection/session';
import { isSigned } from './connection/signature';
import { contextOf, welcome } from './context';
import { type Context, type Feature, Refusal, type Service, type World } from './feature';
import { features as allFeatures } from './features';
import type { ServerClock } from './hand-clock';
import { isTownsman, peopleAbout, townsfolkOf } from './people/townsfolk';
import { type Player, Players } from './players';
import { Random } from './random';
import { memory, type Storage } from './storage';
import { advance, beginTasks, reachedBy } from './tasks';
import { type Timer, Timers } from './timers';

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

interface ServerOptions {
  /** The same seed and the same requests give the same game. */
  seed?: number;
  clock?: ServerClock;
  storage?: Storage;
  features?: readonly Feature[];
  hasPlatform?: boolean;
}

/** The stand-in for the maker's servers: all areas, their players and the login, in one process. */
export class GameServer implements World {
  readonly faults = new Faults();
  readonly random: Random;
  readonly clock: ServerClock;
  readonly accounts: Accounts;
  readonly players: Players;
  readonly areas: Area[];
  readonly features: readonly Feature[];
  readonly shared: Record<string, object>;
  readonly hasPlatform: boolean;

  #storage: Storage;
  #firstStart: number;
  #sessions = new Set<Session>();
  #services = new Map<string, Service>();
  #stopSaving: (() => void) | undefined;
  #today: number;
  #stopDays!: () => void;
  #timers: Timers;
  #isClosed = false;

  constructor(options: ServerOptions = {}) {
    const { seed = 1, clock = systemClock, storage = memory, features = allFeatures } = options;
    this.hasPlatform = options.hasPlatform ?? false;
    this.random = new Random(seed);
    this.clock = clock;
    this.features = features;
    for (const service of features.flatMap(({ services = [] }) => services)) {
      if (this.#services.has(service.route)) throw new Error(`two features serve ${service.route}`);
      this.#services.set(service.route, service);
    }
    this.#storage = storage;
    const saved = storage.load();
    this.#firstStart = saved?.firstStart ?? this.now;
    this.areas = areas(this.#firstStart);
    this.accounts = new Accounts(saved?.accounts);
    this.shared = saved?.shared ?? {};
    this.players = new Players(saved?.players ?? [], player => welcome(player, this.#contextFor));
    this.#today = dayNumber(this.now);
    this.#awaitDay();
    this.#timers = new Timers(clock, saved?.timers ?? [], (name, run) => this.#guard(name, () => run(this)));
    for (const player of [...this.players.list]) this.#catchUp(player);
  }

  /** Others look at players who have not been there since a feature came. For them it is still when they left. */
  #catchUp(player: Player): void {
    const now = Math.floor((player.leftTime || player.loginTime || this.clock.now()) / 1000);
    const context = { ...contextOf(player), now };
    for (const feature of this.features) this.#guard('begin', () => feature.begin?.(player, context));
  }

  /** Seconds. */
  get now(): number {
    return Math.floor(this.clock.now() / 1000);
  }

  readonly isHere = (player: Player): boolean =>
    isTownsman(player) ? peopleAbout(this, player).includes(player) : this.sessionOf(player) !== undefined;

  readonly after = <T>(seconds: number, timer: Timer<T>, data: T): void => {
    this.#timers.after(seconds, timer, data);
    this.saveSoon();
  };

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
    this.#tell('leave', player);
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
    // The next server may have the players by now.
    if (this.#isClosed) return;
    this.#stopSaving ??= this.clock.after(SAVE_DELAY, () => this.#save());
  }

  /** Players who are still there come back by themselves. */
  dropAll(): void {
    for (const session of this.#sessions) session.close();
  }

  close(): void {
    this.#stopDays();
    this.#timers.close();
    this.dropAll();
    if (this.#stopSaving) this.#save();
    this.#isClosed = true;
  }

  #awaitDay(): void {
    const left = (dayStart(dayNumber(this.now)) + DAY) * 1000 - this.clock.now();
    this.#stopDays = this.clock.after(Math.min(left, LOOK), () => {
      const today = dayNumber(this.now);
      const players = today === this.#today ? [] : [...this.#sessions].flatMap(({ player }) => player ?? []);
      for (const player of players) {
        this.#tell('dayOver', player);
        this.#tell('newDay', player);
      }
      this.#today = today;
      this.#awaitDay();
    });
  }

  #tell(event: 'entered' | 'dayOver' | 'newDay' | 'leave', player: Player): void {
    for (const feature of this.features) {
      this.#guard(event, () => feature[event]?.(player, contextOf(player)));
    }
  }

  /** For what no request asked for: only the log hears of its faults. */
  #guard(name: string, run: () => void): void {
    try {
      run();
    } catch (error) {
      console.error(`${name} failed`, error);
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
    const context = contextOf(player);
    for (const feature of this.features) feature.asked?.(player, context);
    const answer = service.answer(player, whole as never, context);
    for (const feature of this.features) feature.answered?.(player, context);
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
    const context = contextOf(player);
    for (const feature of this.features) feature.begin?.(player, context);
    beginTasks(player);
    townsfolkOf(this, player);
    const reply = Object.assign({}, ...this.features.map(feature => feature.login?.(player, context)));
    player.loginTime = this.clock.now();
    session.player = player;
    session.token = account.token;
    // After the reply.
    this.clock.after(0, () => {
      if (this.sessionOf(player) === session) this.#tell('entered', player);
    });
    return reply;
  }

  readonly #contextFor = (player: Player): Context => {
    const { now, random, players, areas, features, shared, hasPlatform, isHere, after } = this;
    const push: Context['push'] = (name, body, to = player) => this.sessionOf(to)?.push(name, body);
    const reach: Context['reach'] = (condition, value, key) => {
      const changes = advance(player, condition, value, key);
      if (changes) push('onTaskUpdate', changes);
    };
    return {
      now,
      random,
      players,
      areas,
      features,
      shared,
      hasPlatform,
      isHere,
      after,
      push,
      reach,
      totals: (of = player) => totalsOf(of, features),
      count: (condition, by = 1) => reach(condition, reachedBy(player, condition) + by),
    };
  };

  #save(): void {
    this.#stopSaving?.();
    this.#stopSaving = undefined;
    this.#storage.save({
      firstStart: this.#firstStart,
      accounts: this.accounts.list,
      players: this.players.list,
      shared: this.shared,
      timers: this.#timers.waiting,
    });
  }
}
