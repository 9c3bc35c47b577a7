/** The address of the page: what narrows its lists, and which event's settings are open. */
export interface MeetingsSearch {
  readonly query?: string | undefined;
  readonly view?: MeetingsOwner | undefined;
  /** Any moment of the day that is asked for. */
  readonly created_at?: string | undefined;
  readonly configureEventId?: string | undefined;
}

export type MeetingsOwner = (typeof meetingsOwnerOptions)[number]["value"];

/** The first one applies unless the address names another. */
export const meetingsOwnerOptions = [
  { id: "mine", label: "My meetings", value: "involved" },
  { id: "all", label: "All meetings", value: "all" },
] as const;
