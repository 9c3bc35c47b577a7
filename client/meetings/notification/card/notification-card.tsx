/*
 * Renders one notification card and connects its parts: the view supplies texts and icons, the
 * notes hook supplies the recording state, and the primary action carries out a press. The menus
 * of the button and of the event details report to one shared state, which pauses the dismiss
 * timer and tells the parent that the card needs interaction. The event details also report
 * whether somebody records already, which ends the button's highlight. The card never removes
 * itself; it calls onDismiss and leaves that to the parent.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useSession } from "@/client/core/session/session";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { LateEventDetails } from "@/client/meetings/notification/event/late-event-details";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";
import { AutoDismissProgress } from "./auto-dismiss-progress";
import { CardPicture } from "./card-pictures";
import { notificationCardPrimaryAction, stopRecording } from "./notification-card-primary-action";
import { notificationCardView } from "./notification-card-view";
import { NotificationPrimaryButton } from "./notification-primary-button";
import { useStartNotes } from "./use-start-notes";

const ANALYTICS_CATEGORY = "notification-window";

/** What is only told goes by itself. What a recording waits for, and a meeting that goes on, stays. */
const AUTO_DISMISS_MS: Partial<Record<NotificationItem["type"], number>> = {
  "microphone-became-active": 60_000,
  "recording-consent-reminder": 15_000,
  "language-detection-suggestion": 30_000,
  "meeting-notes-ready": 15_000,
  "push-notification": 15_000,
};

interface NotificationCardProps {
  readonly item: NotificationItem;
  /**
   * Only the front card is offered to the join shortcut. Event details of the cards behind stay
   * mounted but hidden, so their state survives until they come forward.
   */
  readonly isFront: boolean;
  readonly isChatDisabled: boolean;
  /**
   * Holds the dismiss timer and also reveals the event details of cards that aren't in front.
   */
  readonly isTimerPaused: boolean;
  /**
   * Called after most main actions, by "Stop now", by the cross and when the dismiss timer runs
   * out.
   */
  readonly onDismiss: () => void;
  /** Something of the card is open that reaches beyond it. */
  readonly onForceInteraction: (isForced: boolean) => void;
}

export function NotificationCard({
  item,
  isFront,
  isChatDisabled,
  isTimerPaused,
  onDismiss,
  onForceInteraction,
}: NotificationCardProps) {
  // This and the other hooks must stay above the early return for a missing view, since React
  // needs them in the same order on every render.
  const view = notificationCardView(item, useUses24HourClock());
  // The last fallback for the menu's default language, after the item's own and the event's
  // preference. With none on the item, "de" on the event and "en" here, the menu gets "de".
  const usualLanguage = useSession().user?.effective_transcription_language ?? null;
  const { isStarting, isRecording, startNotes } = useStartNotes(item);
  const [isMenuOpen, setMenuOpen] = useState(false);
  /** Somebody takes notes of the meeting already. */
  const [isRecorded, setRecorded] = useState(false);
  // Lets the effect call the newest callback without depending on it. As a dependency, a callback
  // made anew on each render would send false and true again while the menu stays open.
  const force = useEffectEvent(onForceInteraction);
  // The cleanup also runs on unmount, so a card dismissed with its menu open still withdraws its
  // claim on interaction.
  useEffect(() => {
    if (!isMenuOpen) return undefined;
    force(true);
    return () => force(false);
  }, [isMenuOpen]);
  if (!view) return null;

  const { title, subtitle, secondaryButtonText, notificationIcon, allowLanguageSelection, href } = view;
  // Turns false once this meeting is being recorded. The language choice then goes, and the main
  // button stays only if it has a link to open; cards that don't start notes keep theirs
  // regardless.
  const startsNotes = allowLanguageSelection && !isRecording;
  // Undefined for kinds that aren't in the table, which then get neither a progress bar nor a
  // timer.
  const autoDismissMs = AUTO_DISMISS_MS[item.type];
  // A plain press passes no language, and the action then takes the item's transcriptionLanguage.
  // The default given to the button below only informs its menu.
  const press = (language?: string) =>
    notificationCardPrimaryAction(item, { startNotes, dismiss: onDismiss }, language);
  return (
    <section
      aria-label={title}
      className="relative overflow-hidden rounded-xl border border-border bg-popover p-3 shadow-popover"
    >
      <div className="flex items-center gap-2.5">
        <CardPicture icon={notificationIcon} />
        <div role="status" className="min-w-0 flex-1 text-sm">
          <p className="wrap-anywhere line-clamp-2 font-medium">{title}</p>
          {subtitle && <p className="wrap-anywhere line-clamp-2 text-secondary-foreground">{subtitle}</p>}
        </div>
        {secondaryButtonText && (
          <Button
            variant="outline"
            size="compact"
            analyticsId="stop-now"
            analyticsCategory={ANALYTICS_CATEGORY}
            onClick={() => {
              // The main button of this card merely puts it away, so ending the recording has to
              // be asked for here before the card goes.
              stopRecording();
              onDismiss();
            }}
          >
            {secondaryButtonText}
          </Button>
        )}
        {(startsNotes || !allowLanguageSelection || href) && (
          <NotificationPrimaryButton
            view={{ ...view, allowLanguageSelection: startsNotes }}
            defaultLanguage={item.transcriptionLanguage ?? preferredLanguage(item) ?? usualLanguage}
            isStarting={isStarting}
            joinShortcutUuid={isFront && startsNotes ? item.uuid : undefined}
            isHighlighted={
              item.type === "incoming-calendar-event" && startsNotes && !isStarting && !isRecorded
            }
            onPress={press}
            onMenuOpenChange={setMenuOpen}
          />
        )}
        <CardControls item={item} onDismiss={onDismiss} />
      </div>
      {item.type === "incoming-calendar-event" && (
        // Of the cards behind the first one only an edge is seen.
        <div hidden={!isFront && !isTimerPaused}>
          <LateEventDetails
            item={item}
            isChatDisabled={isChatDisabled}
            onMenuOpenChange={setMenuOpen}
            onRecordedChange={setRecorded}
          />
        </div>
      )}
      {autoDismissMs !== undefined && (
        <AutoDismissProgress
          durationMs={autoDismissMs}
          isPaused={isTimerPaused || isMenuOpen}
          onComplete={onDismiss}
        />
      )}
    </section>
  );
}

/**
 * The settings button exists for calendar events alone, as it needs the event's id and start.
 * Opening the settings leaves the card in place.
 */
function CardControls({ item, onDismiss }: Pick<NotificationCardProps, "item" | "onDismiss">) {
  return (
    <span className="-mr-1 flex items-center">
      {item.type === "incoming-calendar-event" && (
        <IconButton
          label="Meeting settings"
          size="iconXs"
          analyticsId="meeting-event-settings"
          analyticsCategory={ANALYTICS_CATEGORY}
          onClick={() =>
            appBridge.send("notification-window:open-event-settings", {
              calendarEventId: item.calendarEvent.id,
              eventStartAt: item.calendarEvent.start_at,
            })
          }
        >
          <Icon name="IconSettingsGear2" size={14} className="text-icon-stroke" />
        </IconButton>
      )}
      <IconButton
        label="Dismiss"
        size="iconXs"
        analyticsId="dismiss-notification"
        analyticsCategory={ANALYTICS_CATEGORY}
        onClick={onDismiss}
      >
        <Icon name="IconCrossSmall" size={14} className="text-icon-stroke" />
      </IconButton>
    </span>
  );
}

/** The event's own, which the recording takes unless another is chosen. */
function preferredLanguage(item: NotificationItem): string | null | undefined {
  // Undefined here and a null preference are treated alike by the caller, whose ?? moves on to the
  // user's usual language.
  if (item.type !== "incoming-calendar-event") return undefined;
  return item.calendarEvent.user_preferences?.transcription_language;
}
