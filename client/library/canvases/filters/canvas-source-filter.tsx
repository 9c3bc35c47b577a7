/*
 * Connects the source chip to the origin types in the address. One option, such as GitHub, may
 * stand for several origin types and several kinds of connection: the origins decide what is
 * written and what counts as chosen, the connections decide whether the option is offered.
 * Toggling an option adds or removes its origins as a group. The chip's label is built from all
 * options, so a source in the address is named even when it isn't connected.
 */
import type { Connection, OrgConnection } from "@/api/types";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandList,
  CommandLoading,
} from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice } from "@/client/kit/filters/filter-popover";
import { selectionLabel } from "@/client/kit/filters/selections";
import type { canvasListSearchValues } from "@/client/library/canvases/search/canvas-list-search-values";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { getSourceKindDisplay } from "@/client/things/connection/cards/source-kind-display";
import { useAllConnections } from "@/client/things/connection/use-connection-lists";
import { CanvasFilterPopover, type CanvasFilterProps, canvasFilterId } from "./canvas-filter";

const ID = canvasFilterId("source");

/**
 * Derived from the values that the search allows, so a misspelt origin in the options below is a
 * type error.
 */
type Origin = (typeof canvasListSearchValues.external_origin_type)[number];

interface SourceOption {
  /**
   * Made from the label; serves as the React key, the choice's value and the end of its analytics
   * id.
   */
  readonly id: string;
  readonly label: string;
  /** What canvases from there are marked with: as an issue, say, or as a comment on one. */
  readonly origins: readonly [Origin, ...Origin[]];
  /** The connections through which canvases come from there. */
  readonly systems: readonly string[];
}

/**
 * The order here is that of the choices and of the names on the chip. In each entry the first
 * origin matters most, because it supplies the label and the icon.
 */
const OPTIONS: readonly SourceOption[] = [
  sourceOption(["slack"], "slack_conversation"),
  sourceOption(["microsoft_teams"], "microsoft_teams_conversation"),
  sourceOption(["discord"], "discord_conversation"),
  sourceOption(["telegram"], "telegram_conversation"),
  sourceOption(["ingress_email"], "ingress_email_conversation"),
  sourceOption(["linear"], "linear_agent_session", "linear_issue_comment"),
  sourceOption(
    ["github", "github_installation"],
    "github_issue_or_pull_request",
    "github_pull_request",
    "github_repo_folder",
  ),
  sourceOption(["zoom"], "zoom_meeting", "zoom_chat_conversation"),
];

/**
 * A function declaration is hoisted, which is why the constant above can call it. The rest
 * parameter has the tuple type, so a call without an origin doesn't compile.
 */
function sourceOption(systems: readonly string[], ...origins: SourceOption["origins"]): SourceOption {
  const label = getSourceKindDisplay(origins[0]).systemName;
  // Lower case, with each run of spaces as one hyphen: "Two Words" would become "two-words".
  return { id: label.toLowerCase().replace(/\s+/g, "-"), label, origins, systems };
}

/** Narrows the list to canvases that came from some outside places. */
export function CanvasSourceFilter(props: CanvasFilterProps) {
  const { search, changeSearch } = useCanvasListSearch();
  const { external_origin_type: chosen = [] } = search;
  // One matching origin is enough. An address with just "github_pull_request" shows GitHub as
  // chosen.
  const isChosen = ({ origins }: SourceOption) => origins.some((origin) => chosen.includes(origin));
  // No origins left means no filter, so the field is dropped instead of kept as an empty list.
  const choose = (origins: string[]) =>
    changeSearch({ external_origin_type: origins.length > 0 ? origins : undefined });
  const toggle = (option: SourceOption) => {
    // Takes out all of the option's origins first. Adding them back below then can't make
    // duplicates, and other sources' origins stay as they were.
    const others = chosen.filter((origin) => !option.origins.some((own) => own === origin));
    // With "github_pull_request" and "zoom_meeting" chosen, toggling GitHub leaves "zoom_meeting";
    // toggling it again appends GitHub's three origins.
    choose(isChosen(option) ? others : [...others, ...option.origins]);
  };
  return (
    <CanvasFilterPopover
      {...props}
      kind="source"
      isActive={chosen.length > 0}
      value={selectionLabel(OPTIONS.filter(isChosen).map(({ label }) => label))}
      onClear={() => choose([])}
    >
      {() => (
        <>
          <SourceChoices isChosen={isChosen} onToggle={toggle} />
          {chosen.length > 0 && (
            <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => choose([])} />
          )}
        </>
      )}
    </CanvasFilterPopover>
  );
}

interface SourceChoicesProps {
  /**
   * Takes the whole option, since being chosen depends on its origins and not on its id.
   */
  readonly isChosen: (option: SourceOption) => boolean;
  readonly onToggle: (option: SourceOption) => void;
}

/** The places that canvases can come from: those that are connected. */
function SourceChoices({ isChosen, onToggle }: SourceChoicesProps) {
  // Loading affects just the text for an empty list; options appear as soon as a matching
  // connection is known.
  const { userConnections, orgConnections, isLoading } = useAllConnections();
  // An option is offered if any of its systems is in this set, so either of GitHub's two is
  // enough.
  const connected = connectedSystems(userConnections, orgConnections);
  return (
    <Command label="Sources">
      <CommandList>
        {isLoading ? (
          <CommandLoading>Loading...</CommandLoading>
        ) : (
          <CommandEmpty>No sources found</CommandEmpty>
        )}
        <CommandGroup>
          {OPTIONS.filter(({ systems }) => systems.some((system) => connected.has(system))).map((option) => (
            <FilterChoice
              key={option.id}
              value={option.id}
              isSelected={isChosen(option)}
              onToggle={() => onToggle(option)}
              analyticsId={`${ID}-${option.id}`}
            >
              {getSourceKindDisplay(option.origins[0], { className: "size-4" }).icon}
              {option.label}
            </FilterChoice>
          ))}
        </CommandGroup>
      </CommandList>
    </Command>
  );
}

/**
 * Merges both kinds of connection into one set of system names, each kind keeping the name in a
 * different field.
 */
function connectedSystems(
  userConnections: readonly Connection[],
  orgConnections: readonly OrgConnection[],
): ReadonlySet<string | null | undefined> {
  // A user's connection counts only if it is marked connected, while an organisation's counts by
  // being listed. A missing known_listing_id may land in the set, but it matches no option, as
  // their systems are all strings.
  return new Set([
    ...userConnections.filter(({ connected }) => connected).map(({ known_listing_id }) => known_listing_id),
    ...orgConnections.map(({ data }) => data.type),
  ]);
}
