/*
 * Renders a card that advertises the desktop app with a heading, feature tiles and a download
 * link, or nothing when such offers are suppressed. Each block is wrapped in Rising, and growing
 * delays make the blocks appear one after another from top to bottom.
 */
import type { ComponentProps } from "react";
import { productLogoUrl } from "@/client/core/logos/logos";
import { desktopDownloadUrl, useSuppressDesktopAppOffers } from "@/client/core/ui/desktop-offers";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

/**
 * The tiles start after 100 ms and 175 ms. The button's 250 ms equals 100 + 2 * 75, the turn after
 * the second tile, so a third tile would start together with the button unless BUTTON_MS grows
 * too.
 */
const FIRST_TILE_MS = 100;
const NEXT_TILE_MS = 75;
const BUTTON_MS = 250;

/**
 * The titles serve as React keys, so they have to differ.
 */
const desktopAppFeatureTiles = [
  {
    icon: "IconMicrophoneSparkle",
    title: "Transcribe Meetings",
    description: "Automatically capture and transcribe your meetings with one click.",
  },
  {
    icon: "IconBell2",
    title: "Smart Reminders",
    description: "Get notified before meetings start so you never miss a recording.",
  },
] as const;

/** What people in a browser would have of the desktop client, and the way to it. */
export function DesktopAppPromoCard() {
  const isSuppressed = useSuppressDesktopAppOffers();
  if (isSuppressed) return null;
  return (
    <section className="@container mt-4 flex w-full flex-col items-center gap-6 rounded-[10px] border border-border bg-card px-6 py-8">
      <Rising className="flex flex-col items-center text-center">
        <img src={productLogoUrl} alt="Korvel App Icon" className="size-14" />
        <h2 className="mt-4 text-balance font-semibold text-lg">Unlock the full experience</h2>
        <p className="mt-1 max-w-100 text-pretty text-secondary-foreground text-sm">
          Download the Korvel desktop app to access powerful features that work seamlessly with your workflow.
        </p>
      </Rising>
      <div className="grid w-full @md:grid-cols-2 gap-3">
        {desktopAppFeatureTiles.map(({ icon, title, description }, index) => (
          <Rising
            key={title}
            delayMs={FIRST_TILE_MS + index * NEXT_TILE_MS}
            className="flex items-start gap-3 rounded-lg border border-border p-3"
          >
            <Icon name={icon} className="mt-0.5 shrink-0 text-icon-stroke" />
            <div className="flex min-w-0 flex-col gap-1">
              <h3 className="font-medium text-sm">{title}</h3>
              <p className="text-pretty text-secondary-foreground text-xs">{description}</p>
            </div>
          </Rising>
        ))}
      </div>
      <Rising delayMs={BUTTON_MS}>
        <ExternalLink
          href={desktopDownloadUrl}
          variant="primary"
          size="sm"
          analyticsId="download-korvel-app"
          analyticsCategory="settings"
        >
          <Icon name="IconShareArrowDown" />
          Download app
        </ExternalLink>
      </Rising>
    </section>
  );
}

interface RisingProps extends ComponentProps<"div"> {
  /**
   * Milliseconds before the movement starts. Left out it is 0, so the heading block goes first.
   */
  readonly delayMs?: number;
}

/** Comes up from a little below, after those before it. */
function Rising({ delayMs = 0, className, ...props }: RisingProps) {
  // The style stands after the spread props, so one passed by a caller is replaced, while
  // className is merged. The starting: variants give the values the transition runs from when the
  // element first appears, so later renders don't repeat it. With reduced motion there is no
  // transition, and the block is in place at once.
  return (
    <div
      {...props}
      style={{ transitionDelay: `${delayMs}ms` }}
      className={cn(
        "transition-[opacity,translate] duration-500 ease-out motion-reduce:transition-none starting:translate-y-3 starting:opacity-0",
        className,
      )}
    />
  );
}
