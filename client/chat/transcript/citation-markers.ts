/**
 * Where a text refers to its citations, between characters that nobody writes. They count as punctuation, so that
 * emphasis which ends before a marker still ends there.
 */
const MARKER = /\u27e6\ue000(\d+)\u27e7/g;
const TRAILING_MARKERS = /(?:\u27e6\ue000\d+\u27e7)+$/;
const TRAILING_SPACE = /\s*$/;
/** Nothing may follow the marks that end a block of code. */
const ENDS_WITH_FENCE = /(?:^|\n) {0,3}(?:`{3,}|~{3,})$/;

/** Puts references to the citations of these numbers behind the text's last word. */
export function appendCitationMarkers(text: string, numbers: readonly number[]): string {
  const markers = numbers.map((number) => `\u27e6\ue000${number}\u27e7`).join("");
  const end = text.search(TRAILING_SPACE);
  const words = text.slice(0, end);
  return words + (ENDS_WITH_FENCE.test(words) ? "\n\n" : "") + markers + text.slice(end);
}

/** The text as people copy it. */
export function withoutCitationMarkers(text: string): string {
  return text.replaceAll(MARKER, "");
}

/** What of a markdown tree matters to citations. */
interface CitedTree {
  readonly type: string;
  value?: string;
  url?: string;
  children?: CitedTree[];
  readonly data?: { readonly hName: string; readonly hProperties: Readonly<Record<string, string>> };
}

/** Turns the references in a markdown text into `citation` elements with the citation's number. */
export function citationMarkerPlugin() {
  return citeInTexts;
}

function citeInTexts(node: CitedTree): void {
  node.children = node.children?.flatMap((child) => {
    if (child.type === "text") return splitText(child.value ?? "", child);
    if (child.type === "link") return releaseMarkers(child);
    citeInTexts(child);
    return child;
  });
}

/** A bare address takes the marker behind it for a part of itself. */
function releaseMarkers(link: CitedTree): CitedTree[] {
  const last = link.children?.at(-1);
  const markers = last?.value?.match(TRAILING_MARKERS)?.[0];
  if (!last?.value || !markers) return [link];
  last.value = last.value.slice(0, -markers.length);
  link.url = withoutCitationMarkers(link.url ?? "");
  return [link, ...splitText(markers, link)];
}

function splitText(text: string, node: CitedTree): CitedTree[] {
  const pieces: CitedTree[] = [];
  let cursor = 0;
  for (const { 0: marker, 1: number = "", index } of text.matchAll(MARKER)) {
    if (index > cursor) pieces.push({ type: "text", value: text.slice(cursor, index) });
    pieces.push(citation(number));
    cursor = index + marker.length;
  }
  if (cursor === 0) return [node];
  if (cursor < text.length) pieces.push({ type: "text", value: text.slice(cursor) });
  return pieces;
}

function citation(number: string): CitedTree {
  return {
    type: "citation",
    data: { hName: "citation", hProperties: { "data-citation-id": number } },
    children: [{ type: "text", value: number }],
  };
}
