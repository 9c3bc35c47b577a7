/*
 * Draws a wiki page's claims from its frontmatter node and writes people's changes back through
 * the editor. An edit goes to `updateWikiClaim`, the changed node comes in as a prop, and both
 * lists are parsed and split anew from it. A claim that changes status is unmounted in one list
 * and mounted in the other, so a ref remembers where the keys were and a layout effect puts the
 * focus back. At most one row is open, known by its slug.
 */
import type { Editor } from "@tiptap/core";
import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore } from "react";
import { getEditorCanvasApi, type WikiClaimsPanelProps } from "@/client/editor/canvas-editor/canvas-api";
import { wikiClaimShowRow } from "@/client/editor/links/wiki-claim-events";
import { updateWikiClaim } from "@/client/editor/links/wiki-claims";
import { Icon } from "@/client/kit/icons/icon";
import { showLinkedText, useLinkCounts } from "./linked-texts";
import { useClaimFromAddress } from "./use-claim-from-address";
import { useEvidenceDisplay } from "./use-evidence-display";
import { WikiClaimEvidenceList } from "./wiki-claim-evidence-list";
import { type WikiClaimChanges, WikiClaimRow } from "./wiki-claim-row";
import { parseWikiClaims, type WikiClaim } from "./wiki-claims";

interface MovedClaim {
  readonly slug: string;
  /** Where the keys were: a selector within the claim's row. */
  readonly control: string;
}

/**
 * One constant array, so that a closed panel passes the same reference at each render instead of a
 * new empty one.
 */
const NO_CLAIMS: readonly WikiClaim[] = [];

/** What a wiki page claims, with what people say about it and what it rests on. */
export function WikiClaimsPanel({ editor, node, isOpen }: WikiClaimsPanelProps) {
  const claims = parseWikiClaims(node.attrs.hiddenFields.claims);
  const contested = claims.filter(({ status }) => status === "contested");
  // The exact opposite of the test above, so that each claim stands in one list and in one only.
  const supported = claims.filter(({ status }) => status !== "contested");
  const canEdit = useCanEdit(editor);
  const linkCounts = useLinkCounts(editor);
  const [openSlug, setOpenSlug] = useState<string>();
  const [showsContested, setShowsContested] = useState(false);
  /** A claim that goes to the other list takes people's keys with it, also when others contest it. */
  const moved = useRef<MovedClaim>(undefined);
  // Titles and people are asked for once somebody looks.
  const display = useEvidenceDisplay(isOpen ? claims : NO_CLAIMS, getEditorCanvasApi(editor));

  useEffect(() => {
    // A slug that matches no claim does no harm here: it just leaves all rows closed.
    const open = ({ detail }: DocumentEventMap[typeof wikiClaimShowRow]) => setOpenSlug(detail.slug);
    document.addEventListener(wikiClaimShowRow, open);
    return () => document.removeEventListener(wikiClaimShowRow, open);
  }, []);
  useClaimFromAddress(editor);

  const update = (slug: string, changes: WikiClaimChanges) => {
    // Set before the write, because the layout effect that reads it follows from the new node. A
    // note leaves the row in its list, so it needs no such mark.
    if ("status" in changes) moved.current = { slug, control: "[data-wiki-claim-status]" };
    // Otherwise the row would land in a closed `details`, where its button can't take focus.
    // Restoring needs nothing like it, as the supported list doesn't fold.
    if ("status" in changes && changes.status === "contested") setShowsContested(true);
    updateWikiClaim(editor, slug, changes);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: a claim has moved once the page's record is another.
  useLayoutEffect(() => {
    // Runs before the browser paints. The ref is cleared afterwards, or a later change of the
    // page, such as somebody else's note, would pull the focus back here.
    if (moved.current) focusMoved(editor, moved.current);
    moved.current = undefined;
  }, [editor, node]);

  const renderRow = (claim: WikiClaim) => {
    const { slug, evidence } = claim;
    return (
      <WikiClaimRow
        key={slug}
        claim={claim}
        isOpen={slug === openSlug}
        onToggle={() => setOpenSlug(slug === openSlug ? undefined : slug)}
        linkCount={linkCounts.get(slug) ?? 0}
        onShowText={() => {
          // Opens rather than toggles, so that a row that is open already stays open.
          setOpenSlug(slug);
          showLinkedText(editor, slug);
        }}
        onUpdate={canEdit ? (changes) => update(slug, changes) : undefined}
        onInterrupt={() => {
          // A ref rather than state: it is set while the row goes away and must be readable in the
          // layout effect without another render.
          moved.current = { slug, control: "[data-wiki-claim-note]" };
        }}
        renderEvidence={() => <WikiClaimEvidenceList evidence={evidence.map(display)} />}
      />
    );
  };

  return (
    <div className="flex flex-col gap-2 border-border border-t px-2 py-2.5 text-sm">
      <p className="flex gap-2 px-1 text-muted-foreground text-xs">
        <Icon name="IconCircleInfo" size={14} className="mt-px shrink-0" />
        Claims are structured statements backed by evidence. Keep things accurate by contesting or annotating
        a claim, or by editing the canvas directly.
      </p>
      {claims.length === 0 && (
        <p className="rounded-md border border-border-strong border-dashed px-3 py-4 text-center text-muted-foreground">
          No claims yet.
        </p>
      )}
      {supported.length > 0 && (
        <ul aria-label="Supported claims" className="max-h-96 overflow-y-auto">
          {supported.map(renderRow)}
        </ul>
      )}
      {contested.length > 0 && (
        <details
          open={showsContested}
          onToggle={({ currentTarget }) => setShowsContested(currentTarget.open)}
          className="group/contested"
        >
          <summary className="flex w-fit cursor-pointer items-center gap-1.5 rounded-sm px-1 py-0.5 text-secondary-foreground focus-visible:outline-2 focus-visible:outline-primary">
            <Icon
              name="IconChevronRight"
              size={12}
              className="text-icon-stroke transition-transform group-open/contested:rotate-90"
            />
            {contested.length} contested
          </summary>
          <ul aria-label="Contested claims" className="mt-1 max-h-96 overflow-y-auto">
            {contested.map(renderRow)}
          </ul>
        </details>
      )}
    </div>
  );
}

function focusMoved(editor: Editor, { slug, control }: MovedClaim): void {
  const rows = editor.view.dom.querySelectorAll("[data-wiki-claim-row]");
  // Slugs are free text, so they are compared in code: in a selector, the quote in `50% "of them"
  // by #1` would end the string early.
  const row = [...rows].find((element) => element.getAttribute("data-wiki-claim-row") === slug);
  const list = row?.closest("details");
  // When somebody else contested the claim, `update` never ran here and the list may still be
  // closed. Opening the element fires its toggle event, which brings `showsContested` into line.
  if (list) list.open = true;
  row?.querySelector<HTMLElement>(control)?.focus();
}

/** Rights change while a page is open. The editor draws what stands inside it anew for that. */
function useCanEdit(editor: Editor): boolean {
  // The editor's rights aren't React state, so they are read again after each transaction. The
  // snapshot is a boolean, so only a different answer causes a render. Without a canvas API the
  // answer is false.
  return useSyncExternalStore(
    (onChange) => {
      editor.on("transaction", onChange);
      return () => editor.off("transaction", onChange);
    },
    () => editor.isEditable && getEditorCanvasApi(editor)?.config.userCanEditCanvas === true,
  );
}
