/*
 * Shows the current wiki's name as a button and opens a menu of all the wikis, each of which leads
 * to its own address. Both come from useWikiInstallation, and a choice is only a navigation:
 * nothing is stored here.
 */
import { useNavigate } from "@tanstack/react-router";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { useWikiInstallation } from "./use-wiki-installation";

/** Leads from one wiki of the organization to another, where there are several. */
export function WikiSwitcher() {
  const navigate = useNavigate();
  const { wikis, wiki } = useWikiInstallation();
  // With a single wiki there is nowhere to go, and without a current one the button has no name to
  // show. This return has to stay below the hooks, which must run on each render.
  if (wikis.length < 2 || !wiki) return null;
  // The radio group marks the current wiki by id, while the address takes its key. The default
  // wiki goes without a key, so it leads to plain /wiki.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId="wiki-switcher-trigger"
        analyticsCategory="wiki"
        render={
          <Button
            variant="ghost"
            size="compact"
            aria-label={`Wiki: ${wiki.name}`}
            analyticsId="wiki-switcher-button"
            analyticsCategory="wiki"
            className="min-w-0 shrink gap-1 font-normal text-secondary-foreground"
          />
        }
      >
        <span className="truncate">{wiki.name}</span>
        <Icon name="IconChevronDownSmall" size={12} className="shrink-0 text-icon-stroke" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start" className="min-w-40">
        <DropdownMenuRadioGroup value={wiki.id}>
          {wikis.map(({ id, name, key, is_default }) => (
            <DropdownMenuRadioItem
              key={id}
              value={id}
              onSelect={() =>
                void navigate({
                  to: "/wiki/{-$wikiKey}",
                  params: { wikiKey: is_default ? undefined : key },
                })
              }
            >
              {name}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
