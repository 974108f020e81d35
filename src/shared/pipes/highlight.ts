const MARKUP: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/**
 * The text as markup, with each match of a search word marked. Where several words match, the one
 * typed first wins.
 */
export function highlight(
  text: string | null | undefined,
  search: string | null | undefined,
): string {
  const words = (search ?? '').split(' ').filter((word) => word !== '');
  if (!text || words.length === 0) {
    return escapeMarkup(text ?? '');
  }
  const anyWord = new RegExp(`(${words.map(escapeExpression).join('|')})`, 'giu');
  return text
    .split(anyWord)
    .map((piece, index) => (index % 2 === 1 ? mark(piece) : escapeMarkup(piece)))
    .join('');
}

function mark(match: string) {
  return `<span class="search-highlight">${escapeMarkup(match)}</span>`;
}

function escapeMarkup(text: string) {
  return text.replace(/[&<>"']/g, (character) => MARKUP[character]);
}

function escapeExpression(word: string) {
  return word.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&');
}
