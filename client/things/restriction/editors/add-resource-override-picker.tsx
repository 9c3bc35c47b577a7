/*
 * Adds an override for one resource of a system, in up to two steps inside a popover. First a
 * resource type is chosen, unless the system has just one, then `ResourcePicker` finds the
 * resource. `add` joins the two, gives the result a starting access and passes it to `onAdd`. The
 * chosen type is local state and is dropped whenever the popover opens or closes, so each use
 * starts from the first step.
 */
import { useState } from "react";
import type { RestrictionResourceType, RestrictionSystemSchema } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import type { ResourceOverride } from "@/client/things/restriction/policy/restriction-policy";
import type { LockProps } from "./access-level-select";
import { AddRestrictionPopover } from "./add-restriction-popover";
import type { PickedResource } from "./picked-resource";
import { ResourcePicker } from "./resource-picker";
import { ResourceTypeIcon } from "./restriction-icons";
import { resourceChoices } from "./row-levels";

interface AddResourceOverridePickerProps extends LockProps {
  readonly schema: RestrictionSystemSchema;
  readonly existingOverrides: readonly ResourceOverride[];
  readonly onAdd: (override: ResourceOverride) => void;
}

/** Gives a further resource of a system its own access. */
export function AddResourceOverridePicker({
  schema,
  existingOverrides,
  onAdd,
  ...lock
}: AddResourceOverridePickerProps) {
  const { resource_types: types } = schema;
  // With a single type the list of types is skipped, and its label names the button: "Channel"
  // gives "Add channel restriction". Otherwise the button says "resource".
  const onlyType = types.length === 1 ? types[0] : undefined;
  const [isOpen, setIsOpen] = useState(false);
  const [chosenType, setChosenType] = useState<RestrictionResourceType>();
  const type = onlyType ?? chosenType;

  const changeOpen = (open: boolean) => {
    setIsOpen(open);
    // Cleared on opening as well as on closing. Without this the popover would come back in the
    // middle of the last choice.
    setChosenType(undefined);
  };
  const add = (resourceType: RestrictionResourceType, picked: PickedResource) => {
    // `PickedResource` leaves out the type and the access, so the type is added here and the
    // access below.
    const resource = { resource_type: resourceType.type, ...picked };
    // The first level offered for this very resource is the starting access, so the order of
    // `resourceChoices` matters. If it offers no level, "full_access" is used.
    const [level] = resourceChoices(schema, resource, resourceType).levels;
    onAdd({ ...resource, access: level?.key ?? "full_access" });
    // Goes through `changeOpen` rather than `setIsOpen`, so that the chosen type is reset too.
    changeOpen(false);
  };

  return (
    <AddRestrictionPopover
      {...lock}
      label={`Add ${onlyType?.label.toLowerCase() ?? "resource"} restriction`}
      analyticsId="add-resource-override"
      open={isOpen}
      onOpenChange={changeOpen}
      className="p-3"
    >
      {type ? (
        <ResourcePicker
          resourceType={type}
          existingOverrides={existingOverrides}
          onSelect={(picked) => add(type, picked)}
        />
      ) : (
        <ResourceTypeList types={types} onSelect={setChosenType} />
      )}
    </AddRestrictionPopover>
  );
}

interface ResourceTypeListProps {
  readonly types: readonly RestrictionResourceType[];
  readonly onSelect: (type: RestrictionResourceType) => void;
}

/**
 * Each click reports the whole type, not its key, because the next step needs its label and search
 * settings as well.
 */
function ResourceTypeList({ types, onSelect }: ResourceTypeListProps) {
  return (
    <>
      <h3 className="mb-1 font-medium text-sm">Resource type</h3>
      {types.map((type) => (
        <Button
          key={type.type}
          variant="ghost"
          size="compact"
          analyticsId="select-resource-type"
          analyticsCategory="restrictions"
          className="-mx-2 flex w-[calc(100%+16px)] justify-start font-normal"
          onClick={() => onSelect(type)}
        >
          <ResourceTypeIcon icon={type.icon} iconUrl={type.icon_url} label={type.label} />
          {type.label}
        </Button>
      ))}
    </>
  );
}
