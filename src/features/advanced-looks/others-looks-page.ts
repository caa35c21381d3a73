import type { ModelLook } from '#state/player/looks';
import { LookPage } from './look-page';
import { type Look, type LookKind, type LookSkill, type LooksOwned, skillOf } from './looks';

/** The looks of another player, to be looked at only. */
export class OthersLooksPage extends LookPage {
  #owned!: LooksOwned;
  #wearer!: ModelLook;

  /** Begins with the look that he wears, if it is one of these. */
  init(kind: LookKind, owned: LooksOwned, wearer: ModelLook): void {
    this.kind = kind;
    this.#owned = owned;
    this.#wearer = wearer;
    const worn = kind.looks().findIndex(({ id }) => id === owned.worn);
    this.initView(0);
    this.select(Math.max(0, worn));
  }

  protected owned(): LooksOwned {
    return this.#owned;
  }

  protected wearer(): ModelLook {
    return this.#wearer;
  }

  protected isRed(): boolean {
    return false;
  }

  protected override skillAt(look: Look, level: number): LookSkill | undefined {
    return skillOf(look.characteristicSkills ?? 0) ?? super.skillAt(look, level);
  }
}
