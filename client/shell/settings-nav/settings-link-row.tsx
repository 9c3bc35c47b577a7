/*
 * Draws one row of the settings sidebar: a link with a label and, where given, a warning count.
 * The caller decides whether the row is active; that one flag drives the highlight, aria-current
 * and the scrolling into view.
 */
import { useEffect, useRef } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { SidebarMenuButton, SidebarMenuItem } from "@/client/kit/sidebar/sidebar-menu";
import { SidebarWarningBadge } from "@/client/shell/sidebar/menu/sidebar-warning-badge";

interface SettingsLinkRowProps {
  readonly to: string;
  readonly isActive: boolean;
  readonly analyticsId: string;
  readonly label: string;
  readonly badge?: number | undefined;
  readonly badgeTooltip?: string | undefined;
}

export function SettingsLinkRow({
  to,
  isActive,
  analyticsId,
  label,
  badge,
  badgeTooltip,
}: SettingsLinkRowProps) {
  const { isMobile, isSidebarOpen } = useSidebar();
  const row = useRef<HTMLLIElement>(null);
  // The last pages stand below the edge of a low window.
  useEffect(() => {
    // Runs again when the sidebar opens, as well as when the row becomes active. With nearest, a
    // row that is already in sight doesn't move, and scroll-my-8 on the item keeps some space at
    // the edge.
    if (isActive && isSidebarOpen) row.current?.scrollIntoView({ block: "nearest" });
  }, [isActive, isSidebarOpen]);
  return (
    <SidebarMenuItem ref={row} className="scroll-my-8">
      <SidebarMenuButton
        isActive={isActive}
        render={
          <AppLink
            unstyled
            to={to}
            // On a phone the way back leads out of the settings, not through all their pages.
            replace={isMobile}
            aria-current={isActive ? "page" : undefined}
            analyticsId={analyticsId}
            analyticsCategory="sidebar"
          />
        }
      >
        <span className="truncate">{label}</span>
        {badge !== undefined && <SidebarWarningBadge tooltip={badgeTooltip}>{badge}</SidebarWarningBadge>}
      </SidebarMenuButton>
    </SidebarMenuItem>
  );
}
