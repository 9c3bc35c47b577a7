import { createContext, type ReactNode, use, useEffect, useRef, useState } from "react";

/** Comments that were begun and not sent, by thread id or, before there is a thread, by the popover's key. */
type CommentDrafts = Map<string, string>;

const CommentDraftsContext = createContext<CommentDrafts>(new Map());

/** Keeps what was begun in the comments of one canvas for as long as its page is open. */
export function CommentDraftsProvider({ children }: { readonly children: ReactNode }) {
  const [drafts] = useState<CommentDrafts>(() => new Map());
  return <CommentDraftsContext value={drafts}>{children}</CommentDraftsContext>;
}

/** The text begun under a key. It comes along when a new comment gets its thread, and so another key. */
export function useCommentDraft(key: string) {
  const drafts = use(CommentDraftsContext);
  const [text, setText] = useState(() => drafts.get(key) ?? "");
  const keptUnder = useRef(key);

  const keep = (next: string) => {
    if (next === "") drafts.delete(key);
    else drafts.set(key, next);
  };
  useEffect(() => {
    if (keptUnder.current === key) return;
    const begun = drafts.get(keptUnder.current);
    drafts.delete(keptUnder.current);
    keptUnder.current = key;
    if (begun) drafts.set(key, begun);
  }, [drafts, key]);

  return {
    text,
    updateText(next: string) {
      setText(next);
      keep(next);
    },
    clear() {
      setText("");
      drafts.delete(key);
      drafts.delete(keptUnder.current);
    },
  };
}
