/*
 * Offers meeting notes in the form that suits the device. In the desktop app the tile creates a
 * canvas that starts recording at once, in a language that can be picked beforehand. Elsewhere it
 * offers the download instead, or nothing where downloads are hidden. The language lives in
 * `TakeNotesHere` and reaches the canvas only when the tile is pressed.
 */
import { useState } from "react";
import { isDesktopApp } from "@/client/core/device/device";
import { useSession } from "@/client/core/session/session";
import { shouldHideDesktopDownload, useDesktopAppDownload } from "@/client/core/ui/desktop-offers";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { RecordingLanguageBadge } from "@/client/meetings/language/recording-language-badge";
import { TranscriptionLanguageField } from "@/client/things/model/languages/transcription-language-menus";
import { TILE_CLASSES } from "./tile-classes";

/** Begins the notes of a meeting. Only the desktop client hears meetings. */
export function TakeNotesTile() {
  // The two forms are components of their own because each calls different hooks, which mustn't
  // run conditionally within one component.
  if (isDesktopApp()) return <TakeNotesHere />;
  return shouldHideDesktopDownload() ? null : <DownloadForNotes />;
}

/**
 * Creates the canvas with the language chosen in the menu beside the button. The choice applies to
 * this tile's next recording; nothing here writes it back to the user.
 */
function TakeNotesHere() {
  const { user } = useSession();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  // Read from the user on the first render only: a later change of the user's setting doesn't
  // replace what was picked here. Null stands for no language known.
  const [language, setLanguage] = useState(user?.effective_transcription_language ?? null);
  const takeNotes = () =>
    createCanvasAndNavigate({ autoStartRecording: true, transcriptionLanguage: language }).catch(() => {
      // The user has been told.
    });
  // The language menu lies over the tile's right end as a sibling, since a button can't contain
  // another button. `pr-20` keeps the label clear of it, and a press on the menu doesn't start a
  // recording.
  return (
    <div className="relative min-w-0">
      <Button
        variant="outline"
        analyticsId="suggested-prompts-take-notes"
        analyticsCategory="home-suggested-prompts"
        onClick={takeNotes}
        className={cn(TILE_CLASSES, "pr-20")}
      >
        <Icon name="IconMicrophone" className="shrink-0 text-icon-stroke" />
        <span className="truncate">Take notes</span>
      </Button>
      <DropdownMenu>
        <DropdownMenuTrigger
          variant="ghost"
          size="xs"
          aria-label="Pick transcription language"
          analyticsId="open-transcription-language-select-before-home-take-notes"
          analyticsCategory="home-suggested-prompts"
          className="absolute inset-y-2 right-2 gap-1"
        >
          <RecordingLanguageBadge
            currentRecordingLanguage={language}
            defaultTranscriptionLanguage={user?.default_transcription_language}
          />
          <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <TranscriptionLanguageField value={language} onChange={setLanguage} />
        </DropdownMenuContent>
      </DropdownMenu>
    </div>
  );
}

/**
 * Looks like the recording tile, but a press starts the download, and the label says beforehand
 * that the app is needed.
 */
function DownloadForNotes() {
  const { download } = useDesktopAppDownload();
  return (
    <Button
      variant="outline"
      analyticsId="suggested-prompts-download-app-for-notes"
      analyticsCategory="home-suggested-prompts"
      onClick={download}
      className={TILE_CLASSES}
    >
      <Icon name="IconMicrophone" className="shrink-0 text-icon-stroke" />
      <span className="min-w-0 flex-1 truncate text-left">
        Take notes <span className="font-normal text-muted-foreground">(app needed)</span>
      </span>
      <span className="shrink-0 font-normal text-secondary-foreground">Download app</span>
    </Button>
  );
}
