/*
 * Connects the creator chip to the address: the creator's id comes from the search hook, the name
 * from a user lookup, and a pick is written back as creator_id. It holds no state of its own, and
 * clearing from the chip or from within the choices takes the same path.
 */
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { ClearSelections } from "@/client/kit/filters/filter-popover";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { PeopleChoices } from "@/client/things/person/people-choices";
import { CanvasFilterPopover, type CanvasFilterProps, canvasFilterId } from "./canvas-filter";

const ID = canvasFilterId("creator");
/** Bots make canvases, too. */
const WITH_BOTS = { type: null };

/** Narrows the list to what one person created. */
export function CanvasCreatorFilter(props: CanvasFilterProps) {
  const { creatorId, changeSearch } = useCanvasListSearch();
  // Hooks can't be called conditionally, so without a creator the lookup gets an empty list.
  const { usersById } = useUsersByIds(creatorId ? [creatorId] : []);
  // Stays without a user until the lookup has one for this id; the chip then says "Selected user"
  // and is still active.
  const creator = creatorId && usersById.get(creatorId);
  // The view is set along with the person, so that creator_id and not an older "created" view says
  // whose canvases are listed.
  const choose = (id: string | undefined) => changeSearch({ view: "all", creator_id: id });
  return (
    <CanvasFilterPopover
      {...props}
      kind="creator"
      isActive={creatorId !== undefined}
      value={creatorId && ((creator && userDisplayName(creator)) || "Selected user")}
      onClear={() => choose(undefined)}
    >
      {(close) => (
        <PeopleChoices
          kind="one"
          selected={creatorId ? [creatorId] : []}
          onToggle={(id) => {
            choose(id);
            close();
          }}
          userFilters={WITH_BOTS}
          analyticsId={`${ID}-user`}
        >
          {creatorId && (
            <ClearSelections analyticsId={`${ID}-clear`} onClear={() => choose(undefined)}>
              Clear selection
            </ClearSelections>
          )}
        </PeopleChoices>
      )}
    </CanvasFilterPopover>
  );
}
