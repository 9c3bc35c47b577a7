import { decodeSegment } from "@/client/core/links/link-address";

/** A claim that a wiki page records about itself. */
export interface WikiClaimReference {
  /** None for a claim of the page that the link stands in. */
  readonly canvasId?: string;
  readonly slug: string;
}

const SCHEME = "wiki-claim:";
const FRAGMENT = `#${SCHEME}`;
const CANVAS_ROUTE = /^#\/m\/([^#]+)$/;
const CANVAS_PATH = /^\/m\/([^/]+)$/;

export function wikiClaimHref(slug: string): string {
  // What looks like an escape in a slug must not be read as one. Browsers escape the rest.
  return SCHEME + slug.replaceAll("%", "%25");
}

/** The claim that an address, as it was written, leads to. */
export function parseWikiClaimHref(href: string): WikiClaimReference | undefined {
  const address = href.startsWith(SCHEME) ? `#${href}` : href;
  const place = address.indexOf(FRAGMENT);
  if (place < 0) return undefined;
  const slug = decodeSegment(address.slice(place + FRAGMENT.length))?.trim();
  if (!slug) return undefined;
  const page = address.slice(0, place);
  if (page === "") return { slug };
  const canvasId = page.startsWith("#") ? page.match(CANVAS_ROUTE)?.[1] : canvasIdInPath(page);
  return canvasId === undefined ? undefined : { canvasId, slug };
}

function canvasIdInPath(page: string): string | undefined {
  // Only the path counts, wherever the page is served.
  const base = "https://page.invalid";
  if (page.includes("#") || !URL.canParse(page, base)) return undefined;
  return new URL(page, base).pathname.match(CANVAS_PATH)?.[1];
}
