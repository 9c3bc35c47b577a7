import {
  type MouseEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import type { ChatMessageAnnotationAttachment } from "@/client/core/chat/composer-attachment";
import { useOptionalComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { SelectionCommentBox } from "./selection-comment-box";
import { clearSelectionIn, readSelectionDraft, type SelectionDraft } from "./selection-draft";
import { SelectionToolbar } from "./selection-toolbar";
import { useCommentedText } from "./use-commented-text";

interface SelectionCommentCaptureProps {
  readonly messageId: string;
  /** Whether nothing new can be selected. A comment that is being written can still be finished. */
  readonly disabled?: boolean;
  /** Comments on this message that wait in the composer. */
  readonly annotations?: readonly ChatMessageAnnotationAttachment[];
  readonly onSelectionMenuOpenChange: (isOpen: boolean) => void;
  readonly children: ReactNode;
}

interface Capture {
  readonly draft: SelectionDraft;
  /** Whether the comment is being written, not just its passage selected. */
  readonly isCommenting: boolean;
}

/** Stands around the words of an answer, where people select what they want to comment on. */
export function SelectionCommentCapture({
  messageId,
  disabled = false,
  annotations = [],
  onSelectionMenuOpenChange,
  children,
}: SelectionCommentCaptureProps) {
  const add = useOptionalComposerAttachments((composer) => composer.addChatMessageAnnotationAttachment);
  const text = useRef<HTMLDivElement>(null);
  const [capture, setCapture] = useState<Capture | null>(null);
  const waiting = annotations.flatMap(({ textRange }) => textRange ?? []);
  // The window's selection is in the box by then.
  useCommentedText(text, capture?.isCommenting ? [...waiting, capture.draft.textRange] : waiting);

  const read = () => {
    const draft = text.current && readSelectionDraft(text.current);
    if (draft) setCapture({ draft, isCommenting: false });
  };
  const end = ({ keepSelection = false } = {}) => {
    if (text.current && !keepSelection) clearSelectionIn(text.current);
    setCapture(null);
  };
  const submit = ({ selectedText, selectedTextTruncated, textRange }: SelectionDraft, comment: string) => {
    const body = comment.trim();
    if (body === "") return;
    end();
    add?.({ messageId, selectedText, selectedTextTruncated, textRange, body });
  };

  const endByItself = useEffectEvent(end);
  const isLeftOver = disabled && capture?.isCommenting === false;
  useEffect(() => {
    if (isLeftOver) endByItself();
  }, [isLeftOver]);
  return (
    <div className="relative min-w-0 selection:bg-primary/20">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: people select text with the pointer. */}
      <div
        ref={text}
        onMouseUp={(event) => {
          // A click on selected text lets go of it only after this event.
          if (!disabled && isPlainPress(event)) setTimeout(read);
        }}
      >
        {children}
      </div>
      {capture && !isLeftOver && (
        <DraftLayer onLeave={end}>
          {capture.isCommenting ? (
            <SelectionCommentBox
              messageId={messageId}
              draft={capture.draft}
              onCancel={end}
              onSubmit={(comment) => submit(capture.draft, comment)}
            />
          ) : (
            <SelectionToolbar
              draft={capture.draft}
              onComment={() => setCapture({ ...capture, isCommenting: true })}
              onOpenChange={onSelectionMenuOpenChange}
            />
          )}
        </DraftLayer>
      )}
    </div>
  );
}

interface DraftLayerProps {
  readonly onLeave: (options?: { readonly keepSelection: boolean }) => void;
  readonly children: ReactNode;
}

/** Holds what stands around the passage. Escape and a press anywhere else end it. */
function DraftLayer({ onLeave, children }: DraftLayerProps) {
  const layer = useRef<HTMLDivElement>(null);
  const leave = useEffectEvent(onLeave);
  // It listens as soon as it is seen.
  useLayoutEffect(() => {
    const listeners = new AbortController();
    const { signal } = listeners;
    const press = (event: PointerEvent) => {
      if (event.target instanceof Node && layer.current?.contains(event.target)) return;
      // Whoever opens a menu wants to do something with the selected text.
      leave({ keepSelection: !isPlainPress(event) });
    };
    const key = (event: KeyboardEvent) => {
      if (event.key !== "Escape" || event.defaultPrevented) return;
      event.preventDefault();
      leave();
    };
    document.addEventListener("pointerdown", press, { capture: true, signal });
    document.addEventListener("keydown", key, { signal });
    return () => listeners.abort();
  }, []);
  return (
    <div ref={layer} data-selection-draft="">
      {children}
    </div>
  );
}

function isPlainPress({ button, ctrlKey }: MouseEvent | globalThis.MouseEvent): boolean {
  return button === PRIMARY_BUTTON && !ctrlKey;
}
