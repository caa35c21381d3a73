/*
 * Puts together the decision trees of four kinds of unit. Each class overrides init and stores a
 * selector as its root, in which a single class becomes a direct child and a list becomes a
 * sequence of steps. Steps pass on what they find through the context of the tree, so the order
 * within a list matters.
 */
import { BTreeAssist, BTreeAttack, BTreeHeal, BTreeMove, BTreeWait } from './actions';
import { BTree } from './b-tree';
import { type BTreeNode, BTreeSelector, BTreeSequencer } from './b-tree-node';
import { BTreeFindInjured, BTreeFindPosition, BTreeFindTarget, BTreeSelectSkill } from './checks';

type Kind = new (tree: BTree) => BTreeNode;

/** The first of the lines that succeeds from its beginning to its end. */
function firstOf(tree: BTree, ...lines: readonly (Kind | readonly Kind[])[]): BTreeNode {
  const root = new BTreeSelector(tree);
  for (const line of lines) {
    if (typeof line === 'function') root.add(new line(tree));
    else {
      const sequence = root.add(new BTreeSequencer(tree));
      for (const Step of line) sequence.add(new Step(tree));
    }
  }
  return root;
}

/** Walks up to its target. */
export class BTreeAttacker extends BTree {
  /**
   * Called by the constructor of BTree. A field with an initial value in this class would be set
   * only afterwards and would overwrite what init had stored in it.
   */
  override init(): void {
    this.root = firstOf(
      this,
      BTreeWait,
      BTreeAttack,
      [BTreeSelectSkill, BTreeFindTarget, BTreeAttack],
      [BTreeSelectSkill, BTreeFindPosition, BTreeMove],
    );
  }
}

/** Shoots from where it stands. */
export class BTreeDefender extends BTree {
  override init(): void {
    this.root = firstOf(this, BTreeAttack, [BTreeSelectSkill, BTreeFindTarget, BTreeAttack]);
  }
}

export class BTreeHealer extends BTree {
  override init(): void {
    this.root = firstOf(this, [BTreeFindInjured, BTreeSelectSkill, BTreeHeal]);
  }
}

export class BTreeAssistant extends BTree {
  override init(): void {
    this.root = firstOf(this, [BTreeSelectSkill, BTreeAssist]);
  }
}
