import { type ReactNode, useId } from "react";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenuGroup } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuGroup } from "@/client/kit/menus/dropdown-menu-items";
import { MENU_LABEL_CLASSES } from "@/client/kit/menus/menu-styles";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** What holds the entries: a menu of one of the two kinds, or the popover of a bar. */
export type ShareMenuType = "dropdown" | "contextMenu" | "popover";

const SECTIONS = {
  sharing: { label: "Sharing", about: "Choose who in your organization can open this automation." },
  marketplace: {
    label: "Marketplace",
    about: "Offer this automation as a template. People get a copy of their own.",
  },
} as const;

export type ShareMenuSectionName = keyof typeof SECTIONS;

interface ShareMenuSectionProps {
  readonly type: ShareMenuType;
  readonly section: ShareMenuSectionName;
  readonly children: ReactNode;
}

/** Entries that belong together, under their heading. */
export function ShareMenuSection({ type, section, children }: ShareMenuSectionProps) {
  const labelId = useId();
  const content = (
    <>
      <div id={labelId} className={MENU_LABEL_CLASSES}>
        <ShareMenuSectionLabel section={section} />
      </div>
      {children}
    </>
  );
  if (type === "dropdown") return <DropdownMenuGroup aria-labelledby={labelId}>{content}</DropdownMenuGroup>;
  if (type === "contextMenu") return <ContextMenuGroup aria-labelledby={labelId}>{content}</ContextMenuGroup>;
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for the fields of a form.
    <div role="group" aria-labelledby={labelId}>
      {content}
    </div>
  );
}

/** The heading, with an explanation for those who wonder. */
export function ShareMenuSectionLabel({ section }: { readonly section: ShareMenuSectionName }) {
  const { label, about } = SECTIONS[section];
  return (
    <span className="flex items-center gap-1">
      {label}
      <Tooltip content={about} side="right" className="max-w-60">
        <Icon name="IconCircleInfo" size={12} aria-label={`About ${label}`} />
      </Tooltip>
    </span>
  );
}
