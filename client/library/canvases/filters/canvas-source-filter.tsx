import { getSourceKindDisplay } from "@/client/connections/cards/source-kind-display";
import { Command, CommandGroup, CommandList } from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice } from "@/client/kit/filters/filter-popover";
import { selectionLabel } from "@/client/kit/filters/selections";
import { canvasListSearchValues } from "@/client/library/canvases/search/canvas-list-search-values";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { CanvasFilterPopover, type CanvasFilterProps, canvasFilterId } from "./canvas-filter";

const ID = canvasFilterId("source");

interface SourceOption {
  readonly id: string;
  readonly label: string;
  /** What canvases from there are marked with. */
  readonly origins: readonly [string, ...string[]];
}

const OPTIONS = sourceOptions();

/** Narrows the list to canvases that came from some outside places. */
export function CanvasSourceFilter(props: CanvasFilterProps) {
  const { search, changeSearch } = useCanvasListSearch();
  const { external_origin_type: chosen = [] } = search;
  const isChosen = ({ origins }: SourceOption) => origins.some((origin) => chosen.includes(origin));
  const choose = (origins: string[]) =>
    changeSearch({ external_origin_type: origins.length > 0 ? origins : undefined });
  const toggle = (option: SourceOption) => {
    const others = chosen.filter((origin) => !option.origins.includes(origin));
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
        <Command label="Sources">
          <CommandList>
            <CommandGroup>
              {OPTIONS.map((option) => (
                <FilterChoice
                  key={option.id}
                  value={option.id}
                  isSelected={isChosen(option)}
                  onToggle={() => toggle(option)}
                  analyticsId={`${ID}-${option.id}`}
                >
                  {getSourceKindDisplay(option.origins[0], { className: "size-4" }).icon}
                  {option.label}
                </FilterChoice>
              ))}
            </CommandGroup>
          </CommandList>
          {chosen.length > 0 && (
            <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => choose([])} />
          )}
        </Command>
      )}
    </CanvasFilterPopover>
  );
}

/** A place may mark its canvases in several ways: as an issue, or as a comment on one. */
function sourceOptions(): readonly SourceOption[] {
  const options = new Map<string, SourceOption>();
  for (const origin of canvasListSearchValues.external_origin_type) {
    const label = getSourceKindDisplay(origin).systemName;
    const id = label.toLowerCase().replace(/\s+/g, "-");
    const known = options.get(id);
    options.set(id, { id, label, origins: known ? [...known.origins, origin] : [origin] });
  }
  return [...options.values()];
}
