/*
 * Collects a text, an optional screenshot and the consent to support access, and sends them from
 * one button or shortcut. The text begins with a stored draft or the initial text, and edits are
 * written back as a draft. Submitting clears the draft, sends the feedback, saves the consent if
 * it changed and then tells the owner; a failure shows an error and restores the draft. The
 * screenshot comes from a shared atom and the report is built in the background, so both go out as
 * they stand at submit.
 */
import { useAtomValue } from "jotai";
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { getDraft, keepDraft } from "@/client/core/storage/drafts";
import { fireConfetti } from "@/client/core/ui/confetti";
import type { FeedbackDialogOptions } from "@/client/core/ui/feedback-dialog";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";
import { Textarea } from "@/client/kit/forms/textarea";
import { Icon } from "@/client/kit/icons/icon";
import { useUserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { feedbackScreenshotAtom } from "./feedback-screenshot";
import { ScreenshotField } from "./screenshot-field";
import { feedbackText, submitFeedback } from "./submit-feedback";
import { buildSystemStateReport } from "./system-state-report";

const CATEGORY = "feedback-dialog";
const CONSENT_ID = "support-access-consent";

/** From the lower left corner across the window. */
const THANKS = {
  particleCount: 100,
  spread: 60,
  angle: 45,
  startVelocity: 45,
  origin: { x: 0.05, y: 0.9 },
} as const;

interface FeedbackFormProps extends Omit<FeedbackDialogOptions, "description"> {
  readonly onClose: () => void;
  /**
   * Called after a successful sending, even if the dialog was closed in the meantime.
   */
  readonly onSubmitted: () => void;
}

export function FeedbackForm({
  title,
  placeholder = "Tell us how we can improve Korvel...",
  initialFeedback = "",
  feedbackSource,
  additionalDebugData,
  onClose,
  onSubmitted,
}: FeedbackFormProps) {
  const { user, setUser } = useUserAndOrgSettings();
  const hasAccess = user.support_access_granted ?? false;
  // Takes the saved consent as its starting value only; submit compares the two to see whether the
  // switch was moved.
  const [givesAccess, setGivesAccess] = useState(hasAccess);
  // Source and initial text are part of the key, so different entry points don't share drafts.
  // "Data exports" with "It fails" gives "draft:feedback-Data exports-It fails".
  const draftKey = `draft:feedback-${feedbackSource ?? ""}-${initialFeedback}` as const;
  // Only a missing draft falls back to the initial text; an empty one counts as a draft.
  const [text, setText] = useState(() => (getDraft(draftKey) as string | null) ?? initialFeedback);
  const [isSubmitting, setIsSubmitting] = useState(false);
  const screenshot = useAtomValue(feedbackScreenshotAtom);
  const report = useSystemStateReport(user.id, additionalDebugData);
  const field = useFocusAtEnd(initialFeedback !== "");
  // Guards the button and the shortcut alike, against blank text and against sending twice.
  const canSubmit = text.trim() !== "" && !isSubmitting;

  const submit = async () => {
    setIsSubmitting(true);
    // The next form begins without it, also while this one is on its way.
    keepDraft(draftKey, null);
    try {
      // The report is an empty string if it isn't built yet, and the feedback goes out regardless.
      await submitFeedback({ feedback: feedbackText(text, feedbackSource), debug_data: report, screenshot });
      // Comes after the feedback, so a failed sending leaves the access as it was, and is skipped
      // when the switch ends where it began.
      if (givesAccess !== hasAccess) {
        await setUser({ support_access_granted: givesAccess }, { failSilently: true });
      }
      // The keys still work while the dialog fades.
      setText("");
      showSuccessToast("Thank you for helping us improve Korvel!");
      // What is only for fun may fail in silence.
      fireConfetti(THANKS).catch(() => {});
      onSubmitted();
    } catch (error) {
      appBridge.logger.error("Failed to submit feedback", { error });
      showErrorToast(error);
      // A draft stored since submit is newer, from this form or from the next one with the same
      // key, so it isn't overwritten.
      if (getDraft(draftKey) === null) keepDraft(draftKey, text);
    }
    // Reached after success and failure alike, as the catch doesn't throw again.
    setIsSubmitting(false);
  };

  const submitByKey = (event: KeyboardEvent) => {
    // Enter alone still makes a new line; sending needs Cmd or Ctrl with it.
    if (event.key !== "Enter" || !(event.metaKey || event.ctrlKey)) return;
    // Stands before the check, so the shortcut does nothing to the text even when it can't send.
    event.preventDefault();
    if (canSubmit) void submit();
  };

  return (
    <>
      <Textarea
        ref={field}
        aria-label={title}
        placeholder={placeholder}
        className="min-h-[150px]"
        value={text}
        onChange={({ target: { value } }) => {
          setText(value);
          // A text that is back at its beginning needs no draft, so the stored one is removed.
          keepDraft(draftKey, value === initialFeedback ? null : value);
        }}
        onKeyDown={submitByKey}
        analyticsId="feedback-text"
        analyticsCategory={CATEGORY}
      />
      {isDesktopApp() && <ScreenshotField analyticsCategory={CATEGORY} />}
      <div className="flex items-start justify-between gap-4">
        <div className="flex flex-col gap-1">
          <Label htmlFor={CONSENT_ID}>Allow support access to your account</Label>
          <p id={`${CONSENT_ID}-hint`} className="text-muted-foreground text-xs">
            Your data is private by default. <br />
            Enable to grant our team access for 30 days.
          </p>
        </div>
        <Switch
          id={CONSENT_ID}
          aria-describedby={`${CONSENT_ID}-hint`}
          checked={givesAccess}
          onCheckedChange={setGivesAccess}
          analyticsId={CONSENT_ID}
          analyticsCategory={CATEGORY}
        />
      </div>
      <div className="flex justify-end gap-2">
        <Button
          variant="outline"
          size="sm"
          disabled={isSubmitting}
          onClick={onClose}
          analyticsId="cancel"
          analyticsCategory={CATEGORY}
        >
          Cancel
        </Button>
        <Button
          size="sm"
          className="min-w-18"
          disabled={!canSubmit}
          onClick={submit}
          analyticsId="submit"
          analyticsCategory={CATEGORY}
        >
          {isSubmitting ? (
            <Icon name="IconLoader" aria-label="Submitting" className="animate-spin" />
          ) : (
            "Submit"
          )}
        </Button>
      </div>
    </>
  );
}

/** Empty until it is ready: nobody waits for it. */
function useSystemStateReport(userId: string, additionalContext: string | undefined): string {
  const [report, setReport] = useState("");
  useEffect(() => {
    // The cleanup turns this off, so a report built for earlier arguments or for a form that is
    // gone is dropped and can't replace a newer one.
    let isCurrent = true;
    void buildSystemStateReport({ userId, additionalContext }).then((built) => {
      if (isCurrent) setReport(built);
    });
    return () => {
      isCurrent = false;
    };
  }, [userId, additionalContext]);
  return report;
}

/** Lets people go on writing a text that was begun for them. */
function useFocusAtEnd(isWanted: boolean) {
  const field = useRef<HTMLTextAreaElement>(null);
  useEffect(() => {
    if (!isWanted) return undefined;
    // The dialog moves the focus itself when it opens.
    const frame = requestAnimationFrame(() => {
      const element = field.current;
      element?.focus();
      // Equal start and end place a caret without selecting anything: after "It fails" both are 8.
      element?.setSelectionRange(element.value.length, element.value.length);
    });
    // A form that goes away before the next frame must not take the focus any more.
    return () => cancelAnimationFrame(frame);
  }, [isWanted]);
  return field;
}
