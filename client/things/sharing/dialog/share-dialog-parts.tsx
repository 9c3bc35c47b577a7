/*
 * Draws the parts around a sharing dialog's content: the header, a footer for changes to who has
 * access, and a panel for people picked but not added yet. Flags come in as props, presses go out
 * as callbacks, and the buttons' labels and analytics ids follow from the flags. The only state
 * kept here is whether the last copying of the link was refused.
 */
import { type ReactNode, useId, useState } from "react";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { Button } from "@/client/kit/buttons/button";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Icon } from "@/client/kit/icons/icon";
import { DialogDescription, DialogFooter, DialogTitle } from "@/client/kit/overlays/dialog";

interface AnalyticsCategory {
  readonly analyticsCategory?: string;
}

/**
 * Stands in for the header, the footer and the panel alike when a caller names no category.
 */
const CATEGORY = "share-canvas-dialog";

interface ShareDialogHeaderProps extends AnalyticsCategory {
  readonly title?: string;
  readonly description?: string;
  /** Leads back to who has access. */
  readonly onBack?: (() => void) | undefined;
}

/**
 * Without props it has a title and description that need no canvas, which is how the waiting and
 * failed views use it. The back arrow is drawn only where onBack is given.
 */
export function ShareDialogHeader({
  title = "Share",
  description = "People you add will be added as editors",
  onBack,
  analyticsCategory = CATEGORY,
}: ShareDialogHeaderProps) {
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <div className="flex min-w-0 items-center gap-2">
        {onBack && (
          <Button
            variant="ghost"
            size="iconXs"
            aria-label="Back"
            analyticsId="share-back"
            analyticsCategory={analyticsCategory}
            onClick={onBack}
            className="-ml-1"
          >
            <Icon name="IconArrowLeft" />
          </Button>
        )}
        <DialogTitle className="truncate">{title}</DialogTitle>
      </div>
      <DialogDescription>{description}</DialogDescription>
    </div>
  );
}

interface ShareDialogFooterProps extends AnalyticsCategory {
  /** Answers whether the link was copied. */
  readonly onCopyLink: () => Promise<boolean>;
  readonly copyLinkAnalyticsId: string;
  /**
   * Decides the buttons: when true there are "Discard" and "Save", when false a lone "Done".
   * "Save" and "Done" both call onDone, so the caller has to tell the two cases apart itself.
   */
  readonly hasChanges: boolean;
  /**
   * Disables both Discard and Save, so that a running save is neither started twice nor discarded
   * halfway. Copying the link stays possible.
   */
  readonly isSaving: boolean;
  readonly onDiscard: () => void;
  /** Saves what was changed, or only closes. */
  readonly onDone: () => void;
}

export function ShareDialogFooter({
  onCopyLink,
  copyLinkAnalyticsId,
  hasChanges,
  isSaving,
  onDiscard,
  onDone,
  analyticsCategory = CATEGORY,
}: ShareDialogFooterProps) {
  return (
    <DialogFooter className="flex-row items-center">
      <CopyLinkButton
        onCopy={onCopyLink}
        analyticsId={copyLinkAnalyticsId}
        analyticsCategory={analyticsCategory}
      />
      <span className="flex-1" />
      {hasChanges && (
        <Button
          variant="outline"
          size="sm"
          disabled={isSaving}
          analyticsId="share-discard"
          analyticsCategory={analyticsCategory}
          onClick={onDiscard}
        >
          Discard
        </Button>
      )}
      <Button
        size="sm"
        disabled={isSaving}
        analyticsId={hasChanges ? "share-save" : "share-done"}
        analyticsCategory={analyticsCategory}
        onClick={onDone}
      >
        {hasChanges ? "Save" : "Done"}
      </Button>
    </DialogFooter>
  );
}

/**
 * The category is required here, as this button has no default of its own: the footer passes on
 * the one it settled on.
 */
interface CopyLinkButtonProps extends Required<AnalyticsCategory> {
  readonly onCopy: () => Promise<boolean>;
  readonly analyticsId: string;
}

/** Says "Copied" only where that is so: browsers may refuse. */
function CopyLinkButton({ onCopy, ...analytics }: CopyLinkButtonProps) {
  // After a refusal isConfirmed is false; otherwise it is undefined, which leaves the matter to
  // FeedbackButton instead of forcing a yes. A later copy that works sets this back. A refusal has
  // to come as a resolved false, since a rejected promise never reaches the setter.
  const [wasRefused, setWasRefused] = useState(false);
  return (
    <FeedbackButton
      {...analytics}
      variant="outline"
      size="sm"
      isConfirmed={wasRefused ? false : undefined}
      feedbackContent={
        <>
          <Icon name="IconCheckmark2" />
          Copied
        </>
      }
      onClick={async () => setWasRefused(!(await onCopy()))}
    >
      <Icon name="IconChainLink4" />
      Copy link
    </FeedbackButton>
  );
}

interface ShareAddGranteesPanelProps extends AnalyticsCategory {
  /** Who was picked. */
  readonly children: ReactNode;
  /**
   * Whether the checkbox is drawn at all; notify is whether it is ticked.
   */
  readonly showNotify: boolean;
  readonly notify: boolean;
  readonly onNotifyChange: (notify: boolean) => void;
  readonly note?: ReactNode;
  readonly isSaving: boolean;
  /**
   * Holds back only the Share button. Discard stays usable, so what was picked can still be
   * dropped.
   */
  readonly canShare?: boolean;
  readonly onDiscard: () => void;
  readonly onShare: () => void;
}

/** Stands in the dialog while somebody was picked who has no access yet. */
export function ShareAddGranteesPanel({
  children,
  showNotify,
  notify,
  onNotifyChange,
  note,
  isSaving,
  canShare = true,
  onDiscard,
  onShare,
  analyticsCategory = CATEGORY,
}: ShareAddGranteesPanelProps) {
  // Ties the label to its checkbox with an id that is unique on the page, even if two panels are
  // mounted at once.
  const notifyId = useId();
  // Both have to hold: with notify true but no checkbox in view, the button reads "Share", not
  // "Send". This changes only the label and the analytics id. The same onShare is called either
  // way, so the caller decides by itself whether anybody is notified.
  const sends = showNotify && notify;
  return (
    <>
      <div className="flex flex-col gap-2">
        {children}
        {note && <p className="text-secondary-foreground text-xs">{note}</p>}
      </div>
      <DialogFooter className="flex-row items-center">
        {showNotify && (
          <label htmlFor={notifyId} className="flex items-center gap-2 text-sm">
            <Checkbox
              id={notifyId}
              checked={notify}
              disabled={isSaving}
              onCheckedChange={onNotifyChange}
              analyticsId="share-notify-people"
              analyticsCategory={analyticsCategory}
            />
            Notify people
          </label>
        )}
        <span className="flex-1" />
        <Button
          variant="outline"
          size="sm"
          disabled={isSaving}
          analyticsId="share-add-grantees-discard"
          analyticsCategory={analyticsCategory}
          onClick={onDiscard}
        >
          Discard
        </Button>
        <Button
          size="sm"
          disabled={isSaving || !canShare}
          analyticsId={sends ? "share-add-grantees-send" : "share-add-grantees-share"}
          analyticsCategory={analyticsCategory}
          onClick={onShare}
        >
          {sends ? "Send" : "Share"}
        </Button>
      </DialogFooter>
    </>
  );
}
