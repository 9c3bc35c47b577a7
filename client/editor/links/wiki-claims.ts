import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { keepRecordChange } from "./kept-record-changes";
import { tellOfWikiClaim, wikiClaimShowRow } from "./wiki-claim-events";

/** A claim as a wiki page's frontmatter records it. Keys that aren't listed here are kept as they are. */
export interface WikiClaimRecord extends Readonly<Record<string, unknown>> {
  readonly slug: string;
  readonly text?: unknown;
  readonly status?: unknown;
  readonly note?: string | null;
}

export interface IndexedWikiClaim {
  readonly slug: string;
  /** Its place in the list of claims, counted from 1. */
  readonly index: number;
  readonly record: WikiClaimRecord;
}

export type WikiClaimsIndex = ReadonlyMap<string, IndexedWikiClaim>;

/** Every change of a frontmatter makes another node. */
const knownIndexes = new WeakMap<Node, WikiClaimsIndex | undefined>();

export function getWikiClaimsIndex(editor: Editor): WikiClaimsIndex | undefined {
  return wikiClaimsOf(editor.state.doc);
}

/** The claims of a wiki page by their slugs; nothing for other documents. */
export function wikiClaimsOf({ firstChild }: Node): WikiClaimsIndex | undefined {
  if (firstChild?.type.name !== "frontmatter") return undefined;
  if (!knownIndexes.has(firstChild)) knownIndexes.set(firstChild, indexClaims(firstChild));
  return knownIndexes.get(firstChild);
}

function indexClaims({ attrs }: Node): WikiClaimsIndex | undefined {
  const claims: unknown = attrs.hiddenFields?.claims;
  return Array.isArray(claims) ? indexWikiClaims(claims) : undefined;
}

/** The claims that a frontmatter lists, by their slugs; what has no slug is none. */
export function indexWikiClaims(claims: unknown): WikiClaimsIndex {
  const records: readonly unknown[] = Array.isArray(claims) ? claims : [];
  return new Map(
    records.flatMap((record, place) => {
      if (!isClaimRecord(record)) return [];
      const slug = record.slug.trim();
      return slug ? [[slug, { slug, index: place + 1, record }]] : [];
    }),
  );
}

function isClaimRecord(value: unknown): value is WikiClaimRecord {
  return typeof value === "object" && value !== null && "slug" in value && typeof value.slug === "string";
}

/** Changes what the page records about a claim, for everyone. An empty note is taken away. */
export function updateWikiClaim(editor: Editor, slug: string, patch: Partial<WikiClaimRecord>): void {
  if (!getEditorCanvasApi(editor)?.config.userCanEditCanvas) return;
  // The same entry that people were shown: a slug may stand in the list twice, and with blanks around it.
  const claim = getWikiClaimsIndex(editor)?.get(slug.trim());
  if (!claim) return;
  const { hiddenFields } = editor.state.doc.firstChild?.attrs ?? {};
  const { note, ...record }: WikiClaimRecord = { ...claim.record, ...patch };
  const claims = hiddenFields.claims.with(claim.index - 1, note ? { ...record, note } : record);
  editor.view.dispatch(editor.state.tr.setNodeAttribute(0, "hiddenFields", { ...hiddenFields, claims }));
  keepRecordChange(editor, () => {
    const found = getWikiClaimsIndex(editor)?.get(claim.slug)?.record;
    const isAsBefore = Object.keys(patch).every((key) => (found?.[key] ?? "") === (claim.record[key] ?? ""));
    if (isAsBefore) updateWikiClaim(editor, slug, patch);
  });
}

const ROW = "data-wiki-claim-row";
const MARKED_ROW = "bg-accent";
const MARKED_MS = 1400;

/** Scrolls to a claim in the page's list of claims, and tells whether it stands there. */
export function scrollToWikiClaimRow(editor: Editor, slug: string): boolean {
  const rows = editor.view.dom.querySelectorAll<HTMLElement>(`[${ROW}]`);
  const row = [...rows].find((element) => element.getAttribute(ROW) === slug);
  if (!row) return false;
  for (
    let around = row.closest("details");
    around;
    around = around.parentElement?.closest("details") ?? null
  ) {
    around.open = true;
  }
  tellOfWikiClaim(wikiClaimShowRow, { slug });
  scrollSmoothly(row, "center");
  row.classList.add(MARKED_ROW);
  setTimeout(() => row.classList.remove(MARKED_ROW), MARKED_MS);
  return true;
}
