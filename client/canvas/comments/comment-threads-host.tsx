import type { Editor } from "@tiptap/core";
import { type ComponentProps, type ReactNode, useEffect, useEffectEvent, useState } from "react";
import type { Chat } from "@/api/types";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { useCurrentContentEditor } from "@/client/editor/canvas-editor/current-editors";
import { getCommentAnchorFromSelection } from "@/client/editor/comments/comment-anchor";
import { setCommentThreadHighlights } from "@/client/editor/comments/comment-highlights";
import { cn } from "@/client/kit/cn";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { type BegunComment, beginComment, moveCommentDraft } from "./comment-drafts";
import { CommentThreadList } from "./comment-thread-list";
import type { CommentThreadPopover } from "./comment-thread-popover";
import { revealComment } from "./reveal-comment";
import { hasAnchor, useCommentThreads } from "./use-comment-threads";
import { useOutsideDismissal } from "./use-outside-dismissal";
import { useThreadFromAddress } from "./use-thread-from-address";

/** Comes once there is something to open: most people read a canvas first. */
const threadPopover = lateModule(() => import("./comment-thread-popover"));

/** The thread that is open beside the text, or the comment that will begin one. It keeps its key from then on. */
interface OpenComment extends BegunComment {
  readonly thread: Chat | null;
}

interface CommentThreadsHostProps {
  readonly canvasId: string;
  /** Whether the viewer may read the comments, and answer them. */
  readonly canRead: boolean;
  readonly canEdit: boolean;
  readonly enabled: boolean;
  /** The part of the text's right edge that something else covers. */
  readonly coveredClassName?: string | undefined;
  /**
   * Draws the text.
   * @param onComment Comments on what is selected there; none for those who can't comment.
   * @param isEdgeTaken Whether comments stand where the outline would.
   */
  readonly children: (onComment: (() => void) | undefined, isEdgeTaken: boolean) => ReactNode;
}

/** Surrounds a canvas's text with the discussions about it. */
export function CommentThreadsHost({
  canvasId,
  canRead,
  canEdit,
  enabled,
  coveredClassName,
  children,
}: CommentThreadsHostProps) {
  const editor = useCurrentContentEditor(canvasId);
  const [container, setContainer] = useState<HTMLElement | null>(null);
  const [opened, setOpened] = useState<OpenComment | null>(null);
  const [isListOpen, setIsListOpen] = useState(false);
  const [isSending, setIsSending] = useState(false);
  const { threads, add, upsert } = useCommentThreads(canvasId, canRead && enabled);
  const openThread = opened?.thread;
  const thread = threads.find(({ id }) => id === openThread?.id) ?? openThread ?? null;

  const open = (next: Chat) => {
    if (isSending || !hasAnchor(next) || next.id === openThread?.id) return;
    setIsListOpen(false);
    setOpened({ key: next.id, thread: next, anchor: next.comment_anchor });
  };
  const openAndReveal = (next: Chat) => {
    open(next);
    if (editor && hasAnchor(next)) revealComment(editor, next.comment_anchor);
  };
  const comment = () => {
    const anchor = editor && getCommentAnchorFromSelection(editor);
    if (!anchor || isSending) return;
    setOpened({ ...beginComment(editor, canvasId, anchor), thread: null });
    // Its mark shows what the comment is about. What stays selected would go into the next message of the chat.
    editor.commands.setTextSelection(editor.state.selection.to);
    // Whoever writes on at once doesn't write into the text.
    editor.view.dom.blur();
  };
  const activeId = thread?.id ?? opened?.key ?? null;
  const close = ({ returnFocus }: { readonly returnFocus: boolean }) => {
    setOpened(null);
    if (!returnFocus || !editor) return;
    if (editor.isEditable) editor.commands.focus(null, { scrollIntoView: false });
    // Text that can only be read takes no focus itself.
    else focusMark(editor.view.dom, activeId);
  };

  useKeyboardShortcuts(
    getShortcutBinding("commentOnSelection", (event) => {
      const selected = document.getSelection()?.anchorNode ?? null;
      if (!canRead || !enabled || !editor?.view.dom.contains(selected)) return;
      event.preventDefault();
      comment();
    }),
  );
  useThreadFromAddress({
    canvasId,
    isReady: canRead && enabled && editor !== null && !isSending,
    onOpen(named) {
      add(named);
      openAndReveal(named);
    },
  });
  const handlers = useOutsideDismissal({
    isOpen: opened !== null,
    isSending,
    text: editor?.view.dom,
    onDismiss: close,
  });

  const marked = threads
    .filter(({ id, archived_at }) => !archived_at || id === thread?.id)
    .map(({ id, comment_anchor: anchor }) => ({ id, anchor }));
  // What is being commented on stays marked while the focus is in the comment.
  const marks = opened && !thread ? [...marked, { id: opened.key, anchor: opened.anchor }] : marked;
  const openMarked = useEffectEvent((threadId: string) => {
    const pressed = threads.find(({ id }) => id === threadId);
    if (pressed) open(pressed);
  });
  useEffect(() => {
    if (!editor) return;
    setCommentThreadHighlights(editor, { threads: marks, activeId, onOpen: (id) => openMarked(id) });
  }, [editor, marks, activeId]);

  useLoadedInTime(editor, threads.length > 0);

  return (
    <>
      {children(canRead ? comment : undefined, opened !== null || isListOpen)}
      <div
        ref={setContainer}
        className={cn("pointer-events-none absolute inset-0 z-30 overflow-clip", coveredClassName)}
      >
        {canRead && threads.length > 0 && (
          <CommentThreadList
            threads={threads}
            open={isListOpen}
            onOpenChange={setIsListOpen}
            onOpenThread={openAndReveal}
          />
        )}
        {opened && (
          <LateThreadPopover
            key={opened.key}
            editor={editor}
            container={container}
            canvasId={canvasId}
            anchor={opened.anchor}
            thread={thread}
            canComment={canRead}
            canReact={canRead}
            korvelEnabled={canRead}
            canResolve={canEdit}
            enabled={enabled}
            isSending={isSending}
            onSendingChange={setIsSending}
            draftKey={opened.key}
            onCreate={async (created) => {
              moveCommentDraft(opened.key, created.id, () =>
                setOpened((current) => current && { ...current, thread: created }),
              );
              await upsert(created);
            }}
            onDismiss={() => close({ returnFocus: false })}
            onClose={() => close({ returnFocus: true })}
            handlers={handlers}
          />
        )}
      </div>
    </>
  );
}

/** Whoever selects text may comment on it, and goes on typing at once. */
function useLoadedInTime(editor: Editor | null, hasThreads: boolean): void {
  useEffect(() => {
    // Who opens a thread tries again what fails here.
    const load = () => void threadPopover.load().catch(() => {});
    if (hasThreads) load();
    const follow = () => {
      if (!editor?.state.selection.empty) load();
    };
    editor?.on("selectionUpdate", follow);
    return () => void editor?.off("selectionUpdate", follow);
  }, [editor, hasThreads]);
}

function LateThreadPopover(props: ComponentProps<typeof CommentThreadPopover>) {
  const popover = useLateModule(threadPopover);
  return popover && <popover.CommentThreadPopover {...props} />;
}

function focusMark(text: HTMLElement, threadId: string | null): void {
  const marks = text.querySelectorAll<HTMLElement>("[data-comment-thread]");
  const mark = [...marks].find((element) => element.getAttribute("data-comment-thread") === threadId);
  mark?.focus({ preventScroll: true });
}
