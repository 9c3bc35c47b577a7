/*
 * Reads the user's pins, drops those that can't be shown, and lists the rest in a collapsible
 * section. One AnimatePresence surrounds the section and another its rows, so either can play its
 * exit before it leaves the page.
 */
import { useQuery } from "@tanstack/react-query";
import { AnimatePresence } from "motion/react";
import type { PinnedItem } from "@/api/types";
import { useFolding } from "@/client/kit/lists/use-folding";
import { SidebarMenuButton } from "@/client/kit/sidebar/sidebar-menu";
import { SidebarSection } from "@/client/kit/sidebar/sidebar-section";
import { pinnedItemsQueryOptions } from "@/client/library/pins/pinned-items";
import { PinnedItemEntry } from "./pinned-item-entry";

interface SidebarPinnedSectionProps {
  readonly appsEnabled: boolean;
}

/** What the user keeps at hand. Nothing while there is nothing. */
export function SidebarPinnedSection({ appsEnabled }: SidebarPinnedSectionProps) {
  // The recents section uses the same query options, so both read one cache entry.
  const { data } = useQuery(pinnedItemsQueryOptions);
  // Covers loading and a failed first request alike: neither shows anything here.
  if (!data) return null;
  // Filtered before counting: if the only pin is an app and apps are off, one pin leaves zero
  // items and no section.
  const items = data.data.filter(
    ({ item, item_type }) => item !== "inaccessible" && (appsEnabled || item_type !== "app"),
  );
  // The condition stands inside AnimatePresence, which has to stay mounted itself to animate a
  // child's exit.
  return (
    <AnimatePresence initial={false}>
      {items.length > 0 && <PinnedSection key="pinned" items={items} />}
    </AnimatePresence>
  );
}

function PinnedSection({ items }: { readonly items: readonly PinnedItem[] }) {
  // Called in a component of its own, so the hook lives inside the child that AnimatePresence
  // holds on to while it leaves.
  const section = useFolding<HTMLDivElement>();
  return (
    <div ref={section} className="shrink-0">
      <SidebarSection
        icon="IconPin"
        label="Pinned"
        storageKey="pinned-section-collapsed"
        title={({ isOpen, setIsOpen }) => (
          <SidebarMenuButton
            action="start"
            className="font-medium text-muted-foreground text-xs"
            closeMobileOnClick={false}
            aria-expanded={isOpen}
            onClick={() => setIsOpen(!isOpen)}
          >
            <span>Pinned</span>
          </SidebarMenuButton>
        )}
      >
        <AnimatePresence initial={false}>
          {items.map((pinnedItem) => (
            <PinnedItemEntry key={pinnedItem.id} pinnedItem={pinnedItem} />
          ))}
        </AnimatePresence>
      </SidebarSection>
    </div>
  );
}
