import "./canvas-table-of-contents.css";
import type { Editor } from "@tiptap/core";
import type { CSSProperties, KeyboardEvent, MouseEvent } from "react";
import { scrollToHeading } from "@/client/editor/blocks/contents/scroll-to-heading";
import { useContentsItems } from "@/client/editor/blocks/contents/use-contents";
import { useCurrentContentEditor } from "@/client/editor/canvas-editor/current-editors";
import type { ContentsItem } from "@/client/editor/schema/contents";

const INDENT_PX = 8;
/** More would run into one. */
const MOST_MARKS = 40;

interface CanvasTableOfContentsProps {
  readonly canvasId: string;
  /** Called after every jump. */
  readonly onItemClick?: () => void;
}

/** The outline of a canvas's text at its right edge: small marks that open into a list of the headings. */
export function CanvasTableOfContents({ canvasId, onItemClick }: CanvasTableOfContentsProps) {
  const editor = useCurrentContentEditor(canvasId);
  return editor && <Outline editor={editor} onItemClick={onItemClick} />;
}

interface OutlineProps {
  readonly editor: Editor;
  readonly onItemClick: (() => void) | undefined;
}

function Outline({ editor, onItemClick }: OutlineProps) {
  const headings = useContentsItems(editor);
  if (headings.length === 0) return null;
  const step = Math.ceil(headings.length / MOST_MARKS);
  const marks = headings.filter((_, index) => index % step === 0);
  // The desktop client keeps its routes where these addresses would go.
  const open = (event: MouseEvent, { id }: ContentsItem) => {
    event.preventDefault();
    scrollToHeading(editor, id);
    onItemClick?.();
  };
  return (
    <nav aria-label="Table of contents" className="canvas-outline max-sm:hidden">
      <div aria-hidden className="canvas-outline-marks">
        {marks.map(({ id, level }) => (
          <span key={id} style={{ "--level": level } as CSSProperties} />
        ))}
      </div>
      <div className="canvas-outline-list posthog-sensitive">
        {headings.map((heading, index) => (
          <a
            key={heading.id}
            href={`#${heading.id}`}
            data-indent={heading.level}
            // One stop of the Tab key for the whole list; the arrow keys lead through it.
            tabIndex={index === 0 ? 0 : -1}
            draggable={false}
            className="shrink-0 truncate rounded-sm px-2 py-1 text-secondary-foreground text-xs hover:bg-accent hover:text-foreground focus-visible:bg-accent focus-visible:text-foreground focus-visible:outline-none"
            onClick={(event) => open(event, heading)}
            onAuxClick={(event) => event.preventDefault()}
            onKeyDown={moveFocus}
          >
            <span style={{ paddingInlineStart: INDENT_PX * (heading.level - 1) }}>{heading.textContent}</span>
          </a>
        ))}
      </div>
    </nav>
  );
}

function moveFocus(event: KeyboardEvent<HTMLAnchorElement>): void {
  const link = event.currentTarget;
  if (event.key === "Escape") link.blur();
  const targets: Partial<Record<string, Element | null | undefined>> = {
    ArrowDown: link.nextElementSibling,
    ArrowUp: link.previousElementSibling,
    Home: link.parentElement?.firstElementChild,
    End: link.parentElement?.lastElementChild,
  };
  if (!(event.key in targets)) return;
  event.preventDefault();
  const target = targets[event.key];
  if (target instanceof HTMLElement) target.focus();
}
