/*
 * Shows the members with a search field and two filters, loading more pages as needed. Text, role
 * and status are state of this component and go into the query, so changing one asks the service
 * anew. The toolbar stays put through all of it, while drawMembers chooses what stands below: an
 * error, a spinner, an empty state or the table.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { MemberRoleFilter } from "../filters/member-role-filter";
import { DEFAULT_MEMBER_STATUS, MemberStatusFilter } from "../filters/member-status-filter";
import type { MemberRole } from "../member-roles";
import { MembersTable } from "./members-table";

const PAGE_SIZE = 50;

/** The people of the organisation. */
export function MembersList() {
  const [text, setText] = useState("");
  // Undefined stands for any role and leaves the parameter out.
  const [role, setRole] = useState<MemberRole>();
  const [status, setStatus] = useState(DEFAULT_MEMBER_STATUS);
  // An empty text becomes undefined, so no empty search is sent. The former rows stay on screen
  // while a changed query loads, and the search field shows that as loading.
  const list = useApiInfiniteQuery(
    "get",
    "/users",
    { params: { query: { type: "user", status, role, query: text || undefined, size: PAGE_SIZE } } },
    { placeholderData: keepPreviousData },
  );

  return (
    <>
      <ListToolbar className="px-4">
        <ListSearchInput
          placeholder="Search members..."
          initialValue={text}
          onSearch={(next) => setText(next.trim())}
          isLoading={list.isPlaceholderData}
          analyticsId="search-members"
          analyticsCategory="org-members"
        />
        <MemberRoleFilter selectedRole={role} onSelectedRoleChange={setRole} />
        <MemberStatusFilter selectedStatus={status} onSelectedStatusChange={setStatus} />
      </ListToolbar>
      {drawMembers()}
    </>
  );

  function drawMembers() {
    // Takes the place of the list only if there is nothing to show: when a later page fails, the
    // rows loaded before it remain.
    if (!list.data && list.error) {
      return (
        <ErrorState
          title="Failed to load members"
          error={list.error}
          onRetry={() => void list.refetch()}
          isRetrying={list.isFetching}
          analyticsCategory="org-members"
        />
      );
    }
    // The spinner begins to fade in after 300 ms, so a quick answer doesn't make it flash.
    if (!list.data) {
      return (
        <div className="flex h-60 items-center justify-center transition-opacity delay-300 starting:opacity-0">
          <Spinner size="md" />
        </div>
      );
    }
    const members = list.data.pages.flatMap(({ data }) => data);
    if (members.length === 0) {
      return (
        <EmptyState
          icon="IconPeopleGroup2"
          title="No members found"
          description="Try a different search or filter"
        />
      );
    }
    return (
      <>
        <MembersTable members={members} />
        <InfiniteListLoader {...list} />
      </>
    );
  }
}
