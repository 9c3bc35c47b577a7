import { type KeyboardEvent, useState } from "react";
import { useCommandDialog } from "@/client/core/ui/command-dialog";
import { Button } from "@/client/kit/buttons/button";
import { CommandEmpty, CommandInput, CommandList } from "@/client/kit/commands/command";
import { CommandDialog } from "@/client/kit/commands/command-dialog";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { Kbd } from "@/client/kit/keys/kbd";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { CanvasSearchResults } from "./canvas-search-results";
import { CurrentCanvasCommands } from "./current-canvas-commands";
import { FolderSearchResults } from "./folder-search-results";
import { GeneralCommands } from "./general-commands";
import { paletteFilter } from "./palette-filter";
import { SavedViewSearchResults } from "./saved-view-search-results";
import { SettingsCommandResults, SettingsCommandsPage } from "./settings-commands";
import { ThemeCommands } from "./theme-commands";

export type PalettePage = "theme" | "settings";

interface VisitedPage {
  readonly page: PalettePage;
  /** What was typed when the page was entered, for the way back. */
  readonly search: string;
}

/** The palette, from its opening to its closing: what is typed and opened in it goes with it. */
export function PaletteDialog() {
  const { close } = useCommandDialog();
  const [search, setSearch] = useState("");
  const [pages, setPages] = useState<readonly VisitedPage[]>([]);
  const page = pages.at(-1)?.page;
  const ask = useAsk(search, close);

  const openPage = (next: PalettePage) => {
    setPages([...pages, { page: next, search }]);
    setSearch("");
  };
  const handleKeyDown = (event: KeyboardEvent) => {
    if (event.key === "Tab" && !page) {
      event.preventDefault();
      void ask();
    }
    const goesBack = event.key === "Backspace" && search === "" && !event.metaKey && !event.ctrlKey;
    const left = pages.at(-1);
    if (!goesBack || !left) return;
    event.preventDefault();
    setPages(pages.slice(0, -1));
    setSearch(left.search);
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
      filter={paletteFilter(page !== undefined)}
      onKeyDown={handleKeyDown}
    >
      <CommandInput
        placeholder="Type a command or search..."
        value={search}
        onValueChange={setSearch}
        nested={page !== undefined}
        trailingContent={page ? undefined : <AskButton isTyping={search !== ""} onAsk={ask} />}
      />
      <CommandList className="max-h-101">
        <CommandEmpty>No results found</CommandEmpty>
        {page === "theme" && <ThemeCommands search={search} isPage />}
        {page === "settings" && <SettingsCommandsPage onClose={close} onOpenPage={openPage} />}
        {!page && (
          <>
            <SettingsCommandResults search={search} onClose={close} onOpenPage={openPage} />
            <CurrentCanvasCommands onClose={close} />
            <GeneralCommands onClose={close} onOpenPage={openPage} />
            <ThemeCommands search={search} />
            <FolderSearchResults search={search} onClose={close} />
            <SavedViewSearchResults search={search} onClose={close} />
            <CanvasSearchResults search={search} onClose={close} />
          </>
        )}
      </CommandList>
    </CommandDialog>
  );
}

/** Hands what was typed to the assistant, as the first message of a new chat. */
function useAsk(search: string, onAsked: () => void): () => Promise<void> {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isAsking, setIsAsking] = useState(false);
  return async () => {
    if (isAsking) return;
    setIsAsking(true);
    const text = search.trim();
    const isAsked = await createCanvasAndNavigate({
      canvasType: "chat",
      focusChatInput: true,
      ...(text && { initialChatMessage: [{ type: "text", text }] }),
    }).then(
      () => true,
      // The user has been told, and keeps the text.
      () => false,
    );
    if (isAsked) onAsked();
    else setIsAsking(false);
  };
}

interface AskButtonProps {
  readonly isTyping: boolean;
  readonly onAsk: () => void;
}

function AskButton({ isTyping, onAsk }: AskButtonProps) {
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
      <TextShimmer as="span" enabled={isTyping} title={null}>
        Ask Korvel
      </TextShimmer>
      <Kbd>Tab</Kbd>
    </Button>
  );
}
