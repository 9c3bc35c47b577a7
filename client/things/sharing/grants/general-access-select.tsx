/*
 * Draws the row that tells who gets in without being named and, given onChange, lets that be
 * changed. The options are put together on each render from the props and the session, and the one
 * that matches value gives the row its icon and text and the menu its tick. Another choice goes
 * out through a callback. Nothing is stored here, so the row changes only when the caller passes a
 * new value.
 */
import type { ReactNode } from "react";
import { useSession } from "@/client/core/session/session";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuCheckboxItem } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** Who gets in without being named. Several objects whose organisation has different access are "mixed". */
export type GeneralAccess = "private" | "organization" | "mixed";

interface AccessOption {
  readonly value: GeneralAccess;
  readonly text: string;
  readonly icon: IconName;
}

interface GeneralAccessSelectProps {
  readonly value: GeneralAccess;
  /** Without it the choice is only read. */
  readonly onChange?: ((value: Exclude<GeneralAccess, "mixed">) => void) | undefined;
  readonly analyticsId: string;
  /**
   * Joined to the option's value by a hyphen: with "access" the options report "access-private"
   * and "access-organization".
   */
  readonly optionAnalyticsIdPrefix: string;
  readonly analyticsCategory: string;
  readonly privateLabel?: string | undefined;
  /** Stands at the organisation's option until that is chosen. */
  readonly organizationWarning?: string | undefined;
  /** Offers to leave different access as it is. */
  readonly onMixed?: (() => void) | undefined;
  /** At the row's end, as a level's menu is. */
  readonly children?: ReactNode;
}

/** Chooses between those who are invited and everybody in the organisation. */
export function GeneralAccessSelect({
  value,
  onChange,
  analyticsId,
  optionAnalyticsIdPrefix,
  analyticsCategory,
  privateLabel = "Only those invited",
  organizationWarning,
  onMixed,
  children,
}: GeneralAccessSelectProps) {
  const { user } = useSession();
  // Kept apart from the list so that it can end the chain of fallbacks below, which TypeScript
  // would otherwise take to be possibly undefined.
  const privateOption: AccessOption = { value: "private", text: privateLabel, icon: "IconLock" };
  // "Mixed" comes first and only with onMixed, so there are two or three options. An empty name of
  // the organisation counts like a missing one and gives "Organization".
  const options: AccessOption[] = [
    ...(onMixed ? [{ value: "mixed", text: "Mixed", icon: "IconPeopleGroup2" } as const] : []),
    privateOption,
    { value: "organization", text: user?.organization?.name || "Organization", icon: "IconBuilding" },
  ];
  // A value that no option has falls back to the first one. As the list is never empty, the last
  // fallback is there for the types alone.
  const selected = options.find((option) => option.value === value) ?? options[0] ?? privateOption;
  const choose = (next: GeneralAccess) => {
    // Picking the option that is already ticked calls nothing, which spares the caller a change
    // that changes nothing.
    if (next === selected.value) return;
    // Has a callback of its own because onChange can't take "mixed": it is no access that could be
    // given to an object, only the wish to leave each as it is.
    if (next === "mixed") onMixed?.();
    else onChange?.(next);
  };

  // Without onChange the text stands alone, with no menu. In the menu only the organisation's
  // option gets the warning as its tooltip, and once value is "organization" the tooltips are
  // disabled, since the warning is about a step already taken.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for the fields of a form.
    <div role="group" aria-label="General access" className="flex min-h-11 min-w-0 items-center gap-3">
      <IconTile icon={selected.icon} />
      <div className="flex min-w-0 flex-1">
        {onChange ? (
          <DropdownMenu>
            <DropdownMenuTrigger
              variant="ghost"
              size="compact"
              analyticsId={analyticsId}
              analyticsCategory={analyticsCategory}
              className="-ml-2 min-w-0 shrink gap-1"
            >
              <span className="truncate">{selected.text}</span>
              <Icon name="IconChevronDownSmall" size={12} className="shrink-0 text-icon-stroke" />
            </DropdownMenuTrigger>
            <DropdownMenuContent align="start">
              {options.map((option) => (
                <Tooltip
                  key={option.value}
                  content={option.value === "organization" && organizationWarning}
                  disabled={value === "organization"}
                  side="bottom"
                  align="start"
                  className="max-w-72 bg-warning-subtle text-warning-subtle-foreground"
                >
                  <DropdownMenuCheckboxItem
                    checked={option.value === selected.value}
                    analyticsId={`${optionAnalyticsIdPrefix}-${option.value}`}
                    analyticsCategory={analyticsCategory}
                    onClick={() => choose(option.value)}
                  >
                    <Icon name={option.icon} />
                    {option.text}
                  </DropdownMenuCheckboxItem>
                </Tooltip>
              ))}
            </DropdownMenuContent>
          </DropdownMenu>
        ) : (
          <span className="truncate font-medium text-sm">{selected.text}</span>
        )}
      </div>
      {children}
    </div>
  );
}
