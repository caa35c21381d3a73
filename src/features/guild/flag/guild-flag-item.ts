import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { GuildFlag } from '#ui/common/slots';
import { owners } from '#ui/theme';

/** The flag of a guild: a sign on a coloured ground. What nobody knows stands for the first of each. */
export class GuildFlagItem extends GuildFlag {
  flag_bg_sprite = ref(Sprite);
  flag_icon_sprite = ref(Sprite);

  init(ground: number, sign: number): void {
    const { sysGuild } = sysData;
    const rowOf = (id: number, type: number) => {
      const row = sysGuild.findFlagById(id);
      return row?.type === type ? row : sysGuild.findFlagById(sysGuild.getInitFlag(type) ?? 0);
    };
    const { image = '', color = 'none' } = rowOf(ground, 1) ?? {};
    this.flag_bg_sprite.color = owners[color].roof;
    void setSprite(this.flag_bg_sprite, DRD.icon.guildflagBg + image);
    void setSprite(this.flag_icon_sprite, DRD.icon.guildflagIcon + (rowOf(sign, 2)?.image ?? ''));
  }
}
