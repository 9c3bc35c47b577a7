import type { Editor } from "@tiptap/core";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import {
  tellOfWikiClaim,
  type WikiClaimPopoverOpenDetail,
  wikiClaimHoverEnd,
  wikiClaimPopoverClose,
  wikiClaimPopoverOpen,
} from "./wiki-claim-events";
import { getWikiClaimsIndex, scrollToWikiClaimRow, updateWikiClaim } from "./wiki-claims";

const OPEN_DELAY_MS = 350;

type Opening = Pick<WikiClaimPopoverOpenDetail, "slug" | "anchorEl" | "mode" | "pointerX">;

/** Asks the page to tell more about the claims that one editor links to. */
export class ClaimPopover {
  readonly #editor: Editor;
  #opening: ReturnType<typeof setTimeout> | undefined;
  #hasOpened = false;

  constructor(editor: Editor) {
    this.#editor = editor;
  }

  openSoon(opening: Opening): void {
    this.#opening = setTimeout(() => {
      this.#opening = undefined;
      this.open(opening);
    }, OPEN_DELAY_MS);
  }

  /** Answers false where nothing is known of the claim. While text is selected its menu stands there, and no card opens. */
  open({ slug, ...opening }: Opening): boolean {
    this.#cancel();
    const editor = this.#editor;
    if (!editor.state.selection.empty) return true;
    const claim = getWikiClaimsIndex(editor)?.get(slug);
    const { canvas, config } = getEditorCanvasApi(editor) ?? {};
    if (!claim || !canvas) return false;
    this.#hasOpened = true;
    tellOfWikiClaim(wikiClaimPopoverOpen, {
      ...opening,
      slug,
      claim: claim.record,
      claimNumber: claim.index,
      canEdit: config?.userCanEditCanvas ?? false,
      currentCanvasId: canvas.id,
      onShowInPanel: () => scrollToWikiClaimRow(editor, slug),
      onUpdateClaim: (patch) => updateWikiClaim(editor, slug, patch),
    });
    return true;
  }

  pointerLeft(slug: string): void {
    if (!this.#cancel()) tellOfWikiClaim(wikiClaimHoverEnd, { slug });
  }

  close(): void {
    this.#cancel();
    tellOfWikiClaim(wikiClaimPopoverClose, null);
  }

  /** Closes the popover if this editor opened it. One that another editor opened stays. */
  destroy(): void {
    this.#cancel();
    if (this.#hasOpened) this.close();
  }

  #cancel(): boolean {
    const wasPending = this.#opening !== undefined;
    clearTimeout(this.#opening);
    this.#opening = undefined;
    return wasPending;
  }
}
