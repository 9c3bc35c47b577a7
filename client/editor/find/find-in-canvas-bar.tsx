/*
 * Opens a search bar on a keyboard shortcut and runs one search over several editors. The outer
 * component holds what outlasts the bar: the term, the number of requests and the element that had
 * focus. The inner one exists only while the bar is open; it sends the term to the editors as
 * commands, then reads back the total and the position. Closing it removes its listeners and
 * clears the search in the editors, so opening it again searches for the kept term anew.
 */
import { type KeyboardEvent, useEffect, useEffectEvent, useReducer, useRef, useState } from "react";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { Surface } from "@/client/editor/menus/surface";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { MatchStepper } from "@/client/kit/lists/match-stepper";
import { editorWithMatches, goToMatch, type SearchPosition, searchPosition } from "./search-across";
import { useSearchedEditors } from "./use-searched-editors";

interface FindInCanvasBarProps {
  readonly canvasId: string;
  readonly enabled?: boolean;
  /** Moves the bar out of the way of what else stands there. */
  readonly className?: string | undefined;
}

/** Finds words in a canvas's text and its action items, once the platform's shortcut for it is pressed. */
export function FindInCanvasBar({ canvasId, enabled = true, className }: FindInCanvasBarProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [requests, countRequest] = useReducer((count: number) => count + 1, 0);
  const [term, setTerm] = useState("");
  const focusedBefore = useRef<Element>(null);
  // Set while rendering, so React renders again before the bar is drawn. Enabling it later doesn't
  // bring the bar back.
  if (isOpen && !enabled) setIsOpen(false);

  const open = () => {
    if (!enabled || document.querySelector("[role=dialog]")) return;
    // A second press may come while the bar's own field has focus. Remembered, that field would be
    // gone by the time focus is to return to it.
    if (!isOpen) focusedBefore.current = document.activeElement;
    setIsOpen(true);
    countRequest();
  };
  useKeyboardShortcuts([
    getShortcutBinding("findInCanvasMac", open),
    getShortcutBinding("findInCanvasOther", open),
  ]);

  const close = () => {
    setIsOpen(false);
    if (focusedBefore.current instanceof HTMLElement) focusedBefore.current.focus({ preventScroll: true });
  };

  if (!isOpen) return null;
  return (
    <OpenBar
      canvasId={canvasId}
      term={term}
      onTermChange={setTerm}
      requests={requests}
      onClose={close}
      className={className}
    />
  );
}

interface OpenBarProps {
  readonly canvasId: string;
  readonly term: string;
  readonly onTermChange: (term: string) => void;
  /** Counts how often the bar was asked for: each time its field is selected for another term. */
  readonly requests: number;
  readonly onClose: () => void;
  readonly className: string | undefined;
}

function OpenBar({ canvasId, term, onTermChange, requests, onClose, className }: OpenBarProps) {
  const field = useRef<HTMLInputElement>(null);
  const editors = useSearchedEditors(canvasId);
  const currentEditor = useRef(0);
  // Editors keep what they have found to themselves: it is read after each command.
  const [{ total, position }, setFound] = useState<SearchPosition>({ total: 0, position: 1 });
  const readAgain = () => {
    currentEditor.current = editorWithMatches(editors, currentEditor.current);
    setFound(searchPosition(editors, currentEditor.current));
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: each further request selects the text again.
  useEffect(() => {
    const frame = requestAnimationFrame(() => field.current?.select());
    return () => cancelAnimationFrame(frame);
  }, [requests]);

  const search = (wanted: string) => {
    for (const editor of editors) editor.commands.setSearchTerm(wanted);
    currentEditor.current = 0;
    readAgain();
  };
  // An effect event sees the latest term without making the effect depend on it. The effect runs
  // when the bar opens and when the editors change; typed letters are searched for in `onChange`.
  const searchAgain = useEffectEvent(() => search(term));
  // biome-ignore lint/correctness/useExhaustiveDependencies: other editors are to be searched as well.
  useEffect(searchAgain, [editors]);

  /** Whether a match was gone to since somebody was in the text: they write on there. */
  const isAtMatch = useRef(false);
  const followEdits = useEffectEvent(readAgain);
  useEffect(() => {
    const follow = () => followEdits();
    const stay = () => {
      isAtMatch.current = false;
    };
    for (const editor of editors) editor.on("update", follow).on("focus", stay);
    // React runs the cleanups of a commit before its new effects. So the old editors are cleared
    // before the search above runs in the new ones, and an editor that is in both lists doesn't
    // lose its search.
    return () => {
      for (const editor of editors) {
        editor.off("update", follow).off("focus", stay);
        if (!editor.isDestroyed) editor.commands.clearSearch();
      }
    };
  }, [editors]);

  const go = (direction: 1 | -1) => {
    currentEditor.current = goToMatch(editors, currentEditor.current, direction);
    isAtMatch.current = true;
    readAgain();
  };

  const close = () => {
    // Read before `onClose`: that gives focus back, and an editor that receives it sets
    // `isAtMatch` to false. The bar's removal then clears the matches as well.
    const editor = isAtMatch.current ? editors[currentEditor.current] : undefined;
    const { matchPositions = [], currentIndex = 0 } = editor?.storage.findInCanvas ?? {};
    const match = matchPositions[currentIndex];
    onClose();
    // Without a step to a match, or in an editor that can't be edited, focus stays where `onClose`
    // has put it.
    if (!editor?.isEditable || !match) return;
    editor.chain().setTextSelection(match).focus(null, { scrollIntoView: false }).run();
  };

  const handleKeyDown = (event: KeyboardEvent) => {
    // Enter also confirms a word in an input method, and mustn't step to a match then.
    if (event.nativeEvent.isComposing || (event.key !== "Escape" && event.key !== "Enter")) return;
    event.preventDefault();
    if (event.key === "Escape") close();
    else go(event.shiftKey ? -1 : 1);
  };

  return (
    <Surface
      role="search"
      aria-label="Find in document"
      className={cn(
        "absolute top-[calc(0.5rem+var(--preview-header-inset,0px))] right-4 z-40 flex items-center gap-0.5 p-1",
        className,
      )}
    >
      <Input
        ref={field}
        size="sm"
        variant="unstyled"
        placeholder="Find in document..."
        aria-label="Find in document"
        autoComplete="off"
        autoCorrect="off"
        autoCapitalize="off"
        spellCheck={false}
        analyticsId={null}
        value={term}
        onChange={({ target: { value } }) => {
          // `term` keeps its old value until the next render, so the search gets the new one
          // directly.
          onTermChange(value);
          // At once, so that the letter and what it finds are drawn together.
          search(value);
        }}
        onKeyDown={handleKeyDown}
        className="w-48"
      />
      <MatchStepper count={total} position={position} onStep={go} isIdle={!term} />
      <IconButton
        label="Close search"
        size="iconXs"
        keyboardBinding={getShortcutBinding("searchClose")}
        analyticsId="search-close"
        onClick={close}
      >
        <Icon name="IconCrossSmall" />
      </IconButton>
    </Surface>
  );
}
