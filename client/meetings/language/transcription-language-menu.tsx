/*
 * Builds the language button that sits beside a recording control, together with the menu it
 * opens. The shared menu owns the trigger, the tooltip and the placement, and takes its content
 * from outside. Two thin wrappers supply that content: one marks a current choice, the other only
 * reports what was picked. Neither keeps the choice itself: it arrives through props and leaves
 * through a callback.
 */
import type { ReactNode } from "react";
import { isAutoTranscriptionLanguage } from "@/client/core/features/transcription-languages";
import type { ButtonVariant } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import {
  DropdownMenu,
  DropdownMenuContent,
  type DropdownMenuContentProps,
  DropdownMenuTrigger,
} from "@/client/kit/menus/dropdown-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import {
  TranscriptionLanguageField,
  TranscriptionLanguageMenuGroup,
} from "@/client/things/model/languages/transcription-language-menus";
import { type RecordingLanguage, RecordingLanguageBadge } from "./recording-language-badge";

/**
 * Serves as the tooltip and as the default accessible name. A caller's ariaLabel replaces only the
 * name; the tooltip keeps this text.
 */
const PICK_LANGUAGE = "Pick transcription language";

export interface TranscriptionLanguageMenuProps extends RecordingLanguage {
  /**
   * Rendered as it is inside the dropdown, so it has to bring its own handlers for a choice.
   */
  readonly menuContent: ReactNode;
  /** A stop button then follows the trigger; before, the trigger ends its group. */
  readonly isRecordingActive?: boolean;
  readonly disabled?: boolean;
  readonly className?: string;
  readonly variant?: ButtonVariant;
  readonly ariaLabel?: string;
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
  readonly contentSide?: DropdownMenuContentProps["side"];
  readonly contentAlign?: DropdownMenuContentProps["align"];
  readonly contentSideOffset?: number;
  readonly avoidCollisions?: boolean;
  readonly contentClassName?: string;
  /**
   * False only disables the tooltip; the trigger keeps its accessible name.
   */
  readonly showTooltip?: boolean;
  readonly showChevron?: boolean;
  /** In place of the language and the chevron. */
  readonly triggerContent?: ReactNode;
}

/** The small button beside what starts or stops a recording, with a menu of languages. */
export function TranscriptionLanguageMenu({
  menuContent,
  isRecordingActive = false,
  disabled,
  className,
  variant = "ghost",
  ariaLabel = PICK_LANGUAGE,
  open,
  onOpenChange,
  contentSide,
  contentAlign = "end",
  contentSideOffset,
  avoidCollisions,
  contentClassName,
  showTooltip = true,
  showChevron = true,
  triggerContent,
  ...language
}: TranscriptionLanguageMenuProps) {
  // By now `language` holds just what wasn't destructured above, which is the fields of
  // RecordingLanguage. A new prop has to be destructured too, or it ends up in LanguageMark
  // instead of taking effect here.
  return (
    <DropdownMenu open={open} onOpenChange={onOpenChange}>
      <Tooltip content={PICK_LANGUAGE} disabled={!showTooltip}>
        <DropdownMenuTrigger
          variant={variant}
          size="xs"
          disabled={disabled}
          aria-label={ariaLabel}
          analyticsId="open-transcription-language-select-before-recording"
          analyticsCategory="canvas-recording-controls"
          className={cn("gap-1", isRecordingActive ? "rounded-none" : "rounded-l-none", className)}
        >
          {triggerContent ?? (
            <>
              <LanguageMark {...language} />
              {showChevron && <Icon name="IconChevronDownSmall" size={12} className="opacity-70" />}
            </>
          )}
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent
        side={contentSide}
        align={contentAlign}
        sideOffset={contentSideOffset}
        avoidCollisions={avoidCollisions}
        className={contentClassName}
        // Who chose with the pointer is elsewhere by now; who uses the keyboard would have lost their place.
        finalFocus={(closedBy) => closedBy === "keyboard"}
      >
        {menuContent}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/**
 * What stands in the trigger when no triggerContent is given. The badge may render nothing, for
 * instance when the current language is the default one; then the chevron alone is visible, and
 * the accessible name still says what the button does.
 */
function LanguageMark(language: RecordingLanguage) {
  if (!isAutoTranscriptionLanguage(language.currentRecordingLanguage)) {
    return <RecordingLanguageBadge {...language} />;
  }
  return <Icon name="IconAiTranslate" size={14} className="text-icon-stroke" />;
}

/**
 * The wrappers make the content themselves, so callers can't pass it. They take menuTitle out
 * before spreading the rest, as the shared menu has no such prop.
 */
type LanguageMenuFormProps = Omit<TranscriptionLanguageMenuProps, "menuContent"> & {
  readonly menuTitle?: string;
};

interface TranscriptionLanguageValueMenuProps extends LanguageMenuFormProps {
  /**
   * Marks the chosen entry inside the menu, while currentRecordingLanguage decides what the
   * trigger shows. The two are independent, so the caller has to keep them in step.
   */
  readonly transcriptionLanguage: string | null;
  readonly onTranscriptionLanguageChange: (code: string) => void;
}

/** The menu where one language is the chosen one. */
export function TranscriptionLanguageValueMenu({
  transcriptionLanguage,
  onTranscriptionLanguageChange,
  menuTitle,
  ...menu
}: TranscriptionLanguageValueMenuProps) {
  return (
    <TranscriptionLanguageMenu
      {...menu}
      menuContent={
        <TranscriptionLanguageField
          value={transcriptionLanguage}
          onChange={onTranscriptionLanguageChange}
          label={menuTitle}
        />
      }
    />
  );
}

interface TranscriptionLanguageActionMenuProps extends LanguageMenuFormProps {
  readonly onTranscriptionLanguageSelected: (code: string) => void;
}

/** The menu where choosing a language starts something. */
export function TranscriptionLanguageActionMenu({
  onTranscriptionLanguageSelected,
  menuTitle,
  ...menu
}: TranscriptionLanguageActionMenuProps) {
  // No current value is handed to the group, in contrast to the field above: a pick is an event
  // here, not a state to display.
  return (
    <TranscriptionLanguageMenu
      {...menu}
      menuContent={
        <TranscriptionLanguageMenuGroup onChange={onTranscriptionLanguageSelected} label={menuTitle} />
      }
    />
  );
}
