/*
 * Turns one source of a wiki claim into the icon, label, link and notes that a view shows. The
 * kind picks the branch, and a source whose own field is missing, blank or no string falls through
 * to the display for unsupported evidence. Canvas sources go on to describeCanvas, which adds
 * author and version by means of the lookups that the caller passes in. Each branch spreads
 * NOTHING_MORE first and then sets what it knows, so no field of the display is ever left out.
 */
import { checkAddress } from "@/shared/address/check-address";

/** A source on which a wiki page's claim rests. It comes from documents and proposals: only its kind is sure. */
export interface ClaimEvidence {
  readonly kind: string;
  readonly canvas_id?: unknown;
  readonly history_id?: unknown;
  readonly author_id?: unknown;
  readonly url?: unknown;
  readonly label?: unknown;
}

/** Each lookup answers null for what isn't there, and undefined for what isn't known yet. */
interface EvidenceQuestion {
  readonly ev: ClaimEvidence;
  /** The page that has the claim; none for a page that is yet to be made. */
  readonly currentCanvasId: string | null | undefined;
  /**
   * Null shows the canvas as unavailable, while undefined shows its id as the label and still
   * links to it.
   */
  readonly lookupCanvas: (canvasId: string) => { readonly title: string } | null | undefined;
  readonly lookupAuthor: (userId: string) => EvidenceAuthor | null | undefined;
  /**
   * May be left out, and then no version is shown.
   */
  readonly lookupCanvasHistory?: (historyId: string) => EvidenceVersion | null | undefined;
}

interface EvidenceAuthor {
  readonly name?: string | null | undefined;
  readonly profilePictureUrl?: string | null | undefined;
}

interface EvidenceVersion {
  readonly version: number;
  /**
   * Parsed with Date; a text that it can't read costs only the date in the title, not the version.
   */
  readonly modified_at: string;
}

export interface ClaimEvidenceDisplay {
  /**
   * "user" also comes from a canvas source, namely one that names the claim's own page.
   */
  readonly kind: "user" | "canvas" | "url" | "reported" | "unknown";
  readonly icon: "IconPencil" | "IconFileText" | "IconChainLink4" | "IconBubbleText";
  readonly label: string;
  readonly labelTitle: string;
  readonly labelMuted: boolean;
  /** A small note after the label. */
  readonly labelMeta: string | null;
  readonly labelMetaTitle: string | null;
  readonly href: string | null;
  /** Which version of a canvas says so. */
  readonly meta: string | null;
  readonly metaTitle: string | null;
  readonly authorName: string | null;
  readonly authorAvatarUrl: string | null;
  readonly authorId: string | null;
}

/**
 * Must be spread before the fields of a branch, as the later keys win.
 */
const NOTHING_MORE = {
  labelMuted: false,
  labelMeta: null,
  labelMetaTitle: null,
  href: null,
  meta: null,
  metaTitle: null,
  authorName: null,
  authorAvatarUrl: null,
  authorId: null,
} as const;

/** The texts and the address by which a view shows one source of a claim. */
export function describeClaimEvidence(question: EvidenceQuestion): ClaimEvidenceDisplay {
  const { kind, canvas_id, url, label } = question.ev;
  if (kind === "canvas" && isText(canvas_id)) return describeCanvas(canvas_id, question);
  // The label drops scheme, query and hash, so the title keeps the whole address. One that
  // checkAddress turns down stays readable but gets no link: a "javascript:" address is shown as
  // it is, with null as its href.
  if (kind === "url" && isText(url)) {
    return {
      ...NOTHING_MORE,
      kind: "url",
      icon: "IconChainLink4",
      label: shortAddress(url),
      labelTitle: url,
      href: checkAddress(url)?.href ?? null,
    };
  }
  if (kind === "reported" && isText(label)) {
    return {
      ...NOTHING_MORE,
      kind: "reported",
      icon: "IconBubbleText",
      label,
      labelTitle: `Reported source (not independently verifiable): ${label}`,
      labelMeta: "· reported",
      labelMetaTitle: "Stated by the writer; Korvel could not verify this source.",
    };
  }
  return {
    ...NOTHING_MORE,
    kind: "unknown",
    icon: "IconFileText",
    label: "Unsupported evidence",
    labelTitle: "This version of Korvel cannot display this evidence.",
    labelMuted: true,
  };
}

function describeCanvas(canvasId: string, question: EvidenceQuestion): ClaimEvidenceDisplay {
  const origin = { ...authorOf(question), ...versionOf(question) };
  // Compared before any canvas lookup, so the page itself needs no title and gets no link. For a
  // page yet to be made the id is null or undefined, which never equals a text.
  if (canvasId === question.currentCanvasId) {
    const label = "Edited manually";
    const labelTitle = origin.authorName ? `${label} by ${origin.authorName}` : label;
    return { ...NOTHING_MORE, ...origin, kind: "user", icon: "IconPencil", label, labelTitle };
  }
  const canvas = question.lookupCanvas(canvasId);
  // Only null counts as gone. Undefined must go on to the ordinary display, or a canvas that isn't
  // known yet would be called deleted. The author is left out here, but the version is kept.
  if (canvas === null) {
    return {
      ...NOTHING_MORE,
      ...versionOf(question),
      kind: "canvas",
      icon: "IconFileText",
      label: "Canvas unavailable",
      labelTitle: `Canvas ${canvasId} was deleted or you don't have access`,
      labelMuted: true,
    };
  }
  // An empty title falls back to the id as well, so the label is never blank.
  const label = canvas?.title || canvasId;
  // The encoding keeps an id with a slash or question mark within one part of the path.
  const href = `/m/${encodeURIComponent(canvasId)}`;
  return { ...NOTHING_MORE, ...origin, kind: "canvas", icon: "IconFileText", label, labelTitle: label, href };
}

function authorOf({ ev: { author_id }, lookupAuthor }: EvidenceQuestion) {
  const author = isText(author_id) ? lookupAuthor(author_id) : null;
  return {
    authorName: author?.name || null,
    authorAvatarUrl: author?.profilePictureUrl || null,
    authorId: author && isText(author_id) ? author_id : null,
  };
}

const day = new Intl.DateTimeFormat("en-US", { month: "short", day: "numeric", year: "numeric" });

function versionOf({ ev: { history_id }, lookupCanvasHistory }: EvidenceQuestion) {
  const entry = isText(history_id) ? lookupCanvasHistory?.(history_id) : null;
  if (!entry) return { meta: null, metaTitle: null };
  const time = new Date(entry.modified_at);
  // Formatting an invalid date throws a RangeError, hence the check. Version 3 modified at
  // "2026-12-18T09:30:00Z" gives "v3" and, in UTC, "Version 3 of Dec 18, 2026".
  const since = Number.isNaN(time.getTime()) ? "" : ` of ${day.format(time)}`;
  return { meta: `v${entry.version}`, metaTitle: `Version ${entry.version}${since}` };
}

/** The place and page of an address, without what browsers need to find it. */
function shortAddress(address: string): string {
  // The URL constructor throws on what it can't parse, so such a text is shown unchanged.
  if (!URL.canParse(address)) return address;
  const { host, pathname } = new URL(address);
  return host ? host.replace(/^www\./, "") + pathname.replace(/\/$/, "") : address;
}

/**
 * Blank texts don't count, but the value itself isn't trimmed.
 */
function isText(value: unknown): value is string {
  return typeof value === "string" && value.trim() !== "";
}
