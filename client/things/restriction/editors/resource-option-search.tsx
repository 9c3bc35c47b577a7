/*
 * Searches the resources of one type through the endpoint named in the schema and reports the one
 * picked. Each change of the search text goes into the query, and the previous results stay
 * visible until the new ones arrive. Resources that already have an override are removed from the
 * answer. Where the type permits it, the typed text itself can be taken as an id. Both ways end in
 * `onSelect` with a `PickedResource`, which has no type or access yet.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import type { ResourceOption, RestrictionResourceType } from "@/api/types";
import { getErrorMessage } from "@/client/core/api/api-error";
import { useApiQuery } from "@/client/core/api/queries";
import { isValidEmailAddress } from "@/client/core/format/words";
import { InputAutocomplete } from "@/client/kit/pickers/input-autocomplete";
import type { ResourceOverride } from "@/client/things/restriction/policy/restriction-policy";
import { listedResource, type PickedResource, typedResource } from "./picked-resource";
import { optionsToAutocompleteItems } from "./resource-options";
import { ResourceExternalLink, ResourceTypeIcon } from "./restriction-icons";

/**
 * Asked of the service before the filtering here. If it returns 20 and three of them already have
 * an override, 17 are shown.
 */
const OPTION_COUNT = 20;

interface ResourceOptionSearchProps {
  readonly resourceType: RestrictionResourceType;
  readonly existingOverrides: readonly ResourceOverride[];
  readonly onSelect: (picked: PickedResource) => void;
}

/** Searches the resources that the service lists of a type. */
export function ResourceOptionSearch({
  resourceType,
  existingOverrides,
  onSelect,
}: ResourceOptionSearchProps) {
  const [search, setSearch] = useState("");
  const { data, error, isFetching } = useResourceOptions(resourceType, search);
  const name = resourceType.label.toLowerCase();
  // An error for which no message is found doesn't replace the search field, so the user can go on
  // typing.
  const message = error && getErrorMessage(error, "");
  if (message) return <p className="text-secondary-foreground text-sm">{message}</p>;

  // Both type and id must match: the same id under another resource type is a different resource
  // and stays in the list.
  const isListed = ({ key }: ResourceOption) =>
    existingOverrides.some(
      ({ resource_type, resource_id }) => resource_type === resourceType.type && resource_id === key,
    );
  const options = (data?.data ?? []).filter((option) => !isListed(option));
  const text = search.trim();
  // Typed ids need the type's permission and some text other than spaces. For email types the text
  // must also be a valid address, so "ann" on its own can't be added.
  const canAddText =
    resourceType.allow_custom_resource_ids === true &&
    text !== "" &&
    (resourceType.input_type !== "email_address" || isValidEmailAddress(text));

  const pick = (value: string) => {
    // A listed option goes first, since it brings a label, icon and address. Typed text becomes a
    // resource with nothing but its id.
    const option = options.find(({ key }) => key === value);
    if (option) onSelect(listedResource(option, resourceType));
    else if (canAddText && value.trim()) onSelect(typedResource(value.trim()));
  };
  // The trailing link finds its address by position in `options`, so `optionsToAutocompleteItems`
  // has to keep the order and the number of the options.
  return (
    <>
      <h3 className="mb-2 font-medium text-sm">Search {name}</h3>
      <InputAutocomplete
        autoFocus
        clearOnSelect
        placeholder={`Search ${name}...`}
        selectedValue=""
        onSelectedValueChange={pick}
        searchValue={search}
        onSearchValueChange={setSearch}
        items={optionsToAutocompleteItems(options).map((item, index) => ({
          ...item,
          icon: item.icon ?? (
            <ResourceTypeIcon
              icon={resourceType.icon}
              iconUrl={resourceType.icon_url}
              label={resourceType.label}
            />
          ),
          trailing: (
            <ResourceExternalLink
              address={options[index]?.url}
              label={item.label}
              className="in-data-[selected=true]:visible invisible"
            />
          ),
        }))}
        isLoading={isFetching}
        emptyMessage={text ? "No results found" : "Type to search"}
        allowCreate={canAddText}
      />
    </>
  );
}

/** Every path that the schema names answers as this one does. */
const OPTIONS_PATH = "/restrictions/resources/{system}/{resource_type}";

function useResourceOptions(
  { options_endpoint, options_endpoint_params }: RestrictionResourceType,
  search: string,
) {
  // An empty search is sent as no query at all. The schema's own parameters are spread last and so
  // win over `query` and `first` if they use those names.
  const query = { query: search || undefined, first: OPTION_COUNT, ...options_endpoint_params };
  // Without an endpoint the query stays off, so the cast path isn't requested. The compiler
  // doesn't check the parameters because of `as never`: a wrong name would show only in the
  // answer.
  return useApiQuery(
    "get",
    // The path is complete: it takes no parameters of its own.
    options_endpoint as typeof OPTIONS_PATH,
    { params: { query } as never },
    { enabled: Boolean(options_endpoint), placeholderData: keepPreviousData },
  );
}
