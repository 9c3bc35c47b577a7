/*
 * Checks the pull request list's search against the values that the list itself declares.
 */
import { pullRequestListSearchValues } from "@/client/spaces/pull-requests/pull-request-search-values";
import {
  checked,
  knownValue,
  knownValues,
  momentText,
  type RawSearch,
  SORT_DIRECTIONS,
} from "./search-rules";

/**
 * A pr_state list with nothing known in it stays as [], which differs from no filter. A single
 * unknown text becomes undefined.
 */
export function validatePullRequestsSearch(search: RawSearch) {
  return checked({
    pr_state: knownValues(search.pr_state, pullRequestListSearchValues.pr_state),
    sort_by: knownValue(search.sort_by, pullRequestListSearchValues.sort_by),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
    created_at_from: momentText(search.created_at_from),
    created_at_to: momentText(search.created_at_to),
    view: knownValue(search.view, pullRequestListSearchValues.view),
  });
}
