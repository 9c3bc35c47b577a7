/** Strings whole, each mark alone, and what stands between marks. */
const TOKENS = /"[^"\\]*(?:\\.[^"\\]*)*"|[{}[\],:]|[^\s{}[\],:"]+/g;

/**
 * Data set on lines of its own, other text as it is. It is only spaced anew: some systems send numbers that are longer
 * than the page's own can be.
 */
export function formatPayload(text: string): string {
  if (!isStructuredData(text)) return text;
  const tokens = text.match(TOKENS) ?? [];
  let depth = 0;
  const lineBreak = () => `\n${"  ".repeat(depth)}`;
  const spaced = tokens.map((token, place) => {
    if (isOpening(token)) {
      if (isClosing(tokens[place + 1])) return token;
      depth += 1;
      return token + lineBreak();
    }
    if (isClosing(token)) {
      if (isOpening(tokens[place - 1])) return token;
      depth -= 1;
      return lineBreak() + token;
    }
    if (token === ",") return token + lineBreak();
    return token === ":" ? ": " : token;
  });
  return spaced.join("");
}

function isStructuredData(text: string): boolean {
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === "object" && value !== null;
  } catch {
    // Anything may start a run: a mail, a form, a few words.
    return false;
  }
}

function isOpening(token: string | undefined): boolean {
  return token === "{" || token === "[";
}

function isClosing(token: string | undefined): boolean {
  return token === "}" || token === "]";
}
