/*
 * Offers the categories of connectors in a searchable field. The parent owns the selection as ids,
 * and only the typed text is kept here; names are looked up for display.
 */
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { MultiSelect } from "@/client/kit/forms/multi-select";

/**
 * One shared array, so a missing selection has the same reference on each render.
 */
const NONE: readonly string[] = [];

interface ConnectorCategoriesSelectProps {
  /** Ids. */
  readonly categories: readonly string[] | undefined;
  readonly onCategoriesChange: (categories: string[] | undefined) => void;
  readonly placeholder?: string;
}

/** Narrows the list to some categories of connectors. */
export function ConnectorCategoriesSelect({
  categories = NONE,
  onCategoriesChange,
  placeholder = "Search categories...",
}: ConnectorCategoriesSelectProps) {
  const [searchText, setSearchText] = useState("");
  // Infinity keeps the cached list from going stale with time, so mounting again doesn't refetch
  // it.
  const { data = [], isPending } = useApiQuery("get", "/connections/categories", {}, { staleTime: Infinity });
  // The id stands in until the list has loaded, or if it lacks the category.
  const labelOf = (id: string) => data.find((category) => category.id === id)?.name ?? id;
  return (
    <div className="ml-auto min-w-48 max-w-full flex-1 sm:max-w-56">
      <MultiSelect
        singleLine
        size="sm"
        items={data.map(({ id, name }) => ({ value: id, label: name }))}
        selectedValues={categories.map((id) => ({ value: id, label: labelOf(id) }))}
        onSelectedValuesChange={(ids) => {
          // Repeated ids are dropped, and an empty choice becomes `undefined`, which means no
          // narrowing.
          const chosen = [...new Set(ids)];
          onCategoriesChange(chosen.length > 0 ? chosen : undefined);
        }}
        searchValue={searchText}
        onSearchValueChange={setSearchText}
        isLoading={isPending}
        emptyMessage="No categories found."
        placeholder={placeholder}
      />
    </div>
  );
}
