import type { WikiClaimStatus } from "@/api/types";
import type { ServiceContext } from "../context";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { pagesOfWiki, type WikiPageRecord, type WikiRecord } from "../records/wikis";
import { isMember } from "../rights/levels";
import { type WikiClaim, WikiPage } from "./page-text";

/** A page of a wiki that somebody may open. */
export interface OpenPage {
  readonly canvas: CanvasRecord;
  readonly entityType: string | null;
}

interface PageContent {
  readonly claims: readonly WikiClaim[];
  readonly excerpt: string;
}

const EMPTY: PageContent = { claims: [], excerpt: "" };
const LONGEST_EXCERPT = 240;
/** Enough for an excerpt, whatever its addresses. */
const READ_AHEAD = 2000;

/** Every change of a canvas makes another record. */
const known = new WeakMap<CanvasRecord, PageContent>();

/** The pages of a wiki with what people have typed until now. */
export async function openPages(
  service: ServiceContext,
  person: Person,
  wiki: WikiRecord,
): Promise<readonly OpenPage[]> {
  await Promise.all(
    pagesOfWiki(service.store, wiki.id).map((page) => service.prepareReading(page.canvas_id)),
  );
  return pagesOfWiki(service.store, wiki.id).flatMap(({ canvas_id, entity_type }: WikiPageRecord) => {
    const canvas = service.readCanvas(canvas_id);
    return canvas && isMember(service.store, person, canvas) ? [{ canvas, entityType: entity_type }] : [];
  });
}

export function readPage(canvas: CanvasRecord): PageContent {
  const content = known.get(canvas) ?? contentOf(canvas);
  known.set(canvas, content);
  return content;
}

export function claimStatus({ status }: WikiClaim): WikiClaimStatus {
  return status === "contested" ? "contested" : "supported";
}

function contentOf({ content }: CanvasRecord): PageContent {
  try {
    const page = new WikiPage(content);
    // Of several with one slug the last one counts, as in the page itself.
    const claims = new Map(page.claims.map((claim) => [claim.slug.trim(), claim]));
    claims.delete("");
    return { claims: [...claims.values()], excerpt: excerptOf(page.prose) };
  } catch {
    // Its first lines can't be read until somebody mends them. The page is there all the same.
    return EMPTY;
  }
}

/** The first paragraph without its marks. */
function excerptOf(prose: string): string {
  const paragraph = prose
    .slice(0, READ_AHEAD)
    .split(/\n\s*\n/)
    .map((block) => (/^(?:#|```|~~~|\||---|>|<)/.test(block.trim()) ? "" : words(block)))
    .find(Boolean);
  if (!paragraph || paragraph.length <= LONGEST_EXCERPT) return paragraph ?? "";
  return `${paragraph.slice(0, LONGEST_EXCERPT).replace(/\s+\S*$/, "")}…`;
}

function words(markdown: string): string {
  return markdown
    .replace(/!\[[^\]]*\]\([^)]*\)/g, "")
    .replace(/\[((?:\\.|[^[\]\\])*)\]\([^)]*\)/g, "$1")
    .replace(/^\s*(?:[-*+]|\d+\.)\s+/gm, "")
    .replace(/(?<!\\)(?:\*+|`+|~~)/g, "")
    .replace(/\\([^\w\s])/g, "$1")
    .replace(/\s+/g, " ")
    .trim();
}
