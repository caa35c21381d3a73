import type { Feature } from '#server/feature';
import { looksOf, owns } from '#server/looks';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { SkinType } from '#state/public-def/looks';

/** Everybody has it, and nobody speaks without a bubble. */
const FIRST_BUBBLE = tables.dressSumRef
  .filter(({ type }) => type === SkinType.chat)
  .sort((a, b) => a.quality - b.quality)[0]?.id;

const frames = tables.dressSumRef.filter(({ type }) => type === SkinType.broder);

/** They come with titles, and the client gives them to him as soon as he is promoted. */
function keepFrames(player: Player): void {
  const isKept = (id: number) => looksOf(player)[SkinType.broder]?.includes(id);
  for (const frame of frames)
    if (owns(player, frame) && !isKept(frame.id)) own(player, SkinType.broder, frame.id);
}

function own(player: Player, type: SkinType, look: number): void {
  const looks = looksOf(player);
  player.info.equipSkin = JSON.stringify({ ...looks, [type]: [...(looks[type] ?? []), look] });
}

/** Weapon, hat and robe are what shows on the hero. */
const shownParts = new Map(
  tables.equipRef.filter(({ type }) => type <= SkinType.cloth).map(({ id, type }) => [id, type as SkinType]),
);

/** Looks of equipment that the player holds and has never had before. */
function newLooks(player: Player) {
  const looks = looksOf(player);
  const found = new Map<string, { type: SkinType; id: number }>();
  for (const { equip_id, skin_sort: id = 0 } of player.equips) {
    const type = shownParts.get(equip_id ?? 0);
    if (type && id > 0 && !looks[type]?.includes(id)) found.set(`${type} ${id}`, { type, id });
  }
  return [...found.values()];
}

/** Whatever the player has held once, his hero can look like for good. */
export default {
  begin(player) {
    const { info } = player;
    keepFrames(player);
    if (!FIRST_BUBBLE) return;
    if (!looksOf(player)[SkinType.chat]?.includes(FIRST_BUBBLE)) own(player, SkinType.chat, FIRST_BUBBLE);
    if (!info.equipSkinSet?.[SkinType.chat])
      info.equipSkinSet = { ...info.equipSkinSet, [SkinType.chat]: FIRST_BUBBLE };
  },
  answered(player, { push }) {
    for (const { type, id } of newLooks(player)) {
      own(player, type, id);
      push('onSkinActive', { type, id });
    }
  },
} satisfies Feature;
