import "./canvas-table-of-contents.css";
import type { Editor } from "@tiptap/core";
import type { ComponentProps, CSSProperties, MouseEvent } from "react";
import type { ActionItem } from "@/api/types";
import { scrollToHeading } from "@/client/editor/blocks/contents/scroll-to-heading";
import { useContentsItems } from "@/client/editor/blocks/contents/use-contents";
import { useCurrentContentEditor } from "@/client/editor/canvas-editor/current-editors";
import { Separator } from "@/client/kit/basics/separator";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { ContentsItem } from "@/shared/document/schema/contents";
import type { OutlineActionItems } from "./outline-action-items";
import { moveInOutline, OUTLINE_ENTRY_CLASSES } from "./outline-entry";

const INDENT_PX = 8;
/** With more marks the closed outline would look like one solid bar. */
const MOST_MARKS = 40;

/** The proposed changes, which most canvases have none of, bring all that is known of their cards. */
const itemEntries = lateModule(() => import("./outline-action-items"));

interface CanvasTableOfContentsProps {
  readonly canvasId: string;
  /** The proposed changes that stand under the text. */
  readonly actionItems?: readonly ActionItem[] | undefined;
  /** Called after a press on an entry, when the document has jumped there. */
  readonly onItemClick?: () => void;
}

/**
 * The outline of a canvas at the right edge of its text: small marks that open into a list of the headings and of the
 * changes that are proposed.
 */
export function CanvasTableOfContents(props: CanvasTableOfContentsProps) {
  const editor = useCurrentContentEditor(props.canvasId);
  return editor && <Outline {...props} editor={editor} />;
}

interface OutlineProps extends CanvasTableOfContentsProps {
  readonly editor: Editor;
}

function Outline({ editor, canvasId, actionItems = [], onItemClick }: OutlineProps) {
  const headings = useContentsItems(editor);
  const entries = [...headings, ...actionItems];
  if (entries.length === 0) return null;
  const step = Math.ceil(entries.length / MOST_MARKS);
  const marks = entries.filter((_, index) => index % step === 0);
  // The desktop client keeps its routes where these addresses would go.
  const open = (event: MouseEvent, { id }: ContentsItem) => {
    event.preventDefault();
    scrollToHeading(editor, id);
    onItemClick?.();
  };
  return (
    <nav aria-label="Table of contents" className="canvas-outline max-sm:hidden">
      <div aria-hidden className="canvas-outline-marks">
        {marks.map((entry) =>
          "level" in entry ? (
            <span key={entry.id} style={{ "--level": entry.level } as CSSProperties} />
          ) : (
            <span key={entry.id} data-mark="action-item" />
          ),
        )}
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
            className={OUTLINE_ENTRY_CLASSES}
            onClick={(event) => open(event, heading)}
            onAuxClick={(event) => event.preventDefault()}
            onKeyDown={moveInOutline}
          >
            <span style={{ paddingInlineStart: INDENT_PX * (heading.level - 1) }}>{heading.textContent}</span>
          </a>
        ))}
        {headings.length > 0 && actionItems.length > 0 && <Separator className="my-1 shrink-0" />}
        {actionItems.length > 0 && (
          <LateItemEntries
            canvasId={canvasId}
            actionItems={actionItems}
            isFirst={headings.length === 0}
            onItemClick={onItemClick}
          />
        )}
      </div>
    </nav>
  );
}

function LateItemEntries(props: ComponentProps<typeof OutlineActionItems>) {
  const late = useLateModule(itemEntries);
  return late && <late.OutlineActionItems {...props} />;
}
