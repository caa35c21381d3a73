/** What stays together in a line. */
export interface Piece {
  text: string;
  width: number;
}

/** Punctuation that must not begin a line, and that which must not end one. */
const CLOSING = '，。、；：？！）》」』】〕〉”’…—～·％,.;:?!)%\\]';
const OPENING = '（《「『【〔〈“‘(\\[';
const FULL_WIDTH = '\\u{2e80}-\\u{10ffff}';

/** A word or a full-width character, each with its punctuation; white space stands alone. */
const PIECES = new RegExp(`\\s|[${OPENING}]*(?:[^\\s${FULL_WIDTH}]+|\\S)[${CLOSING}]*`, 'gu');

export function piecesOf(text: string): string[] {
  return text.match(PIECES) ?? [];
}

/** Breaks a row of pieces into lines; a piece "\n" always ends one. White space at a break is left out. */
export function breakLines<P extends Piece>(pieces: readonly P[], maxWidth: number): P[][] {
  let line: P[] = [];
  let width = 0;
  const lines = [line];
  const nextLine = () => {
    line = [];
    width = 0;
    lines.push(line);
  };
  for (const piece of pieces) {
    if (piece.text === '\n') {
      nextLine();
      continue;
    }
    // Sums of widths may miss the measured width of the whole by their last digits.
    if (line.length > 0 && width + piece.width > maxWidth + 0.01) {
      if (line.at(-1)!.text === ' ') line.pop();
      nextLine();
      if (piece.text === ' ') continue;
    }
    line.push(piece);
    width += piece.width;
  }
  return lines;
}

/** Pieces with their widths; what is longer than a whole line comes character by character. */
export function measurePieces(text: string, maxWidth: number, widthOf: (text: string) => number): Piece[] {
  return piecesOf(text).flatMap(piece => {
    const width = piece === '\n' ? 0 : widthOf(piece);
    if (width <= maxWidth) return { text: piece, width };
    return Array.from(piece, character => ({ text: character, width: widthOf(character) }));
  });
}
