import type { PlayerInfo } from '#messages/records/player-info';
import { SkinType } from '#state/public-def/looks';
import { careerAt } from '../careers';
import { contextOf } from '../context';
import type { World } from '../feature';
import { forGood, restorable } from '../journal';
import { NOBODY, type Player } from '../players';
import { everywhere, shared } from '../shared';
import { residentName } from './resident-names';
import { findResident, growUp, type Resident } from './residents';
import { lastSeen } from './townsfolk';
import { progressOf } from './usual-progress';

const PLAIN_BUBBLE = 9001;
const BUBBLES = 5;

function infoOf(resident: Resident, { areas }: World): PlayerInfo {
  const { id, serverId, family, level } = resident;
  return {
    ...progressOf(resident),
    playerId: id,
    serverId,
    name: residentName(id),
    // Some have not said it.
    sex: id % 3,
    roleType: careerAt(family, level),
    createDt: areas.find(area => area.serverId === serverId)?.openDt,
    equipSkinSet: { [SkinType.chat]: PLAIN_BUBBLE + (id % BUBBLES) },
  };
}

/** What follows from his number, or counts for the day alone. His places in activities come from their `ofResidents`. */
const unkept = new Set([
  ...['id', 'userId', 'serverId', 'loginTime', 'leftTime', 'fightScore'],
  ...['info', 'items', 'cycles', 'activities'],
]);

/** By id, the fields that somebody has changed. */
const changes = shared('changes on residents', () => ({
  byId: {} as Record<number, Record<string, unknown>>,
}));

/** His fields as JSON. */
const textsOf = (player: Player): Record<string, string | undefined> =>
  Object.fromEntries(
    Object.entries(player)
      .filter(([name]) => !unkept.has(name))
      .map(([name, value]) => [name, JSON.stringify(value)]),
  );

interface Made {
  player: Player;
  /** As he was made, or kept last. */
  texts: Record<string, string | undefined>;
}

/**
 * Residents as whole players. Each is made when somebody looks at him, and lasts until midnight; only what was changed on
 * him is kept.
 */
export class ResidentPlayers {
  #made = new Map<number, Made>();
  /** Handed out since their changes were kept last. */
  readonly #handedOut = new Set<Made>();

  constructor(
    private readonly world: World,
    private readonly welcome: (player: Player) => void,
  ) {}

  find(id: number): Player | undefined {
    // A refused request takes back what it has changed on him, but not himself.
    const made = this.#made.get(id) ?? forGood(() => this.#make(id));
    if (!made) return undefined;
    this.#handedOut.add(made);
    made.player.leftTime = lastSeen(id, this.world.now) * 1000;
    return made.player;
  }

  #make(id: number): Made | undefined {
    const resident = findResident(this.world, id);
    if (!resident) return undefined;
    const { serverId, fightScore } = resident;
    const player = restorable({
      id,
      userId: NOBODY,
      serverId,
      loginTime: 0,
      leftTime: 0,
      fightScore,
      cycles: {},
      info: infoOf(resident, this.world),
      ...structuredClone(changes(this.world, everywhere).byId[id]),
    } as Player);
    this.welcome(player);
    const context = contextOf(player);
    for (const feature of this.world.features) feature.begin?.(player, context);
    const made = { player, texts: textsOf(player) };
    this.#made.set(id, made);
    return made;
  }

  /** To be called before each save. */
  keepChanges(): void {
    const { byId } = changes(this.world, everywhere);
    for (const { player, texts } of this.#handedOut) {
      for (const [name, text] of Object.entries(textsOf(player))) {
        if (text === texts[name] || text === undefined) continue;
        texts[name] = text;
        byId[player.id] = { ...byId[player.id], [name]: JSON.parse(text) };
      }
    }
    this.#handedOut.clear();
  }

  /** Tomorrow they are further, and other objects. */
  newDay(): void {
    this.keepChanges();
    this.#made = new Map();
    growUp(this.world);
  }
}
