import { Collapsible } from "@base-ui/react/collapsible";
import type { ReactNode } from "react";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { moveInRow, ROW_OF_STOPS } from "./move-in-row";
import { SidebarMenuAction } from "./sidebar-actions";
import { SidebarGroup } from "./sidebar-layout";
import { SidebarMenu, SidebarMenuItem } from "./sidebar-menu";
import { SidebarMenuSub } from "./sidebar-sub-menu";

interface SidebarSectionProps {
  readonly icon: IconName;
  /** Names the toggle for people who hear it. */
  readonly label: string;
  /** Where the window's storage keeps that the section is collapsed. */
  readonly storageKey: string;
  /** The header's row, which leaves room for the toggle at its start. */
  readonly title: (section: SectionState) => ReactNode;
  /** Shows at the header's end while that is hovered. */
  readonly action?: ReactNode;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

interface SectionState {
  readonly isOpen: boolean;
  readonly setIsOpen: (isOpen: boolean) => void;
}

/** A part of a sidebar under a heading that opens and closes it, and stays as it was left. */
export function SidebarSection({
  icon,
  label,
  storageKey,
  title,
  action,
  className,
  children,
}: SidebarSectionProps) {
  const [isCollapsed, setIsCollapsed] = useStorageState({ key: storageKey, defaultValue: false });
  const isOpen = !isCollapsed;
  const setIsOpen = (open: boolean) => setIsCollapsed(!open);
  return (
    <SidebarGroup className={cn("py-0", className)} onKeyDown={moveInRow}>
      <SidebarMenu>
        <SidebarMenuItem>
          <Collapsible.Root open={isOpen} onOpenChange={setIsOpen}>
            <div {...ROW_OF_STOPS} className="group/section relative">
              {title({ isOpen, setIsOpen })}
              <Collapsible.Trigger
                aria-label={label}
                render={<SidebarMenuAction position="start" className="group/toggle hover:bg-transparent" />}
              >
                <Icon name={icon} className="group-hover/section:hidden" />
                <Icon
                  name="IconChevronBottom"
                  size={12}
                  className="hidden transition-transform group-hover/section:block group-not-data-panel-open/toggle:-rotate-90"
                />
              </Collapsible.Trigger>
              {action}
            </div>
            <Collapsible.Panel className="h-(--collapsible-panel-height) overflow-clip transition-[height] duration-160 ease-out data-ending-style:h-0 data-starting-style:h-0">
              <SidebarMenuSub className="pt-px">{children}</SidebarMenuSub>
            </Collapsible.Panel>
          </Collapsible.Root>
        </SidebarMenuItem>
      </SidebarMenu>
    </SidebarGroup>
  );
}
