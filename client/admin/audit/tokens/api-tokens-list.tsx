/*
 * Lists the organisation's API tokens and lets one be picked for revoking. The list comes from a
 * single query, with a spinner, an error or nothing at all in its place when there are no rows to
 * show. A row's menu doesn't revoke anything: it stores the token in state, and the one dialog
 * below the table takes over from there.
 */
import { DateTime } from "luxon";
import { useState } from "react";
import type { ApiToken } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { RevokeApiTokenDialog } from "./revoke-api-token-dialog";

/** The organisation's tokens, of which only the ends are known. Draws nothing while there are none. */
export function ApiTokensList() {
  const tokens = useApiQuery("get", "/api_tokens");
  // The token that the dialog is about, not one that has been revoked already. Undefined means
  // that no token is picked, and closing the dialog sets it back to that.
  const [revoked, setRevoked] = useState<ApiToken>();
  const uses24HourClock = useUses24HourClock();
  // A time may be missing, as the last use of a token can be, and then a dash is shown. Parsing is
  // skipped for it.
  const timeLabel = (time: string | null | undefined) =>
    time ? formatDateTimeLabel(DateTime.fromISO(time), uses24HourClock) : "—";

  if (tokens.isLoading) {
    return (
      <div className="flex h-24 items-center justify-center transition-opacity delay-300 starting:opacity-0">
        <Spinner size="md" />
      </div>
    );
  }
  // Tests for data rather than for an error. If a later refetch fails while an earlier answer is
  // still held, the table stays instead of giving way to the error.
  if (!tokens.data) {
    return (
      <ErrorState
        title="Failed to load API tokens"
        error={tokens.error}
        onRetry={() => void tokens.refetch()}
        isRetrying={tokens.isFetching}
        analyticsCategory="audit-log"
      />
    );
  }
  // The outer data is the query's result, the inner one the list in the response. Returning here
  // also removes the dialog, so it goes with the table once the last token has left the list.
  if (tokens.data.data.length === 0) return null;
  // The token column joins the known beginning and end with three stars, whatever the real length:
  // a prefix "ab" and an end "wxyz" read "ab***wxyz". The dialog stands outside the rows, so all
  // of them share it.
  return (
    <>
      <Table className="min-w-140 table-fixed">
        <TableHeader className="static bg-transparent">
          <TableRow className="hover:bg-transparent">
            <TableHead className="pl-4">Name</TableHead>
            <TableHead className="w-36">Token</TableHead>
            <TableHead className="w-36">Created</TableHead>
            <TableHead className="w-36">Last used</TableHead>
            <TableHead className="w-12">
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {tokens.data.data.map((token) => (
            <TableRow key={token.id}>
              <TableCell className="h-11 truncate py-0 pl-4 font-medium">{token.name}</TableCell>
              <TableCell className="truncate py-0 font-mono text-xs">
                {`${token.token_prefix}***${token.token_last4}`}
              </TableCell>
              <TableCell className="truncate py-0 tabular-nums">{timeLabel(token.created_at)}</TableCell>
              <TableCell className="truncate py-0 tabular-nums">{timeLabel(token.last_used_at)}</TableCell>
              <TableCell className="py-0 pr-4">
                <TokenMenu name={token.name} onRevoke={() => setRevoked(token)} />
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
      <RevokeApiTokenDialog token={revoked} onClose={() => setRevoked(undefined)} />
    </>
  );
}

/**
 * Gets a name and a callback rather than the token, so it can't act on the token itself. The name
 * goes into the accessible label, because the icon looks the same in every row.
 */
function TokenMenu({ name, onRevoke }: { readonly name: string; readonly onRevoke: () => void }) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        variant="ghost"
        size="iconXs"
        aria-label={`Actions for ${name}`}
        analyticsId="audit-token-actions"
        analyticsCategory="audit-log"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem
          variant="danger"
          onSelect={onRevoke}
          analyticsId="audit-token-revoke"
          analyticsCategory="audit-log"
        >
          Revoke...
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
