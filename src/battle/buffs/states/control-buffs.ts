import { WHOLE } from '../../units/damage/fight-attr';
import { isSuccess } from '../../units/damage/rolls';
import { Buff } from '../buff';
import { BuffType } from '../buff-type';

/** Some casters slow and freeze for longer. The draw is made for a time without end as well. */
export function lengthen(buff: Buff): void {
  const longer = buff.A?.getBuffByType(BuffType.ycjc);
  if (!longer || !isSuccess(buff.ff?.random, longer.value(0))) return;
  if (buff.time > 0) buff.time += longer.value(1) / WHOLE;
}

const isHeldBy = (buff: Buff, types: readonly number[]): boolean =>
  buff.B.getAllBuff().some(other => other !== buff && types.includes(other.__skillBuff.type));

/** Whoever is held several times is free with the last of them. */
abstract class HoldingBuff extends Buff {
  override exitBuff(): void {
    if (!isHeldBy(this, [BuffType.ice, BuffType.xy])) this.B.restore();
  }
}

/** Frozen in the middle of a movement. */
export class IceBuff extends HoldingBuff {
  override exBuff(): void {
    this.B.motionless();
    lengthen(this);
  }
}

/** Stunned. */
export class XyBuff extends HoldingBuff {
  override exBuff(): void {
    this.B.faint();
  }
}

/** Rooted: fights on with what is within reach. */
export class JgBuff extends Buff {
  override exBuff(): void {
    this.B.setJg();
  }

  override exitBuff(): void {
    this.B.isJg = isHeldBy(this, [BuffType.jg]);
  }
}
