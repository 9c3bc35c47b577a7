/*
 * Takes a claim's slug from the hash of the address, scrolls to that claim's row and then clears
 * the hash.
 */
import { useLocation, useNavigate } from "@tanstack/react-router";
import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { parseWikiClaimHref } from "@/client/editor/links/wiki-claim-links";
import { scrollToWikiClaimRow } from "@/client/editor/links/wiki-claims";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Shows the claim that the window's address names, which then names it no more. */
export function useClaimFromAddress(editor: Editor): void {
  const hash = useLocation({ select: (location) => location.hash });
  const navigate = useNavigate();

  useEffect(() => {
    const slug = parseWikiClaimHref(`#${hash}`)?.slug;
    // Without a row to scroll to, the address keeps its hash.
    if (!slug || !scrollToWikiClaimRow(editor, slug)) return;
    // Path, search and state stay, and replacing the entry adds no step to the history.
    navigate({ to: ".", search: true, state: true, hash: "", replace: true }).catch(showErrorToast);
  }, [editor, hash, navigate]);
}
