/*
 * Sums up how an event's meeting is treated, one row for each setting, and offers a button to
 * change it. The values come from the event's preferences, but two need help from elsewhere to be
 * put into words: the language falls back on the signed-in person's own, and the folder's name is
 * looked up among all folders. Nothing is changed here; the button only calls back to the owner,
 * which decides what opens.
 */
import { useQuery } from "@tanstack/react-query";
import type { CalendarEvent } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { readMeetingPreferences } from "@/client/core/queries/meeting-preferences";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { defaultFolderLabel, recordingLanguageLabel } from "./meeting-setting-labels";

interface MeetingSettingsProps {
  readonly event: CalendarEvent;
  /**
   * Called by the edit button alone, so never for an event without a calendar_id.
   */
  readonly onEdit: () => void;
}

/** The settings of an event's meeting, some of them for this person, some for everyone. */
export function MeetingSettings({ event, onEdit }: MeetingSettingsProps) {
  const { user } = useSession();
  const { transcriptionLanguages: languages } = useFeaturesConfig();
  // select unwraps the list for this component only; the cache keeps the whole answer for others
  // who use the same query. Folders are undefined until they have loaded.
  const { data: folders } = useQuery({ ...allFoldersQueryOptions, select: ({ data }) => data });
  // The two switches, the event's language and its folder are all taken from this one result.
  // While the folders load, the row gets an empty list: a preference with a folder then reads
  // "Custom folder" until the name is found, and one without reads "No folder" from the start.
  const preferences = readMeetingPreferences(event);
  return (
    <section className="border-border border-t px-4 py-3">
      <header className="flex items-center justify-between gap-2 pb-1">
        <h3 className="font-medium text-sm">Meeting settings</h3>
        {/* They belong to an event in one's own calendar. */}
        {event.calendar_id && (
          <Button
            variant="ghost"
            size="xs"
            analyticsId="edit-settings"
            analyticsCategory="canvas-topbar-calendar-event"
            className="-mr-1.5 text-secondary-foreground"
            onClick={onEdit}
          >
            Edit settings
          </Button>
        )}
      </header>
      <dl>
        <MeetingSettingRow
          label="Mute notifications"
          value={preferences.mute_notifications ? "On" : "Off"}
          tooltip="Suppress reminders for this meeting for you."
        />
        <MeetingSettingRow
          label="Auto-record"
          value={preferences.auto_record ? "On" : "Off"}
          tooltip="Start recording automatically for you when microphone activity is detected."
        />
        <MeetingSettingRow
          label="Recording language"
          value={recordingLanguageLabel({
            eventCode: preferences.transcription_language,
            userCode: user?.effective_transcription_language,
            languages,
          })}
          tooltip="Used when recordings start for this meeting. Shared with your organization."
        />
        <MeetingSettingRow
          label="Default folder"
          value={defaultFolderLabel(preferences.folder_id, folders ?? [])}
          tooltip="Save recordings for this meeting to a default folder. Shared with your organization."
        />
      </dl>
    </section>
  );
}

/**
 * Takes finished words rather than raw settings: "On" or "Off" and the labels are worked out by
 * the caller, so a row needs no knowledge of what it shows.
 */
interface MeetingSettingRowProps {
  readonly label: string;
  readonly value: string;
  readonly tooltip: string;
}

/**
 * Draws a dt and a dd inside a div, which is valid HTML only directly within a dl, so whoever uses
 * the row must provide one. The tooltip's text is also the icon button's accessible name; the icon
 * has no text of its own, and without the label a screen reader would announce a button with no
 * name. A long value is cut off, while the label keeps its width.
 */
export function MeetingSettingRow({ label, value, tooltip }: MeetingSettingRowProps) {
  return (
    <div className="flex min-h-7 items-center justify-between gap-4 text-sm">
      <dt className="flex shrink-0 items-center gap-1 text-secondary-foreground">
        {label}
        <Tooltip content={tooltip}>
          <button type="button" aria-label={tooltip} className="flex rounded-sm text-icon-stroke">
            <Icon name="IconCircleInfo" size={12} />
          </button>
        </Tooltip>
      </dt>
      <dd className="posthog-sensitive truncate">{value}</dd>
    </div>
  );
}
