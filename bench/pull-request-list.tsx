/*
 * Mounts the list of pull requests with its columns, for a bench to refresh.
 */
import { PULL_REQUEST_COLUMNS } from "@/client/spaces/pull-requests/pull-request-columns";
import { PullRequestsList } from "@/client/spaces/pull-requests/pull-requests-list";
import { mountList } from "./mount-list";

mountList(PULL_REQUEST_COLUMNS, () => <PullRequestsList />);
