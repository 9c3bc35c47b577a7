/*
 * Shows a dialog with the user's preferences for one meeting and saves them together. The dialog
 * mounts a form that reads the saved preferences from the event, keeps edits in its own state and
 * compares the two on saving. Equal ones just close the dialog; others are sent, and it closes
 * after the events were loaded again. If the save fails, the form stays open with what was
 * entered.
 */
import { type ReactNode, useId, useState } from "react";
import type { CalendarEvent } from "@/api/types";
import {
  type MeetingPreferences,
  meetingPreferencesDiffer,
  readMeetingPreferences,
} from "@/client/core/queries/meeting-preferences";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Switch } from "@/client/kit/forms/switch";
import { Textarea } from "@/client/kit/forms/textarea";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { useOpenings } from "@/client/kit/overlays/use-openings";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { MeetingFolderSelect } from "./meeting-folder-select";
import { MeetingLanguageMenu } from "./meeting-language-menu";
import { preferencesUpdate, useSaveMeetingPreferences } from "./use-save-meeting-preferences";

const CATEGORY = "meetings-page";
/**
 * Applied by the browser as the field's `maxLength`, which counts UTF-16 units, so that one emoji
 * takes at least two in most cases.
 */
const MAX_INSTRUCTIONS_LENGTH = 2000;
/** In a narrow window the control stands under its texts. */
const CHOICE_CLASSES = "max-sm:grid-cols-1";

interface MeetingSettingsDialogProps {
  readonly event: CalendarEvent;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Runs after a successful save, not when the form closes unchanged.
   */
  readonly onUpdated?: () => void;
}

/** How the user wants one meeting to be treated, with all others of its series. */
export function MeetingSettingsDialog({ event, open, onOpenChange, onUpdated }: MeetingSettingsDialogProps) {
  // Goes into the form's key: a new value makes React mount a new form, which drops edits that
  // weren't saved. The event's id is in the key as well, so edits don't pass from one event to
  // another.
  const openings = useOpenings(open);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-xl">
        <DialogHeader>
          <DialogTitle className="wrap-anywhere">
            Settings for "{event.title || "Untitled meeting"}"
          </DialogTitle>
          <DialogDescription>
            {event.is_recurring
              ? "Customize your personal notification behavior and recording defaults for all occurrences of this meeting."
              : "Customize your personal notification behavior and recording defaults for this meeting."}
          </DialogDescription>
        </DialogHeader>
        <MeetingSettingsForm
          key={`${event.id} ${openings}`}
          event={event}
          onClose={() => onOpenChange(false)}
          onUpdated={onUpdated}
        />
      </DialogContent>
    </Dialog>
  );
}

interface MeetingSettingsFormProps {
  readonly event: CalendarEvent;
  readonly onClose: () => void;
  readonly onUpdated: (() => void) | undefined;
}

function MeetingSettingsForm({ event, onClose, onUpdated }: MeetingSettingsFormProps) {
  // Keeps the ids that join labels and controls unique on the page.
  const id = useId();
  // Read at each render, so that preferences which arrive with reloaded events reach the form.
  const saved = readMeetingPreferences(event);
  const [preferences, change] = useEditedPreferences(saved);
  // Given to the hook and not to `mutate`, `onUpdated` also runs if the form is gone before the
  // save ends. Otherwise it comes before `onClose`.
  const { mutate, isPending } = useSaveMeetingPreferences({ onSaved: onUpdated });

  const save = () => {
    // Stands before the check of the UID, so an unchanged form closes even for an event whose
    // settings can't be saved.
    if (!meetingPreferencesDiffer(preferences, saved)) return onClose();
    // The update names the meeting by its UID. Without one nothing is sent, and the dialog stays
    // open with the edits.
    if (!event.ical_uid) {
      showErrorToast("Can't save meeting settings because event iCal UID is missing");
      return;
    }
    // Not called any more once the dialog was closed: another one may be open by then.
    mutate({ body: preferencesUpdate(event.ical_uid, preferences) }, { onSuccess: onClose });
  };

  // While a save runs, the controls and both buttons are disabled, so what is shown stays what was
  // sent. An emptied text is kept as null and shown as an empty field.
  return (
    <>
      <div className="-my-2">
        <SettingsRow
          label="Folder"
          className={CHOICE_CLASSES}
          htmlFor={`${id}-folder`}
          subTitle={<SharedSetting>Notes for this meeting will be saved to this folder.</SharedSetting>}
        >
          <MeetingFolderSelect
            id={`${id}-folder`}
            value={preferences.folder_id}
            onChange={(folder_id) => change({ folder_id })}
            disabled={isPending}
          />
        </SettingsRow>
        <SettingsRow
          label="Recording language"
          className={CHOICE_CLASSES}
          subTitle={<SharedSetting>This language will be used to transcribe the meeting.</SharedSetting>}
        >
          <MeetingLanguageMenu
            value={preferences.transcription_language}
            onChange={(transcription_language) => change({ transcription_language })}
            disabled={isPending}
          />
        </SettingsRow>
        <SettingsRow
          label="Custom instructions"
          htmlFor={`${id}-instructions`}
          subTitle={
            <SharedSetting>
              Korvel will follow these instructions when transcribing the meeting.
            </SharedSetting>
          }
          below={
            <Textarea
              id={`${id}-instructions`}
              value={preferences.custom_prompt ?? ""}
              onChange={({ target }) => change({ custom_prompt: target.value || null })}
              maxLength={MAX_INSTRUCTIONS_LENGTH}
              placeholder="e.g. Use the one-on-one meeting skill."
              disabled={isPending}
              analyticsId="meeting-settings-custom-prompt"
              analyticsCategory={CATEGORY}
              className="min-h-16 resize-y"
            />
          }
        />
        <SettingsRow
          label="Mute notifications"
          htmlFor={`${id}-mute`}
          subTitle="Suppress reminders for this meeting for you."
        >
          <Switch
            id={`${id}-mute`}
            checked={preferences.mute_notifications}
            onCheckedChange={(mute_notifications) => change({ mute_notifications })}
            disabled={isPending}
            analyticsId="meeting-settings-mute"
          />
        </SettingsRow>
        <SettingsRow
          label="Auto-record"
          htmlFor={`${id}-auto-record`}
          subTitle="Start recording automatically for you when microphone activity is detected."
        >
          <Switch
            id={`${id}-auto-record`}
            checked={preferences.auto_record}
            onCheckedChange={(auto_record) => change({ auto_record })}
            disabled={isPending}
            analyticsId="meeting-settings-auto-record"
          />
        </SettingsRow>
      </div>
      <DialogFooter>
        <Button
          variant="outline"
          size="sm"
          disabled={isPending}
          analyticsId="meeting-settings-cancel"
          analyticsCategory={CATEGORY}
          onClick={onClose}
        >
          Cancel
        </Button>
        <Button
          variant="primary"
          size="sm"
          disabled={isPending}
          analyticsId="meeting-settings-save"
          analyticsCategory={CATEGORY}
          onClick={save}
        >
          Save
        </Button>
      </DialogFooter>
    </>
  );
}

/** Begins with what is saved, and again whenever that changes: a series can be set in other windows too. */
function useEditedPreferences(saved: MeetingPreferences) {
  // Keeps the edits together with the saved preferences they began from, which tells later whether
  // they rest on old ones.
  const [edited, setEdited] = useState({ saved, preferences: saved });
  // If the form began with mute on and another window saves it as off, the two differ, and all
  // unsaved edits give way to the new preferences.
  const isOutdated = meetingPreferencesDiffer(saved, edited.saved);
  // Setting state while rendering makes React render again at once, before it shows anything.
  // `edited.saved` is current then, so the condition turns false; without it this would loop.
  if (isOutdated) setEdited({ saved, preferences: saved });
  // Builds on the latest state, so that two changes in a row both count. `saved` is the one from
  // the state here, not the parameter.
  const change = (part: Partial<MeetingPreferences>) =>
    setEdited(({ saved, preferences }) => ({ saved, preferences: { ...preferences, ...part } }));
  // In the outdated render `edited` still holds the old preferences, so the new ones are returned
  // directly.
  return [isOutdated ? saved : edited.preferences, change] as const;
}

/**
 * Stands under the folder, the language and the instructions; the two switches concern the user
 * alone and go without it.
 */
function SharedSetting({ children }: { readonly children: ReactNode }) {
  return (
    <>
      <p>{children}</p>
      <p className="mt-1 flex items-center gap-1 text-muted-foreground">
        <Icon name="IconBuilding" size={12} className="shrink-0" />
        This setting is shared with your organization.
      </p>
    </>
  );
}
