import { SysTips } from '#ui/tips/sys-tips';

const QUESTION =
  '退出场景后会<color=#f74343>清空当前造成的伤害</color>且需要<color=#f74343>等待60秒</color>才能再次进入，是否确定离开?';

/** Answers what takes the question back, for when the boss falls meanwhile. */
export function askToLeave(leave: () => void): () => void {
  const box = SysTips.show(QUESTION, '确定', '取消');
  if (!box) return () => {};
  const remove = () => {
    if (box.valid) box.remove();
  };
  box.cbOk = () => {
    remove();
    leave();
  };
  box.cbCancel = remove;
  return remove;
}
