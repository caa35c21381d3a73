/*
 * Draws a soul sprite shared in the chat, with its name, model and the text of its own skill, and
 * explains it on a tap. `draw` only hands the data on to `init`, which keeps the record for the
 * tap and fills the card from the tables. The text is shortened beforehand by `skillTextOf`.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { CardPanel } from '#features/chat/cards/card-panel';
import { skillTextAt } from '#features/skills/skill-text';
import type { CardData, CardOf } from '#state/chat-cards';
import type { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { loadSoulSprite } from '#state/utils';
import { explainSprite } from './details/explain-sprite';
import { shadowOf } from './sys-soul-sprite';

/** Characters that the description has room for. */
const LONGEST = 62;

/** What the skill of a sprite does at a level. Tags take no room. */
export function skillTextOf(skillId: number, level: number): string {
  // Split into whole tags and single characters: the `u` flag keeps an emoji's code point in one
  // piece, and `s` lets line breaks count as well.
  const text = skillTextAt(skillId, level);
  const pieces = text.match(/<[^<>]+>|./gsu) ?? [];
  let read = 0;
  // Finds the 63rd piece that isn't a tag and cuts before it, so 62 characters stay with the tags
  // among them. A lone `<` counts as a character, since the test wants something behind it. If no
  // such piece exists, the text is returned unchanged.
  const end = pieces.findIndex(piece => !/^<./.test(piece) && ++read > LONGEST);
  return end < 0 ? text : `${pieces.slice(0, end).join('')}...`;
}

/** A soul sprite that somebody shows. */
export class ChatSoulSpriteItem extends CardPanel<typeof ChatMsgType.SOUL_SPRITE> {
  sName = ref(Label);
  desc = ref(RichText);
  model = ref(Node);
  shadowIcon = ref(Sprite);
  #record: CardData<typeof ChatMsgType.SOUL_SPRITE> | undefined;

  draw({ data }: CardOf<typeof ChatMsgType.SOUL_SPRITE>): void {
    this.init(data);
  }

  init(record: CardData<typeof ChatMsgType.SOUL_SPRITE> | undefined): void {
    this.#record = record;
    // A level of 0 is read as 1, just like a missing one.
    const level = record?.level || 1;
    const row = sysData.sysSoulSprite.getSoulSpriteCfg(record?.soulId ?? 0);
    const { quality = 1 } = row ?? {};
    this.sName.text = row ? `Lv.${level} ${row.name}` : '';
    this.sName.color = sysData.sysEquip.color_list[quality - 1] ?? '#ffffff';
    this.shadowIcon.color = shadowOf(quality);
    this.desc.text = row ? skillTextOf(row.characteristicSkills, level) : '';
    // Emptied before the load, so the former model is gone at once, and also when the new record
    // has no known sprite.
    this.model.destroyAllChildren();
    if (row)
      void loadSoulSprite(this.model, row.modle).then(spine => {
        if (spine) spine.skin = row.skin;
      });
  }

  onclickItem(): void {
    if (!this.#record) return;
    const { soulId = 0, level } = this.#record;
    explainSprite(soulId, level || 1);
  }
}
