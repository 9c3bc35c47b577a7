/*
 * Draws the menu of people behind an "@" and answers the keys that the editor passes to it through
 * the ref. The active option is derived on each render from the remembered target and the current
 * items, and the key handler, the highlighted row and the accessibility attribute on the editor
 * all follow from it. Enter or a click hands an option to command. Without options the menu shows
 * the search status or the error with its retry, or nothing.
 */
import type { Editor } from "@tiptap/core";
import { type Ref, useEffect, useId, useImperativeHandle, useState } from "react";
import type { MentionOption } from "@/client/core/mentions/mention-options";
import { SuggestionMenuButton } from "@/client/editor/blocks/slash-commands/suggestion-menu-button";
import type { MentionMenuHandle } from "@/client/editor/canvas-editor/canvas-api";
import { Surface } from "@/client/editor/menus/surface";
import { Button } from "@/client/kit/buttons/button";
import { MENU_LABEL_CLASSES } from "@/client/kit/menus/menu-styles";
import { MentionIcon } from "@/client/kit/people/mention-icon";

interface EditorMentionListProps {
  readonly editor: Editor;
  readonly items: readonly MentionOption[];
  readonly command: (option: MentionOption) => void;
  readonly loading: boolean;
  /** Something couldn't be searched. It counts once nothing is being searched any more. */
  readonly error: { readonly onRetry: () => void } | undefined;
  readonly ref?: Ref<MentionMenuHandle> | undefined;
}

/** Whom an "@" may mean. The caret stays in the text: the editor hands the keys on. */
export function EditorMentionList({
  editor,
  items,
  command,
  loading,
  error: lastError,
  ref,
}: EditorMentionListProps) {
  const id = useId();
  // Remembers the target and not the position, so the choice stays on the same person when new
  // results reorder the list.
  const [activeTarget, setActiveTarget] = useState<string>();
  const error = loading ? undefined : lastError;
  // Before any arrow key, or once the chosen target has dropped out of the items, findIndex gives
  // -1 and the first option becomes active.
  const index = Math.max(
    0,
    items.findIndex(({ target }) => target === activeTarget),
  );
  const active = items[index];

  // Without a dependency list the handle is renewed on every render, so a key always acts on the
  // items and the active option last drawn.
  useImperativeHandle(ref, () => ({
    onKeyDown({ key }) {
      if (!active) {
        // With no options, Enter retries a failed search. While loading, error is undefined, so
        // the key is reported as not handled.
        if (!error || key !== "Enter") return false;
        error.onRetry();
        return true;
      }
      if (key === "Enter") {
        command(active);
        return true;
      }
      const step = key === "ArrowDown" ? 1 : key === "ArrowUp" ? -1 : 0;
      // Wraps at both ends: with three items, ArrowUp from index 0 gives (0 - 1 + 3) % 3 = 2, and
      // ArrowDown from 2 gives 0. Adding the length keeps the remainder from going negative.
      if (step !== 0) setActiveTarget(items[(index + step + items.length) % items.length]?.target);
      return step !== 0;
    },
  }));

  // The useId prefix keeps these ids apart from those of another list on the page. Rows and
  // activeId must both use this function, or the lookup below finds no element.
  const optionId = (target: string) => `${id}-${target}`;
  const activeId = active && optionId(active.target);

  useEffect(() => {
    if (!activeId) return;
    document.getElementById(activeId)?.scrollIntoView({ block: "nearest" });
    const text = editor.view.dom;
    // Focus stays in the text, so the editor element itself must name the active row for screen
    // readers. The cleanup takes the name away when the active option changes or the menu closes,
    // so it never points at a row that is gone.
    text.setAttribute("aria-activedescendant", activeId);
    return () => text.removeAttribute("aria-activedescendant");
  }, [editor, activeId]);

  if (!active && !loading && !error) return null;
  return (
    <Surface
      aria-busy={loading}
      className="posthog-sensitive flex max-h-[min(70vh,21rem)] w-[min(21rem,calc(100vw-2rem))] flex-col overflow-y-auto overscroll-contain p-1"
    >
      {error && <SearchError hasResults={active !== undefined} onRetry={error.onRetry} />}
      {active ? (
        <>
          <div aria-hidden className={`${MENU_LABEL_CLASSES} flex items-baseline justify-between gap-2`}>
            People
            <span className="truncate font-normal">{loading ? "Searching…" : "Type a name or email"}</span>
          </div>
          <div role="listbox" aria-label="People">
            {items.map((option) => (
              <SuggestionMenuButton
                key={option.target}
                id={optionId(option.target)}
                isActive={option === active}
                analyticsId="select-canvas-mention"
                analyticsCategory="canvas-mention"
                onClick={() => command(option)}
              >
                <MentionIcon option={option} />
                <span className="max-w-1/2 shrink-0 truncate">{option.label}</span>
                <span className="min-w-0 flex-1 truncate text-muted-foreground text-xs">
                  {option.description !== option.label && option.description}
                </span>
                {option === active && (
                  <span aria-hidden className="text-muted-foreground text-xs">
                    ↵
                  </span>
                )}
              </SuggestionMenuButton>
            ))}
          </div>
        </>
      ) : (
        loading && (
          <p role="status" className="px-2 py-1 text-muted-foreground text-sm">
            Searching…
          </p>
        )
      )}
    </Surface>
  );
}

interface SearchErrorProps {
  readonly hasResults: boolean;
  readonly onRetry: () => void;
}

/**
 * Stands above the options when some were found, and alone otherwise. Preventing the default of
 * mousedown keeps the focus and the caret in the text while Retry is clicked.
 */
function SearchError({ hasResults, onRetry }: SearchErrorProps) {
  return (
    <div role="alert" className="flex items-center justify-between gap-2 px-2 py-1 text-sm">
      {hasResults ? "Some results could not be loaded" : "Could not load people"}
      <Button
        variant="ghost"
        size="xs"
        analyticsId="retry-canvas-mention-search"
        analyticsCategory="canvas-mention"
        onMouseDown={(event) => event.preventDefault()}
        onClick={onRetry}
      >
        Retry
      </Button>
    </div>
  );
}
