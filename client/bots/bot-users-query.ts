import { apiQueryOptions } from "@/client/core/api/queries";

const LIST_SIZE = 50;

/** The organisation's bots, disabled ones included. */
export function botUsersQuery() {
  return apiQueryOptions("get", "/users", { params: { query: { size: LIST_SIZE, type: "bot" } } });
}
