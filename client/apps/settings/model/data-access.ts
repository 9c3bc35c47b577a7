import type { AppDataAccess } from "@/api/types";

export interface DataAccessOption {
  readonly value: AppDataAccess;
  readonly label: string;
  readonly description: string;
  /** What the bar above the app says. */
  readonly summary: string;
}

const INHERITED: DataAccessOption = {
  value: "inherit",
  label: "Inherit from data store",
  description: "Only people with data store access see data",
  summary: "Inherits data store access",
};

/** What people who open an app may do with its data. */
export const dataAccessOptions: readonly DataAccessOption[] = [
  INHERITED,
  {
    value: "read",
    label: "Can view data",
    description: "Everyone who opens the app can read data",
    summary: "Everyone can view data",
  },
  {
    value: "read_write",
    label: "Can view and add data",
    description: "Everyone who opens the app can read data and add their own rows",
    summary: "Everyone can add data",
  },
];

/** What isn't known counts as the access that gives nobody more than they have. */
export function dataAccessOption(access: string | undefined): DataAccessOption {
  return dataAccessOptions.find(({ value }) => value === access) ?? INHERITED;
}
