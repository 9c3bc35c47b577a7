import { useLocation, useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { isSettingsPath } from "@/client/core/navigation/settings-area";
import { useBackToApp } from "@/client/core/navigation/use-back-to-app";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { SidebarToggleButton, useShowPageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";

interface SettingsTopBarProps {
  /** Where the back button leads; to the page before the settings unless given. */
  readonly topbarBackHref?: string;
  readonly topbarBackLabel?: string;
  readonly topbarTitle?: string;
}

interface SettingsPageProps extends SettingsTopBarProps {
  readonly className?: string;
  readonly children: ReactNode;
}

/** The frame of a settings page, which scrolls. It has a bar of its own where no sidebar leads back. */
export function SettingsPage({
  topbarTitle = "Settings",
  className,
  children,
  ...topBar
}: SettingsPageProps) {
  const hasTopBar = useShowPageSidebarTrigger();
  const path = useLocation({ select: ({ pathname }) => pathname });
  return (
    <div
      // Without a name of its own the next page, which has the same frame, would begin where this one was left.
      data-scroll-restoration-id={path}
      className={cn("relative h-full overflow-y-auto [scrollbar-gutter:stable]", className)}
    >
      {hasTopBar ? (
        <SettingsTopBar {...topBar} topbarTitle={topbarTitle} isInSettings={isSettingsPath(path)} />
      ) : (
        <h1 className="sr-only">{topbarTitle}</h1>
      )}
      <div className="@container mx-auto flex w-full max-w-192 flex-col items-start gap-4 px-6 py-10">
        {children}
      </div>
    </div>
  );
}

function SettingsTopBar({
  topbarBackHref,
  topbarBackLabel = "Back to app",
  topbarTitle,
  isInSettings,
}: SettingsTopBarProps & { readonly isInSettings: boolean }) {
  const navigate = useNavigate();
  const goBackToApp = useBackToApp();
  return (
    <header className="sticky top-0 z-10 flex h-11 items-center gap-2 border-border border-b bg-background px-3">
      <SidebarToggleButton analyticsId="settings-topbar-toggle-sidebar" analyticsCategory="settings" />
      {/* Some pages of the app have this frame too, and nothing to go back from. */}
      {isInSettings && (
        <Button
          variant="ghost"
          size="iconXs"
          analyticsId="settings-topbar-back-to-app"
          analyticsCategory="settings"
          onClick={() => (topbarBackHref ? void navigate({ href: topbarBackHref }) : goBackToApp())}
        >
          <Icon name="IconChevronLeft" />
          <span className="sr-only">{topbarBackLabel}</span>
        </Button>
      )}
      <h1 className="truncate font-medium text-sm">{topbarTitle}</h1>
    </header>
  );
}
