/*
 * Draws the headings of an editor's document as a list of links. One hook gives the items as the
 * document changes, and a second takes them to tell which heading is being read. A click never
 * follows the link's address: it scrolls the editor to the heading and then tells the caller.
 */
import type { Editor } from "@tiptap/core";
import type { MouseEvent } from "react";
import { cn } from "@/client/kit/cn";
import type { ContentsItem } from "@/shared/document/schema/contents";
import { scrollToHeading } from "./scroll-to-heading";
import { useActiveHeading, useContentsItems } from "./use-contents";

interface TableOfContentsProps {
  readonly editor: Editor;
  readonly onItemClick?: (item: ContentsItem) => void;
}

/** The headings of a document, each leading to its place. Draws a `nav`. */
export function TableOfContents({ editor, onItemClick }: TableOfContentsProps) {
  const items = useContentsItems(editor);
  // Undefined while no heading stands less than 100 px below the window's top; then no link is
  // marked.
  const activeId = useActiveHeading(editor, items);

  // The desktop client keeps its routes where these addresses would go.
  const open = (event: MouseEvent, item: ContentsItem) => {
    event.preventDefault();
    scrollToHeading(editor, item.id);
    onItemClick?.(item);
  };

  // The indent grows by 1rem a level: level 1 gives calc(0rem - 6px), level 3 calc(2rem - 6px).
  return (
    <nav aria-label="Table of contents" className="flex flex-col gap-0.5 text-sm">
      <div aria-hidden className="pb-1 font-semibold text-muted-foreground text-xxs uppercase tracking-wide">
        Table of contents
      </div>
      {items.length === 0 && (
        <p className="text-muted-foreground">Start adding headlines to your document …</p>
      )}
      {items.map((item) => (
        <a
          key={item.id}
          href={`#${item.id}`}
          aria-current={item.id === activeId ? "location" : undefined}
          draggable={false}
          className={cn(
            "-mx-1.5 truncate rounded-sm px-1.5 py-0.5 text-secondary-foreground hover:bg-accent hover:text-foreground",
            item.id === activeId && "font-medium text-foreground",
          )}
          style={{ marginInlineStart: `calc(${item.level - 1}rem - 6px)` }}
          onClick={(event) => open(event, item)}
          onAuxClick={(event) => event.preventDefault()}
        >
          {item.itemIndex}. {item.textContent}
        </a>
      ))}
    </nav>
  );
}
