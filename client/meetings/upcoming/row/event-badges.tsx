/*
 * Draws small clickable badges for what a user has set on an event: muting, automatic recording,
 * language and folder. They all build on one badge with a tooltip and share one click handler, so
 * whichever is clicked leads to the same place. The language and folder badges only work out their
 * label and tooltip, with fallbacks for names that aren't known.
 */
import type { ReactNode } from "react";
import { transcriptionLanguageBadge } from "@/client/core/features/transcription-languages";
import { Badge } from "@/client/kit/basics/badge";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { FolderIcon } from "@/client/library/icons/folder-icon";

export interface FolderDetails {
  readonly name: string;
  /**
   * Used together with the name: without a name the badge draws no icon at all.
   */
  readonly icon?: string | null | undefined;
  readonly iconUrl?: string | null | undefined;
}

interface EventPreferenceBadgesProps {
  readonly isMutedOverride: boolean;
  readonly hasAutoRecordOverride: boolean;
  /**
   * Null shows no language badge.
   */
  readonly languageCode: string | null;
  /** As the list of languages has it. */
  readonly languageName: string | undefined;
  /**
   * Decides alone whether the folder badge appears. With this set and no details, the badge still
   * shows, labelled "Folder" and without an icon, so a folder that can't be looked up doesn't pass
   * for no folder.
   */
  readonly hasFolderOverride: boolean;
  /** Nothing of a folder that isn't listed. */
  readonly folderDetails: FolderDetails | undefined;
  /** Opens the settings that the badges tell of. */
  readonly onClick: () => void;
}

/** What the user has set for an event; nothing where all is as usual. */
export function EventPreferenceBadges({
  isMutedOverride,
  hasAutoRecordOverride,
  languageCode,
  languageName,
  hasFolderOverride,
  folderDetails,
  onClick,
}: EventPreferenceBadgesProps) {
  return (
    <>
      {isMutedOverride && (
        <EventBadge label="Muted" tooltip="Notifications are muted for this meeting." onClick={onClick} />
      )}
      {hasAutoRecordOverride && (
        <EventBadge
          label="Auto-record"
          tooltip="Recording starts automatically when microphone activity is detected."
          onClick={onClick}
        />
      )}
      {languageCode && (
        <EventLanguageBadge languageCode={languageCode} languageName={languageName} onClick={onClick} />
      )}
      {hasFolderOverride && (
        <EventFolderBadge
          folderName={folderDetails?.name}
          folderIcon={folderDetails?.icon}
          folderIconUrl={folderDetails?.iconUrl}
          onClick={onClick}
        />
      )}
    </>
  );
}

interface EventBadgeProps {
  readonly label: ReactNode;
  readonly tooltip?: string;
  readonly onClick: () => void;
}

/**
 * Rendered as a real button, so it can be reached by keyboard, and with the type "button", so that
 * it doesn't submit a form around it.
 */
export function EventBadge({ label, tooltip, onClick }: EventBadgeProps) {
  return (
    <Tooltip content={tooltip}>
      <Badge
        variant="secondary"
        size="sm"
        className="cursor-pointer hover:bg-accent-strong"
        onClick={onClick}
        render={<button type="button" />}
      >
        {label}
      </Badge>
    </Tooltip>
  );
}

interface EventLanguageBadgeProps {
  readonly languageCode: string;
  /**
   * Undefined falls back to the code in capitals, but only in the tooltip: "de" without a name
   * gives "Recording language: DE". The label is made from the code in either case.
   */
  readonly languageName: string | undefined;
  readonly onClick: () => void;
}

export function EventLanguageBadge({ languageCode, languageName, onClick }: EventLanguageBadgeProps) {
  return (
    <EventBadge
      label={transcriptionLanguageBadge(languageCode)}
      tooltip={`Recording language: ${languageName ?? languageCode.toUpperCase()}`}
      onClick={onClick}
    />
  );
}

interface EventFolderBadgeProps {
  readonly folderName: string | undefined;
  readonly folderIcon: string | null | undefined;
  readonly folderIconUrl: string | null | undefined;
  readonly onClick: () => void;
}

/**
 * The label is cut off at a fixed width, so the tooltip is where a long folder name can be read in
 * full.
 */
export function EventFolderBadge({ folderName, folderIcon, folderIconUrl, onClick }: EventFolderBadgeProps) {
  return (
    <EventBadge
      label={
        <>
          {folderName && <FolderIcon icon={folderIcon} iconUrl={folderIconUrl} className="size-3" />}
          <span className="max-w-35 truncate">{folderName ?? "Folder"}</span>
        </>
      }
      tooltip={`Save to folder: ${folderName ?? "Folder"}`}
      onClick={onClick}
    />
  );
}
