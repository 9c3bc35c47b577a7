/*
 * Shows the organization's users in a table with search, filters, sorting, endless scrolling and
 * bulk actions. Text, type and role are component state, while the sort is read from the page
 * address; `People` merges them into one query for the list. Role changes send one request per
 * user and then invalidate the user lists, so the table shows what the server holds. `PeoplePage`
 * wraps it all in a small router of its own, because `useSearch` needs one around it.
 */
import { keepPreviousData, useQueryClient } from "@tanstack/react-query";
import {
  createBrowserHistory,
  createRootRoute,
  createRoute,
  createRouter,
  RouterProvider,
  useSearch,
} from "@tanstack/react-router";
import { useRef, useState } from "react";
import type { OrganizationRole, User } from "@/api/types";
import { useApiInfiniteQuery, useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { userDisplayName } from "@/client/core/format/people";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { PeopleSearchStatus } from "@/client/kit/people/people-search-status";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCardForUser } from "@/client/kit/people/user-hover-card";
import type { BulkAction } from "@/client/kit/table/bulk-action-bar";
import { DataTable } from "@/client/kit/table/data-table";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import { readSortDirection } from "@/client/kit/table/sort-directions";
import { SortHeader } from "@/client/kit/table/sort-header";

const PAGE_SIZE = 50;
/**
 * The keys are the values the API uses, the labels are what people read. The role column, the
 * filter button and its menu all draw on this, so a new role needs its entry here.
 */
const ROLES = { admin: "Admin", member: "Member" } as const;
/**
 * The only sort keys accepted from the address. A `sortKey` in the columns below that is missing
 * here would change the address without changing the request.
 */
const SORT_KEYS = ["full_name", "title", "role"] as const;
/**
 * "all" exists only in the tabs; the query turns it into undefined, so it is never sent as a type.
 */
const TYPES = [
  { value: "all", label: "Everyone" },
  { value: "user", label: "People" },
  { value: "bot", label: "Bots" },
] as const;

/**
 * Defined once at module level, so the table gets the same column objects on every render. Column
 * ids and sort keys are separate names: the column "name" sorts by `full_name`. The e-mail column
 * has a plain text header, as `SORT_KEYS` has no key for it.
 */
const columns: DataTableColumn<User>[] = [
  {
    id: "name",
    size: 240,
    minSize: 140,
    enableHiding: false,
    header: () => <SortHeader sortKey="full_name" title="Name" analyticsPrefix="people" />,
    cell: ({ row }) => <Name user={row.original} />,
  },
  {
    id: "title",
    size: 180,
    minSize: 80,
    header: () => <SortHeader sortKey="title" title="Title" analyticsPrefix="people" />,
    cell: ({ row }) => <TruncatedText>{row.original.title}</TruncatedText>,
  },
  {
    id: "email_address",
    size: 260,
    minSize: 100,
    header: "E-mail",
    cell: ({ row }) => <TruncatedText>{row.original.email}</TruncatedText>,
  },
  {
    id: "role",
    size: 100,
    minSize: 72,
    header: () => <SortHeader sortKey="role" title="Role" analyticsPrefix="people" />,
    // A user without a role is listed as "Member".
    cell: ({ row }) => ROLES[row.original.role ?? "member"],
  },
];

/**
 * The avatar has an empty `alt` because the name stands right beside it and would otherwise be
 * read out twice. Its colour key is the id, which stays the same when somebody is renamed.
 */
function Name({ user }: { user: User }) {
  const name = userDisplayName(user);
  return (
    <UserHoverCardForUser user={user}>
      <span className="flex w-fit max-w-full items-center gap-2">
        <UserAvatar src={user.profile_picture_url} fullName={name} alt="" fallbackColorKey={user.id} />
        <span className="truncate">{name}</span>
      </span>
    </UserHoverCardForUser>
  );
}

function People() {
  const list = useRef<HTMLDivElement>(null);
  const [text, setText] = useState("");
  const [type, setType] = useState<(typeof TYPES)[number]["value"]>("all");
  const [role, setRole] = useState<OrganizationRole>();
  // `strict: false` reads the search parameters without naming a route. They come from the
  // address, where anybody can type anything, so they are typed as unknown and checked before use.
  const search: Record<string, unknown> = useSearch({ strict: false });

  // Undefined means "no filter" throughout. The text is trimmed before the delay, so " ana " asks
  // for "ana" and blanks alone ask for nothing. An unknown `sort_by` in the address finds no match
  // in `SORT_KEYS` and becomes undefined too.
  const query = {
    size: PAGE_SIZE,
    query: useDebouncedValue(text.trim()) || undefined,
    type: type === "all" ? undefined : type,
    role,
    sort_by: SORT_KEYS.find((key) => key === search.sort_by),
    sort_direction: readSortDirection(search.sort_direction),
  };
  // With `keepPreviousData` the old rows stay while a changed filter loads, instead of the table
  // going blank at each keystroke. Such kept rows also mean `isPending` is false, so the loading
  // state below belongs to the very first load.
  const people = useApiInfiniteQuery(
    "get",
    "/users",
    { params: { query } },
    { placeholderData: keepPreviousData },
  );
  const users = people.data?.pages.flatMap((page) => page.data) ?? [];

  // The div with the `list` ref is what scrolls, so the loader measures against it, and the 600px
  // margin asks for the next page before the end is in sight. The loader is mounted only once
  // there are rows. `useRoleActions` is a hook called inside the markup; that works because it
  // runs on every render and must not be moved behind a condition.
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 py-3">
        <Input
          type="search"
          size="sm"
          aria-label="Search people"
          placeholder="Search people"
          className="w-56"
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        <FilterTabs
          aria-label="Filter people"
          items={TYPES}
          value={type}
          onValueChange={setType}
          analyticsIdPrefix="people-type"
        />
        <RoleFilter role={role} onRoleChange={setRole} />
      </div>
      <div ref={list} className="-mx-8 h-[calc(100dvh-8.5rem)] overflow-y-auto px-8 max-sm:-mx-4 max-sm:px-4">
        <DataTable
          columns={columns}
          data={users}
          getRowId={(user) => user.id}
          enableColumnResizing
          bulkActions={[COPY_ADDRESSES]}
          secondaryBulkActions={useRoleActions()}
          buildContextMenuContent={(user) =>
            user.email && <ContextMenuItem onClick={() => copyAddresses([user])}>Copy e-mail</ContextMenuItem>
          }
          emptyState={
            people.error ? (
              <ErrorState error={people.error} onRetry={() => void people.refetch()} />
            ) : (
              <PeopleSearchStatus isLoading={people.isPending} isEmpty={!people.isPending} />
            )
          }
        />
        {users.length > 0 && <InfiniteListLoader {...people} scrollRootRef={list} rootMargin="600px 0px" />}
      </div>
    </>
  );
}

interface RoleFilterProps {
  readonly role: OrganizationRole | undefined;
  readonly onRoleChange: (role: OrganizationRole | undefined) => void;
}

/**
 * No role is undefined for the caller but null for the radio group, which keeps the group
 * controlled with nothing checked. `onClear` is passed only while a role is set, so there is no
 * clearing of an empty filter.
 */
function RoleFilter({ role, onRoleChange }: RoleFilterProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        render={
          <FilterTriggerButton
            label="Role"
            prefix="Role:"
            value={role && ROLES[role]}
            onClear={role && (() => onRoleChange(undefined))}
          />
        }
      />
      <DropdownMenuContent align="start">
        <DropdownMenuRadioGroup value={role ?? null} onValueChange={onRoleChange}>
          {Object.entries(ROLES).map(([value, label]) => (
            <DropdownMenuRadioItem key={value} value={value}>
              {label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

const COPY_ADDRESSES: BulkAction<User> = {
  label: "Copy e-mails",
  icon: "IconSquareBehindSquare2",
  tooltipLabel: "One address a line",
  onClick: copyAddresses,
};

/**
 * `flatMap` drops users without an address: of three people, one of them without e-mail, two lines
 * are copied and the toast says "2 e-mails copied". The context menu calls this with a single
 * user, which gives the singular text.
 */
function copyAddresses(users: readonly User[]): void {
  const addresses = users.flatMap(({ email }) => email ?? []);
  navigator.clipboard.writeText(addresses.join("\n")).then(
    () => showSuccessToast(addresses.length === 1 ? "E-mail copied" : `${addresses.length} e-mails copied`),
    (error) => showErrorToast(error, "Failed to copy"),
  );
}

function useRoleActions(): BulkAction<User>[] {
  const queryClient = useQueryClient();
  const update = useApiMutation("patch", "/users/{user_id}");
  const giveRole = async (users: readonly User[], role: OrganizationRole) => {
    try {
      // The requests run side by side. `Promise.all` rejects at the first failure but does not
      // cancel the rest, so some roles may have changed although the error toast appears.
      await Promise.all(
        users.map(({ id }) => update.mutateAsync({ params: { path: { user_id: id } }, body: { role } })),
      );
    } catch (error) {
      showErrorToast(error, "Failed to change roles");
    }
    // Stands after the `catch` so that it runs following a failure as well, when part of the
    // changes may have gone through. The key is built without any filters, and React Query matches
    // keys by their beginning.
    await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/users") });
  };
  return [
    { label: "Make admin", icon: "IconShield", onClick: (users) => void giveRole(users, "admin") },
    {
      label: "Make member",
      icon: "IconPeopleCircle",
      variant: "destructiveSubtle",
      onClick: (users) => void giveRole(users, "member"),
    },
  ];
}

/** Sorts stand in the page's own address here, which the gallery's other links leave alone. */
function PeoplePage() {
  // Built in the state initializer, thus once per mount. A new router on each render would mount
  // `People` afresh and lose the typed text and the filters.
  const [router] = useState(() => {
    const root = createRootRoute();
    // "$" matches any path, so `People` appears at whatever address the gallery itself uses.
    const page = createRoute({ getParentRoute: () => root, path: "$", component: People });
    return createRouter({ routeTree: root.addChildren([page]), history: createBrowserHistory() });
  });
  // `never` is assignable to every type, which lets the provider accept this locally built router
  // without a type check.
  return <RouterProvider router={router as never} />;
}

export default { title: "People", view: PeoplePage };
