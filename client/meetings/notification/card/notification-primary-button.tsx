/*
 * Draws a card's main button, as a link when there is a page to open and as a plain button
 * otherwise, with a language menu attached where one may be chosen. A press can come from a click,
 * from the menu or from the join shortcut, and each ends in onPress. The component holds no state
 * of its own: the card tells it whether a recording is starting and hears back when the menu opens
 * or closes.
 */
import { acceleratorToDisplayKeys } from "@/client/core/shortcuts/accelerator";
import { ButtonGroup } from "@/client/kit/basics/button-group";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Kbd } from "@/client/kit/keys/kbd";
import { joinKeyLabels } from "@/client/kit/keys/key-labels";
import { TranscriptionLanguageActionMenu } from "@/client/meetings/language/transcription-language-menu";
import { ButtonPicture } from "./card-pictures";
import type { NotificationCardView } from "./notification-card-view";
import { useJoinShortcut } from "./use-join-shortcut";
import "./attention-ring.css";

/**
 * Shared by the link and the button, so both forms report under the same id.
 */
const ANALYTICS = { analyticsId: "record", analyticsCategory: "notification-window" };
const MENU_DISTANCE_PX = 8;

interface NotificationPrimaryButtonProps {
  /**
   * The card passes allowLanguageSelection as false once the meeting is being recorded, whatever
   * the original view said.
   */
  readonly view: NotificationCardView;
  readonly defaultLanguage: string | null;
  /** A recording is on its way. */
  readonly isStarting: boolean;
  /** The card whose button the join shortcut may press. */
  readonly joinShortcutUuid: string | undefined;
  /** Draws attention to the button. */
  readonly isHighlighted: boolean;
  /**
   * Gets a language only when one was picked in the menu.
   */
  readonly onPress: (language?: string) => void;
  readonly onMenuOpenChange: (isOpen: boolean) => void;
}

export function NotificationPrimaryButton({
  view: { buttonText, ctaIcon, href, allowLanguageSelection },
  defaultLanguage,
  isStarting,
  joinShortcutUuid,
  isHighlighted,
  onPress,
  onMenuOpenChange,
}: NotificationPrimaryButtonProps) {
  // A link stays usable while a recording starts, because the meeting can still be joined. A
  // second press then asks for notes again, which useStartNotes ignores.
  const isDisabled = isStarting && !href;
  // For the menu and the shortcut, where no link is clicked and the page has to be opened by code.
  // The link below follows its own href and so calls onPress alone; using this there would open
  // the page twice.
  const pressAndOpen = (language?: string) => {
    onPress(language);
    if (href) window.open(href, "_blank", "noopener,noreferrer");
  };
  // Without a uuid the shortcut is withdrawn and no accelerator comes back, so the key hint
  // disappears while the button is disabled.
  const accelerator = useJoinShortcut({
    uuid: isDisabled ? undefined : joinShortcutUuid,
    onPress: pressAndOpen,
  });
  const content = (
    <>
      {isDisabled ? (
        <span role="status" aria-label="Starting recording">
          <Spinner size="xs" aria-label={undefined} className="text-current" />
        </span>
      ) : (
        ctaIcon && <ButtonPicture icon={ctaIcon} />
      )}
      {buttonText}
      {accelerator && (
        <Kbd variant="subtle" className="text-current">
          {joinKeyLabels(acceleratorToDisplayKeys(accelerator))}
        </Kbd>
      )}
    </>
  );
  // The click handlers wrap onPress so that the click event isn't passed on as the language.
  return (
    <ButtonGroup className={cn("rounded-md", isHighlighted && "attention-ring")}>
      {href ? (
        <ExternalLink {...ANALYTICS} variant="primary" size="compact" href={href} onClick={() => onPress()}>
          {content}
        </ExternalLink>
      ) : (
        <Button {...ANALYTICS} size="compact" disabled={isDisabled} onClick={() => onPress()}>
          {content}
        </Button>
      )}
      {allowLanguageSelection && !isStarting && (
        <LanguageHalf
          defaultLanguage={defaultLanguage}
          onSelect={pressAndOpen}
          onOpenChange={onMenuOpenChange}
        />
      )}
    </ButtonGroup>
  );
}

interface LanguageHalfProps {
  readonly defaultLanguage: string | null;
  readonly onSelect: (language: string) => void;
  readonly onOpenChange: (isOpen: boolean) => void;
}

/**
 * The recording language is null because this menu is shown only before a recording starts; the
 * default is passed separately.
 */
function LanguageHalf({ defaultLanguage, onSelect, onOpenChange }: LanguageHalfProps) {
  return (
    <TranscriptionLanguageActionMenu
      menuTitle="Join and record in"
      onTranscriptionLanguageSelected={onSelect}
      onOpenChange={onOpenChange}
      currentRecordingLanguage={null}
      defaultTranscriptionLanguage={defaultLanguage}
      variant="primary"
      showTooltip={false}
      contentSide="bottom"
      contentAlign="end"
      contentSideOffset={MENU_DISTANCE_PX}
      avoidCollisions={false}
      contentClassName="max-h-72"
      className="relative h-7 px-1.5 before:absolute before:inset-y-1.5 before:left-0 before:w-px before:bg-current before:opacity-25"
    />
  );
}
