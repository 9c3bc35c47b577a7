/*
 * Gives the onboarding steps a common frame and leaves each step to hand in its content and
 * handlers. The layout keeps what concerns the page and passes the remaining props on as `buttons`
 * to the footer, which decides on labels, variants and analytics ids where a step names none. The
 * heading sets the window's title and may take the focus. While a step is shown, the pages of the
 * other steps are loaded ahead.
 */
import { type ReactNode, useRef } from "react";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { Button } from "@/client/kit/buttons/button";
import type { ButtonVariant } from "@/client/kit/buttons/button-variants";
import { StickyFooter } from "@/client/kit/chrome/sticky-footer";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import { useRoomBelowToasts } from "@/client/kit/feedback/use-room-below-toasts";
import { OnboardingStepIndicator } from "./onboarding-step-indicator";
import { StepHeading } from "./step-heading";
import { STEP_PATHS } from "./step-paths";
import { usePreloadedPages } from "./use-preloaded-pages";

interface StepButtons {
  /** Without it the step has no "Back". */
  readonly onBack?: () => void;
  readonly backDisabled?: boolean;
  readonly backAnalyticsId?: string;
  /**
   * Without it there is no button to go on, whatever the other `continue…` props say.
   */
  readonly onContinue?: () => void;
  readonly continueLabel?: string;
  readonly continueVariant?: ButtonVariant;
  readonly continueDisabled?: boolean;
  /**
   * Blocks the button just as `continueDisabled` does, but lets it keep the focus and shows a
   * spinner in place of the label.
   */
  readonly continueLoading?: boolean;
  readonly continueAnalyticsId?: string;
  /** Stands beside "Back". */
  readonly footerExtra?: ReactNode;
}

interface OnboardingStepLayoutProps extends StepButtons {
  /** Counted from 1; without it no dots are shown. */
  readonly step?: number | undefined;
  /**
   * Matters only together with `step`, as the dots are left out without one.
   */
  readonly totalSteps?: number;
  readonly title: string;
  readonly subtitle?: ReactNode;
  /** How wide the page's column gets. */
  readonly contentMaxWidth?: string;
  readonly contentClassName?: string;
  readonly children?: ReactNode;
}

/** The frame of every step: mark, dots, title, what is asked, and the way on. */
export function OnboardingStepLayout({
  step,
  totalSteps = 6,
  title,
  subtitle,
  contentMaxWidth = "max-w-xl",
  contentClassName,
  children,
  ...buttons
}: OnboardingStepLayoutProps) {
  // `STEP_PATHS` is one constant array, so the effect behind this doesn't start again with each
  // render. A list written in place here would be new every time.
  usePreloadedPages(STEP_PATHS);
  // Labels or analytics ids alone bring no footer; there must be a handler or something extra to
  // show.
  const hasFooter = buttons.onBack || buttons.onContinue || buttons.footerExtra;
  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto px-6 pt-12">
      <div className={cn("mx-auto flex w-full flex-1 flex-col", contentMaxWidth, contentClassName)}>
        <header className="flex flex-col items-center text-center">
          <LogoMark className="size-8 text-primary" />
          {step !== undefined && (
            <div className="mt-6">
              <OnboardingStepIndicator step={step} total={totalSteps} />
            </div>
          )}
          <StepHeading title={title} />
          {subtitle && <div className="mt-2 max-w-md text-balance text-secondary-foreground">{subtitle}</div>}
        </header>
        <div className="mt-10 pb-10">{children}</div>
        {hasFooter && <StepFooter step={step} {...buttons} />}
      </div>
    </div>
  );
}

/**
 * A component of its own, so that the hook for the toasts runs only while there is a footer for
 * its ref.
 */
function StepFooter({
  step,
  onBack,
  backDisabled = false,
  backAnalyticsId,
  onContinue,
  continueLabel = "Continue",
  continueVariant = "primary",
  continueDisabled = false,
  continueLoading = false,
  continueAnalyticsId,
  footerExtra,
}: StepButtons & Pick<OnboardingStepLayoutProps, "step">) {
  const footer = useRef<HTMLDivElement>(null);
  useRoomBelowToasts(footer);
  // Analytics ids fall back to the step's number: step 2 gives `onboarding-step-2-back` and
  // `onboarding-step-2-continue`. While loading, the spinner has no label, so the button carries
  // `continueLabel` as its `aria-label` and keeps its name. Handlers are wrapped, so they don't
  // receive the click event.
  return (
    <StickyFooter ref={footer} className="flex shrink-0 items-center gap-3 pt-3 pb-4">
      {onBack && (
        <Button
          variant="outline"
          size="sm"
          disabled={backDisabled}
          onClick={() => onBack()}
          analyticsId={backAnalyticsId ?? `onboarding-step-${step}-back`}
          analyticsCategory="onboarding"
        >
          Back
        </Button>
      )}
      {footerExtra}
      {onContinue && (
        <Button
          variant={continueVariant}
          size="sm"
          className="ms-auto"
          disabled={continueDisabled || continueLoading}
          // Whoever pressed it by key stays there until it can be pressed again.
          focusableWhenDisabled={continueLoading}
          aria-label={continueLoading ? continueLabel : undefined}
          aria-busy={continueLoading}
          onClick={() => onContinue()}
          analyticsId={continueAnalyticsId ?? `onboarding-step-${step}-continue`}
          analyticsCategory="onboarding"
        >
          {continueLoading ? <Spinner aria-label={undefined} className="text-current" /> : continueLabel}
        </Button>
      )}
    </StickyFooter>
  );
}
