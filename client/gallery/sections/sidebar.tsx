/*
 * Puts the parts of the sidebar on show outside a real sidebar. A provider wraps both examples,
 * because the parts are built to sit inside one. The first example stacks rows in their different
 * states, down to the loading skeleton; the second is a section that folds, with a long title and
 * an error among its entries. Nothing here keeps state of its own: the section hands its open flag
 * to the title.
 */
import { Specimen } from "@/client/gallery/specimen";
import { Icon } from "@/client/kit/icons/icon";
import { SidebarMenuAction } from "@/client/kit/sidebar/sidebar-actions";
import { SidebarGroup, SidebarGroupLabel } from "@/client/kit/sidebar/sidebar-layout";
import {
  SidebarMenu,
  SidebarMenuButton,
  SidebarMenuItem,
  SidebarMenuSkeleton,
} from "@/client/kit/sidebar/sidebar-menu";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { SidebarSection } from "@/client/kit/sidebar/sidebar-section";
import { SidebarSectionError } from "@/client/kit/sidebar/sidebar-section-error";
import { SidebarMenuSubButton, SidebarMenuSubItem } from "@/client/kit/sidebar/sidebar-sub-menu";

/**
 * The section's title is a function that receives the open flag and its setter, so the button in
 * it can toggle the section by passing the opposite value. The storage key belongs to this example
 * alone; sharing it with another section would tie their folded states together. Retry does
 * nothing, and the link is a mere fragment, so a click stays on the page.
 */
function SidebarParts() {
  return (
    <SidebarProvider className="flex-col">
      <Specimen title="Rows" className="w-64 rounded-lg bg-sidebar">
        <SidebarGroup>
          <SidebarGroupLabel>Group</SidebarGroupLabel>
          <SidebarMenu>
            <Row label="At rest" />
            <Row label="Where the user is" isActive />
            <Row label="Disabled" disabled />
            <SidebarMenuItem>
              <SidebarMenuButton>
                <Icon name="IconFolder2" />
                <span>With an action on hover</span>
              </SidebarMenuButton>
              <SidebarMenuAction showOnHover aria-label="Add">
                <Icon name="IconPlusSmall" />
              </SidebarMenuAction>
            </SidebarMenuItem>
            <SidebarMenuSkeleton showIcon />
          </SidebarMenu>
        </SidebarGroup>
      </Specimen>
      <Specimen title="A section that stays as it was left" className="w-64 rounded-lg bg-sidebar">
        <SidebarSection
          icon="IconPin"
          label="Section"
          storageKey="gallery-section-collapsed"
          title={({ isOpen, setIsOpen }) => (
            <SidebarMenuButton action="start" onClick={() => setIsOpen(!isOpen)}>
              <span>Section</span>
            </SidebarMenuButton>
          )}
        >
          <SidebarMenuSubItem>
            <SidebarMenuSubButton href="#sidebar">
              <Icon name="IconNotepad" />
              <span>A long title that doesn't fit into the row</span>
            </SidebarMenuSubButton>
          </SidebarMenuSubItem>
          <SidebarMenuSubItem>
            <SidebarSectionError message="Couldn't load the rest" retryLabel="Try again" onRetry={() => {}} />
          </SidebarMenuSubItem>
        </SidebarSection>
      </Specimen>
    </SidebarProvider>
  );
}

interface RowProps {
  readonly label: string;
  readonly isActive?: boolean;
  readonly disabled?: boolean;
}

/**
 * Both flags default to false, which makes a row with just a label the one at rest. The active
 * flag goes to the button and also fills the icon, so the two can't disagree.
 */
function Row({ label, isActive = false, disabled = false }: RowProps) {
  return (
    <SidebarMenuItem>
      <SidebarMenuButton isActive={isActive} disabled={disabled}>
        <Icon name="IconHomeOpen" filled={isActive} />
        <span>{label}</span>
      </SidebarMenuButton>
    </SidebarMenuItem>
  );
}

export default { title: "Sidebar", view: SidebarParts };
