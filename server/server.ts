import { clientProtos, normalizeRoute, serverProtos } from '#messages/protos';
import type { RouteName } from '#messages/routes';
import { ErrorCodes } from '#startup/error-utils';
import { DAY, dayNumber, dayStart } from '#startup/game-calendar';
import { AreaStatus } from '#startup/web-server/enums';
import type { FunctionOpenId } from '#state/public-def/functions';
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
import { asAWhole, onceDone, restorable } from './journal';
import { needOpen } from './open-functions';
import { ResidentPlayers } from './people/resident-players';
import { isAbout, isTownsman } from './people/townsfolk';
import { type Player, Players } from './players';
import { Random } from './random';
import { memory, type Storage } from './storage';
import { advance, beginTasks, reachedBy } from './tasks';
import { nextTime } from './time-of-day';
import { type Timer, Timers } from './timers';

const EVENTS = ['entered', 'asked', 'answered', 'dayOver', 'newDay', 'leave'] as const;
const LOGIN = 'connector.loginHandler.login';
const SAVE_DELAY = 200;
/** Milliseconds between two looks at the date at most: the clock of a machine can be set. */
const LOOK = 60_000;
/** Milliseconds in which all ends in which players have taken part before the server stopped. */
const MADE_UP = 15 * DAY * 1000;
/** Milliseconds after which a player sees what others do, though he asks for nothing. */
const GLANCE = 10_000;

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
  /** What the clock shows at the start, such as "saturday 19:55"; it goes on from there, also after the next start. */
  at?: string;
  storage?: Storage;
  features?: readonly Feature[];
  hasPlatform?: boolean;
  /** Tests log in thousands of times, and have nothing to hide. */
  passwordCost?: number;
}

function verified(route: RouteName, reply: object): object {
  const fault = serverProtos[normalizeRoute(route)]!.verify(reply);
  if (fault) throw new Error(fault);
  return reply;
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
  /** The features that hear each event: each request has two, and few features want them. */
  #hearers: Record<(typeof EVENTS)[number], Feature[]>;
  #firstStart: number;
  /** Milliseconds before the machine's clock: since somebody wanted to see an evening. It never goes back. */
  #ahead: number;
  /** The time that it was, while the server makes up for its absence. */
  #past: number | undefined;
  #sessions = new Set<Session>();
  #services = new Map<string, Pick<Service, 'answer'> & { needs?: FunctionOpenId | null }>();
  #stopSaving: (() => void) | undefined;
  #today: number;
  #stopDays!: () => void;
  #stopGlances: (() => void) | undefined;
  #residents: ResidentPlayers;
  #timers: Timers;
  #isClosed = false;

  constructor(options: ServerOptions = {}) {
    const { seed = 1, clock: machine = systemClock, storage = memory, features = allFeatures, at } = options;
    this.hasPlatform = options.hasPlatform ?? false;
    this.random = new Random(seed);
    this.#storage = storage;
    const saved = storage.load();
    this.#ahead = saved?.ahead ?? 0;
    const clock = { ...machine, now: () => this.#past ?? machine.now() + this.#ahead };
    if (at) this.#ahead += nextTime(at, clock.now() / 1000) * 1000 - clock.now();
    this.clock = clock;
    this.features = features;
    this.#hearers = Object.fromEntries(
      EVENTS.map(event => [event, features.filter(feature => feature[event])]),
    ) as Record<(typeof EVENTS)[number], Feature[]>;
    for (const { services = [], needs, otherNeeds = {} } of features) {
      for (const { route, answer } of services) {
        if (this.#services.has(route)) throw new Error(`two features serve ${route}`);
        this.#services.set(route, {
          answer,
          needs: otherNeeds[route] === undefined ? needs : otherNeeds[route],
        });
      }
    }
    this.#firstStart = saved?.firstStart ?? this.now;
    this.areas = areas(this.#firstStart);
    this.accounts = new Accounts(saved?.accounts, options.passwordCost);
    this.shared = restorable(saved?.shared ?? {});
    const take = (player: Player) => welcome(player, this.#contextFor);
    this.#residents = new ResidentPlayers(this, take);
    this.players = new Players(saved?.players ?? [], this.#residents, take);
    this.#today = dayNumber(this.now);
    this.#awaitDay();
    this.#timers = new Timers(clock, saved?.timers ?? [], (name, run) => {
      this.#guard(name, () => run(this));
      this.saveSoon();
    });
    for (const player of this.players.all) this.#catchUp(player);
    this.#makeUp();
    this.#guard('residents', () => this.#residents.newDay());
    if (at) this.saveSoon();
  }

  /** Others look at players who have not been there since a feature came. For them it is still when they left. */
  #catchUp(player: Player): void {
    const now = Math.floor((player.leftTime || player.loginTime || this.clock.now()) / 1000);
    const context = { ...contextOf(player), now };
    for (const feature of this.features) this.#guard('begin', () => feature.begin?.(player, context));
  }

  /**
   * What was due while there was no server. Each timer finds the time for which it was set: by now the rankings and seasons
   * that it closes have begun anew. Later ones concern nobody any more, and come once.
   */
  #makeUp(): void {
    const until = Math.min(this.clock.now(), (this.#timers.next ?? 0) + MADE_UP);
    let today = 0;
    for (let next = this.#timers.next; next !== undefined && next <= until; next = this.#timers.next) {
      this.#past = next;
      // At midnight the timers of the day before come first.
      const day = dayNumber(Math.ceil(next / 1000) - 1);
      if (day !== today) this.#guard('residents', () => this.#residents.newDay());
      today = day;
      this.#timers.runDue();
    }
    this.#past = undefined;
    this.#timers.runDue();
  }

  /** Seconds. */
  get now(): number {
    return Math.floor(this.clock.now() / 1000);
  }

  readonly isHere = (player: Player): boolean =>
    isTownsman(player) ? isAbout(player.id, this.now) : this.sessionOf(player) !== undefined;

  readonly after = <T>(seconds: number, timer: Timer<T>, data: T): void => {
    onceDone(() => this.#timers.after(seconds, timer, data));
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
      return this.#reply(session, route, body);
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
    this.#stopGlances?.();
    this.#timers.close();
    this.dropAll();
    if (this.#stopSaving) this.#save();
    this.#isClosed = true;
  }

  #awaitDay(): void {
    const left = (dayStart(dayNumber(this.now)) + DAY) * 1000 - this.clock.now();
    this.#stopDays = this.clock.after(Math.min(left, LOOK), () => {
      const today = dayNumber(this.now);
      if (today !== this.#today) {
        // Prizes of the day go by how strong everybody was.
        this.#timers.runDue();
        this.#guard('residents', () => this.#residents.newDay());
        for (const player of this.#connected()) {
          this.#tell('dayOver', player);
          this.#tell('newDay', player);
        }
      }
      this.#today = today;
      this.#awaitDay();
    });
  }

  #connected(): Player[] {
    return [...this.#sessions].flatMap(({ player }) => player ?? []);
  }

  /** Goes on as long as somebody is connected. */
  #glance(): void {
    this.#stopGlances ??= this.clock.after(GLANCE, () => {
      this.#stopGlances = undefined;
      for (const player of this.#connected()) {
        this.#tell('asked', player);
        this.#glance();
      }
    });
  }

  #tell(event: (typeof EVENTS)[number], player: Player): void {
    const context = contextOf(player);
    for (const feature of this.#hearers[event]) {
      this.#guard(event, () => feature[event]!(player, context));
    }
    // What follows from the time alone would come again.
    if (event !== 'asked') this.saveSoon();
  }

  /** For what no request asked for: only the log hears of its faults. */
  #guard(name: string, run: () => void): void {
    try {
      run();
    } catch (error) {
      console.error(`${name} failed`, error);
    }
  }

  #reply(session: Session, route: RouteName, body: object): object {
    if (route === LOGIN) return verified(route, this.#login(session, body));
    const { player } = session;
    if (!player) return { errorCode: ErrorCodes.session_not_login };
    if (!isSigned(body, '_sign', session.token)) return { errorCode: ErrorCodes.sign_error };
    const service = this.#services.get(route);
    if (!service) return { errorCode: ErrorCodes.fail, errorMsg: `${route} is not served` };
    const whole = clientProtos[normalizeRoute(route)]!.complete(body);
    this.saveSoon();
    const context = contextOf(player);
    this.#tell('asked', player);
    if (service.needs) needOpen(player, service.needs);
    const answer = asAWhole(() =>
      verified(route, service.answer(player, whole as never, context, body as never)),
    );
    this.#tell('answered', player);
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
    const reply = Object.assign({}, ...this.features.map(feature => feature.login?.(player, context)));
    player.loginTime = this.clock.now();
    session.player = player;
    session.token = account.token;
    this.#glance();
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
    if (this.#storage !== memory) this.#residents.keepChanges();
    this.#storage.save({
      firstStart: this.#firstStart,
      ahead: this.#ahead,
      accounts: this.accounts.list,
      players: this.players.all,
      shared: this.shared,
      timers: this.#timers.waiting,
    });
  }
}
