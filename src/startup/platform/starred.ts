/** The answer for a refused text: what may be shown in its place. */
export function starred(text: string) {
  return { content: { replaced_content: text.replace(/[^*]/gsu, '*') } };
}
