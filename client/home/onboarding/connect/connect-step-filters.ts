/** What the step lists, in the order of its buttons. */
export const connectStepFilters = [
  { value: "recommended", label: "Recommended" },
  { value: "channels", label: "Channels", isForAdmins: true },
  { value: "connectors", label: "Connectors" },
] as const;

export type ConnectStepFilter = (typeof connectStepFilters)[number]["value"];

/** What is looked for among the connectors. */
export interface ConnectStepSearch {
  readonly text: string;
  readonly filter: ConnectStepFilter;
  /** Ids. They count among all connectors only. */
  readonly categories: readonly string[];
}

/** Words are looked for among all connectors. */
export function isRecommendedView({ text, filter }: ConnectStepSearch): boolean {
  return filter === "recommended" && text === "";
}

/** The question for the connectors that the step shows. */
export function connectorsQuery(search: ConnectStepSearch) {
  const { text, filter, categories } = search;
  return {
    query: text || undefined,
    recommended: isRecommendedView(search) || undefined,
    categories: filter === "connectors" && categories.length > 0 ? [...categories] : undefined,
  };
}
