/*
 * Holds the open palette together: the input, the result groups and the stack of pages entered
 * from them. The typed text lives in a shared atom that the input writes and the groups read,
 * while the stack is state of the dialog. Entering a page puts the text aside and empties the
 * input, and Backspace in an empty input brings both back. Tab or the button at the input's end
 * turns the text into a new chat.
 */
import { useStore } from "jotai";
import { type KeyboardEvent, useEffect, useState } from "react";
import { useCommandDialog } from "@/client/core/ui/command-dialog";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { Button } from "@/client/kit/buttons/button";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { CommandEmpty, CommandInput, CommandList } from "@/client/kit/commands/command";
import { CommandDialog } from "@/client/kit/commands/command-dialog";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { Kbd } from "@/client/kit/keys/kbd";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { WorktreeCommandEntry } from "@/client/settings/desktop/worktrees/worktree-command-entry";
import { WorktreeSwitcher } from "@/client/settings/desktop/worktrees/worktree-switcher";
import { CanvasSearchResults } from "./canvas-search-results";
import { CurrentCanvasCommands } from "./current-canvas-commands";
import { FolderSearchResults } from "./folder-search-results";
import { GeneralCommands } from "./general-commands";
import { paletteSearchAtom, usePaletteSearch } from "./palette-search";
import { SavedViewSearchResults } from "./saved-view-search-results";
import { SettingsCommandResults, SettingsCommandsPage } from "./settings-commands";
import { ThemeCommandResults, ThemeCommands } from "./theme-commands";

/** Nobody looks at the sweeping light between two keys, where it would delay them. */
const TYPING_PAUSE_MS = 400;

export type PalettePage = "theme" | "worktrees" | "settings";

interface VisitedPage {
  readonly page: PalettePage;
  /** What was typed when the page was entered, for the way back. */
  readonly search: string;
}

/** The palette, from its opening to its closing: what is typed and opened in it goes with it. */
export function PaletteDialog() {
  const { close } = useCommandDialog();
  const store = useStore();
  // The pages entered so far, the current one last. An empty stack means the first page, with all
  // groups of results.
  const [pages, setPages] = useState<readonly VisitedPage[]>([]);
  const page = pages.at(-1)?.page;
  const ask = useAsk(close);
  // The atom outlives the dialog, so the text is cleared on unmounting; otherwise the next opening
  // would begin with the old search.
  useEffect(() => () => store.set(paletteSearchAtom, ""), [store]);

  const openPage = (next: PalettePage) => {
    // The text has to be saved before the next line clears it. With "dark" typed, opening settings
    // stores the page with "dark" and shows an empty input; going back restores "dark".
    setPages([...pages, { page: next, search: store.get(paletteSearchAtom) }]);
    store.set(paletteSearchAtom, "");
  };
  // Reads the text from the store at the moment of the key instead of subscribing to it, which
  // would draw the whole dialog again with every letter.
  const handleKeyDown = (event: KeyboardEvent) => {
    // Only the first page takes Tab for asking; on a nested page the key keeps its usual effect.
    // Preventing the default stops the focus from moving on.
    if (event.key === "Tab" && !page) {
      event.preventDefault();
      void ask();
    }
    // The key arrives before the input changes. Backspace on a single remaining letter therefore
    // still sees text and only deletes it; the next Backspace leaves the page.
    const isEmpty = store.get(paletteSearchAtom) === "";
    const goesBack = event.key === "Backspace" && isEmpty && !event.metaKey && !event.ctrlKey;
    const left = pages.at(-1);
    if (!goesBack || !left) return;
    // Keeps the same key press from also deleting a letter of the text that is put back below.
    event.preventDefault();
    setPages(pages.slice(0, -1));
    store.set(paletteSearchAtom, left.search);
  };

  return (
    <CommandDialog
      open
      onOpenChange={close}
      title="Look up commands and settings"
      showCloseButton={false}
      shouldSyncMainWindowDimming={false}
      overlayClassName="bg-black/10 dark:bg-black/40"
      className="w-[min(720px,calc(100vw-32px))] max-w-none"
      loop
      // Its own way moves all entries in the page with every key.
      shouldFilter={false}
      onKeyDown={handleKeyDown}
    >
      <PaletteInput isNested={page !== undefined} onAsk={ask} />
      <CommandList className="max-h-101">
        <CommandEmpty>No results found</CommandEmpty>
        {page === "theme" && <ThemeCommands isPage />}
        {page === "worktrees" && <WorktreeSwitcher closeMenu={close} />}
        {page === "settings" && <SettingsCommandsPage onClose={close} onOpenPage={openPage} />}
        {!page && (
          <>
            <SettingsCommandResults onClose={close} onOpenPage={openPage} />
            <CurrentCanvasCommands onClose={close} />
            <GeneralCommands onClose={close} onOpenPage={openPage} />
            <ThemeCommandResults />
            <WorktreeCommandEntry setCommandsPage={openPage} />
            <FolderSearchResults onClose={close} />
            <SavedViewSearchResults onClose={close} />
            <CanvasSearchResults onClose={close} />
          </>
        )}
      </CommandList>
    </CommandDialog>
  );
}

/** Hands what was typed to the assistant, as the first message of a new chat. */
function useAsk(onAsked: () => void): () => Promise<void> {
  // Shared by the Tab key and the button. The text is taken from the store when the request is
  // made, so callers pass nothing and the returned function needn't change with the text.
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const store = useStore();
  const { run } = useOneAtATime();
  return () =>
    run(async () => {
      // "  plan a trip " is sent as "plan a trip". If only spaces or nothing was typed, the
      // message is left out and the new chat opens without one.
      const text = store.get(paletteSearchAtom).trim();
      // Both outcomes become a boolean, so a failure doesn't reject and the dialog stays open with
      // its text.
      const isAsked = await createCanvasAndNavigate({
        canvasType: "chat",
        focusChatInput: true,
        ...(text && { initialChatMessage: [{ type: "text", text }] }),
      }).then(
        () => true,
        // The user has been told, and keeps the text.
        () => false,
      );
      // Closing comes last because it unmounts the dialog, which also clears the text.
      if (isAsked) onAsked();
    });
}

interface PaletteInputProps {
  readonly isNested: boolean;
  readonly onAsk: () => void;
}

function PaletteInput({ isNested, onAsk }: PaletteInputProps) {
  const store = useStore();
  const search = usePaletteSearch();
  // The delayed copy equals the text only after a pause. Typing "a" and then "ab" 100 ms later
  // gives true about 500 ms after the first key, and until then the button doesn't shimmer.
  const isResting = useDebouncedValue(search, TYPING_PAUSE_MS) === search;
  return (
    <CommandInput
      placeholder="Type a command or search..."
      value={search}
      onValueChange={(text) => store.set(paletteSearchAtom, text)}
      nested={isNested}
      trailingContent={
        isNested ? undefined : <AskButton isInviting={search !== "" && isResting} onAsk={onAsk} />
      }
    />
  );
}

interface AskButtonProps {
  /** Something stands there to ask. */
  readonly isInviting: boolean;
  readonly onAsk: () => void;
}

/**
 * The button works whether or not it shimmers: with an empty input it starts an empty chat, just
 * as Tab does.
 */
function AskButton({ isInviting, onAsk }: AskButtonProps) {
  return (
    <Button
      variant="ghost"
      size="fitContent"
      className="gap-2 rounded-md px-2 py-1 text-sm"
      aria-label="Ask Korvel"
      analyticsId="ask-korvel"
      analyticsCategory="cmdk"
      onClick={onAsk}
    >
      <TextShimmer as="span" enabled={isInviting} title={null}>
        Ask Korvel
      </TextShimmer>
      <Kbd>Tab</Kbd>
    </Button>
  );
}
