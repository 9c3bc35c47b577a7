import { isDesktopApp } from "@/client/core/device/device";
import { useHasHoverPointer } from "@/client/core/ui/use-media-query";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";
import { useSidebar } from "./sidebar-context";

/** Opens and closes the window's sidebar. Nothing where that can't be done. */
export function SidebarTrigger({ onClick, ...props }: ButtonProps) {
  const { canToggleSidebar, toggleSidebar } = useSidebar();
  if (!canToggleSidebar) return null;
  const handleClick: ButtonProps["onClick"] = (event) => {
    onClick?.(event);
    toggleSidebar();
  };
  return (
    <Button
      data-slot="sidebar-trigger"
      data-sidebar="trigger"
      variant="ghost"
      size="icon"
      {...props}
      onClick={handleClick}
    >
      <Icon name="IconSidebarSimpleLeftSquare" />
      <span className="sr-only">Toggle Sidebar</span>
    </Button>
  );
}

interface SidebarToggleButtonProps extends AnalyticsProps {
  className?: string | undefined;
}

/** The small form of the trigger, for a page's own header. */
export function SidebarToggleButton({
  analyticsCategory = "sidebar",
  analyticsId = "toggle-sidebar",
  className,
}: SidebarToggleButtonProps) {
  return (
    <SidebarTrigger
      size="iconXs"
      analyticsCategory={analyticsCategory}
      analyticsId={analyticsId}
      className={cn("size-5 text-icon-stroke", className)}
    />
  );
}

/** Whether a page has to offer the toggle itself, because nothing else around it does. */
export function useShowPageSidebarTrigger(): boolean {
  const { isSidebarAvailable, isMobile, isSidebarOpen, navigationRailWidth } = useSidebar();
  const hasHoverPointer = useHasHoverPointer();
  const isShownElsewhere = navigationRailWidth > 0 ? hasHoverPointer : isDesktopApp();
  return isSidebarAvailable && (isMobile || !isSidebarOpen) && !isShownElsewhere;
}

/** The toggle at the start of a page's header, where the page has to offer it. */
export function PageSidebarTrigger({ className, ...props }: SidebarToggleButtonProps) {
  return useShowPageSidebarTrigger() ? (
    <SidebarToggleButton {...props} className={cn("shrink-0", className)} />
  ) : null;
}
