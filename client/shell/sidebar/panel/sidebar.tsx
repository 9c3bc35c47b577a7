import type { ReactNode } from "react";
import { Sheet, SheetContent, SheetDescription, SheetTitle } from "@/client/kit/overlays/sheet";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import type { SidebarFlyout } from "@/client/shell/sidebar/state/use-hover-intent-flyout";
import { DesktopSidebar } from "./desktop-sidebar";

export interface SidebarProps {
  /** Lets the sidebar float over the page while it isn't docked. */
  readonly peek?: SidebarFlyout | undefined;
  /** Never docks: this sidebar belongs to another page. */
  readonly peekOnly?: boolean;
  readonly "aria-label"?: string;
  readonly className?: string;
  readonly children: ReactNode;
}

/** One area's sidebar: beside the page, or on a narrow window a sheet over it. */
export function Sidebar({ "aria-label": label = "Sidebar", children, ...props }: SidebarProps) {
  const { isMobile, isOpenOnMobile, setIsOpenOnMobile } = useSidebar();
  if (!isMobile) {
    return (
      <DesktopSidebar {...props} aria-label={label}>
        {children}
      </DesktopSidebar>
    );
  }
  if (props.peekOnly) return null;
  return (
    <Sheet open={isOpenOnMobile} onOpenChange={(open) => setIsOpenOnMobile(open)}>
      <SheetContent
        side="left"
        showCloseButton={false}
        data-sidebar="sidebar"
        data-mobile="true"
        className="w-72 gap-0 bg-sidebar"
      >
        <SheetTitle className="sr-only">{label}</SheetTitle>
        <SheetDescription className="sr-only">The way to the app's pages.</SheetDescription>
        {children}
      </SheetContent>
    </Sheet>
  );
}
