import { type Plugin, parseSync, Visitor } from 'vite';

/** Names no variable, or only in a function. */
const SAFE = /^(Literal|ThisExpression|FunctionExpression|ArrowFunctionExpression)$/;
const NAME = /[a-z_$]/i;

/**
 * Before version 16, Safari's engine can lose the variables that the first value of a field names, unless a function
 * gives the value. Without fields of that kind, what a fight computes would take nearly three times as long.
 */
export const guardedFields: Plugin = {
  name: 'guarded-fields',
  apply: 'build',
  enforce: 'post',
  // The end of the build: minifying takes such functions out again.
  generateBundle(_, files) {
    for (const file of Object.values(files)) if (file.type === 'chunk') file.code = guardFields(file.code);
  },
};

function guardFields(code: string): string {
  const additions: [at: number, text: string][] = [];
  const visitor = new Visitor({
    PropertyDefinition({ value }) {
      if (!value || SAFE.test(value.type) || !NAME.test(code.slice(value.start, value.end))) return;
      additions.push([value.start, '(()=>('], [value.end, '))()']);
    },
  });
  visitor.visit(parseSync('code.js', code).program);
  let guarded = '';
  let done = 0;
  for (const [at, text] of additions.sort(([a], [b]) => a - b)) {
    guarded += code.slice(done, at) + text;
    done = at;
  }
  return guarded + code.slice(done);
}
