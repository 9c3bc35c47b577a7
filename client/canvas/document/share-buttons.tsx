/*
 * Shows a row of three icon buttons that pass a canvas on: two copy something and one opens a mail
 * draft. The copy buttons share one component, which runs the copy action it is given and shows a
 * checkmark for a moment when that action reports success. The mail button is a plain link whose
 * address comes from a hook, so it has no such state.
 */
import { useEffect, useState } from "react";
import type { Canvas } from "@/api/types";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useCanvasMailLink } from "./canvas-mail";
import { copyCanvasLink, copyCanvasMarkdown } from "./copy-canvas";

/**
 * How long the checkmark stays before the button shows its own icon again.
 */
const FEEDBACK_MS = 1500;

interface ShareButtonsProps {
  readonly canvas: Canvas;
  readonly className?: string | undefined;
}

/** Passes a canvas on with one click each. */
export function ShareButtons({ canvas, className }: ShareButtonsProps) {
  // Called before anything is rendered, since the address has to be in the link when it is
  // clicked.
  const mailLink = useCanvasMailLink(canvas);
  return (
    <div className={cn("flex items-center gap-1", className)}>
      <CopyButton
        label="Copy link"
        icon="IconChainLink4"
        analyticsId="share-canvas-copy-link"
        onCopy={() => copyCanvasLink(canvas)}
      />
      <CopyButton
        label="Copy text as markdown"
        icon="IconSquareBehindSquare2"
        analyticsId="share-canvas-copy-text"
        onCopy={() => copyCanvasMarkdown(canvas)}
      />
      <Tooltip content="Send as email">
        <ExternalLink
          href={mailLink}
          // The mail program opens beside the page; a new tab would stay empty.
          target="_self"
          aria-label="Send as email"
          variant="outline"
          size="iconCompact"
          analyticsId="share-canvas-draft-email"
          analyticsCategory="share-canvas-dialog"
        >
          <Icon name="IconEmail2" />
        </ExternalLink>
      </Tooltip>
    </div>
  );
}

interface CopyButtonProps {
  readonly label: string;
  readonly icon: IconName;
  readonly analyticsId: string;
  /**
   * Resolves to whether the copy succeeded; the answer goes straight into the button's state, so
   * false shows no checkmark.
   */
  readonly onCopy: () => Promise<boolean>;
}

/**
 * Each button holds its own state, so copying the link doesn't confirm the text button as well.
 */
function CopyButton({ label, icon, analyticsId, onCopy }: CopyButtonProps) {
  const [isCopied, setIsCopied] = useState(false);
  // Runs when the state flips. A second copy while the checkmark shows sets the same value, so the
  // running timer goes on and isn't started anew.
  useEffect(() => {
    if (!isCopied) return undefined;
    const timer = setTimeout(() => setIsCopied(false), FEEDBACK_MS);
    // Also clears the timer when the button goes away before the time is over.
    return () => clearTimeout(timer);
  }, [isCopied]);
  return (
    <Tooltip content={label}>
      <FeedbackButton
        aria-label={label}
        variant="outline"
        size="iconCompact"
        analyticsId={analyticsId}
        feedbackContent={<Icon name="IconCheckmark2" />}
        isConfirmed={isCopied}
        onClick={() => void onCopy().then(setIsCopied)}
      >
        <Icon name={icon} />
      </FeedbackButton>
    </Tooltip>
  );
}
