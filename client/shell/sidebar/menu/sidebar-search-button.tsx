import { isMacPlatform } from "@/client/core/device/device";
import { useCommandDialog } from "@/client/core/ui/command-dialog";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Kbd } from "@/client/kit/keys/kbd";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { useSidebarHeaderToggle } from "@/client/shell/sidebar/state/use-sidebar-header-toggle";
import { SidebarHeaderToggle } from "./sidebar-header-toggle";
import { SidebarNewChatButton } from "./sidebar-new-chat-button";

interface SidebarSearchButtonProps {
  /** The sidebar is only peeked at and doesn't belong to the current page. */
  readonly peekOnly?: boolean;
}

/** The row that opens the command palette and starts chats. */
export function SidebarSearchButton({ peekOnly = false }: SidebarSearchButtonProps) {
  const { isMobile, setIsOpenOnMobile } = useSidebar();
  const { open } = useCommandDialog();
  const toggle = useSidebarHeaderToggle("home", { peekOnly });

  const search = () => {
    // The palette opens over the page, not over the sheet that covers it.
    if (isMobile) setIsOpenOnMobile(false);
    open();
  };

  return (
    <div
      className={cn("grid items-center gap-1", toggle ? "grid-cols-[1fr_30px_30px]" : "grid-cols-[1fr_30px]")}
    >
      <Button
        variant="ghost"
        size="sm"
        className="h-7.5 justify-start px-1.5 font-normal text-secondary-foreground"
        analyticsId="sidebar-search"
        analyticsCategory="sidebar"
        onClick={search}
      >
        <Icon name="IconMagnifyingGlass" className="text-icon-stroke" />
        Search
        <Kbd variant="subtle" aria-hidden className="ms-auto text-muted-foreground">
          {isMacPlatform() ? "⌘K" : "Ctrl+K"}
        </Kbd>
      </Button>
      <SidebarNewChatButton />
      {toggle && <SidebarHeaderToggle {...toggle} />}
    </div>
  );
}
