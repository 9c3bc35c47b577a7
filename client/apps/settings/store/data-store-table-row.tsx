/*
 * Shows one table's three row rules, as controls for those who may manage the store and as plain
 * text for the others. Each control sends only the rule it changes through one shared `save`,
 * which turns success or failure into a boolean. Opening everybody's rows to all readers asks for
 * confirmation first. The values drawn come from the `table` prop, not from local state, so they
 * follow the cached table.
 */
import type { ReactNode } from "react";
import type { DataStoreReadScope, DataStoreTable, DataStoreTableUpdate } from "@/api/types";
import { ADMIN_BAR_CATEGORY } from "@/client/apps/settings/admin-bar-chip";
import { useSaveTableRules } from "@/client/apps/settings/settings-changes";
import { countOf } from "@/client/core/format/words";
import { Card } from "@/client/kit/basics/card";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { Switch } from "@/client/kit/forms/switch";
import { Icon } from "@/client/kit/icons/icon";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { RowsPerPersonField } from "./rows-per-person-field";

/**
 * Serves the select's options and the text shown to those who can't manage, so both use the same
 * words for a scope.
 */
const READ_SCOPES: readonly { readonly value: DataStoreReadScope; readonly label: string }[] = [
  { value: "own", label: "Their own rows" },
  { value: "all", label: "All rows" },
];

interface DataStoreTableRowProps {
  readonly table: DataStoreTable;
  /**
   * Chooses between control and text for all three rules at once.
   */
  readonly canManage: boolean;
}

/** A table and the rules for its rows: whose people see, how many they may add, and whether they may at all. */
export function DataStoreTableRow({ table, canManage }: DataStoreTableRowProps) {
  const { id, store_id, name, read_scope, max_rows_per_person: cap, closed_at } = table;
  const { showConfirmAlert } = useAlert();
  const saving = useSaveTableRules(store_id);
  // Never rejects: a failed save answers false, after the mutation's own error handler has shown a
  // toast. The field for rows per person relies on this answer to put the old limit back, and
  // callers that ignore it leave no unhandled rejection behind.
  const save = (body: DataStoreTableUpdate) =>
    saving.mutateAsync({ params: { path: { store_id, table_id: id } }, body }).then(
      () => true,
      // The user has been told.
      () => false,
    );
  // Takes null because the select may report an empty choice, which is dropped, as is choosing the
  // scope that is already set.
  const chooseScope = async (next: DataStoreReadScope | null) => {
    if (!next || next === read_scope) return;
    // Going from "all" to "own" only hides rows, so it is saved without a question. Going from
    // "own" to "all" also reveals rows added earlier, so it waits for the user's answer; if they
    // decline, nothing is sent and the select still shows "own", since its value is read_scope.
    const isConfirmed =
      next === "own" ||
      (await showConfirmAlert(`Show everyone's rows in ${name}?`, {
        description:
          "Everyone who can read this table will see rows added by other people, including rows added before this change.",
        confirmLabel: "Show all rows",
      }));
    if (isConfirmed) await save({ read_scope: next });
  };

  // The switch speaks of being open and the request of being closed, so the value is turned round
  // on the way: switching it off reports false and saves { closed: true }. A missing cap is passed
  // to the number field as null, which stands there for no limit.
  return (
    <Card>
      <h4 className="mb-1.5 flex min-w-0 items-center gap-2 font-medium">
        <Icon name="IconTable" className="shrink-0 text-icon-stroke" />
        <span className="truncate">{name}</span>
        {closed_at && <span className="shrink-0 font-normal text-secondary-foreground text-xs">Closed</span>}
      </h4>
      <TableRule label="Each person sees">
        {canManage ? (
          <Select items={READ_SCOPES} value={read_scope} onValueChange={(next) => void chooseScope(next)}>
            <SelectTrigger
              size="compact"
              className="font-normal"
              aria-label={`Rows each person sees in ${name}`}
              analyticsId="table-read-scope-select"
              analyticsCategory={ADMIN_BAR_CATEGORY}
            >
              <SelectValue />
            </SelectTrigger>
            <SelectContent align="end">
              {READ_SCOPES.map(({ value, label }) => (
                <SelectItem
                  key={value}
                  value={value}
                  analyticsId={`table-read-scope-${value}`}
                  analyticsCategory={ADMIN_BAR_CATEGORY}
                >
                  {label}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        ) : (
          READ_SCOPES.find(({ value }) => value === read_scope)?.label
        )}
      </TableRule>
      <TableRule label="Rows per person">
        {canManage ? (
          <RowsPerPersonField
            cap={cap ?? null}
            tableName={name}
            onCommit={(max_rows_per_person) => save({ max_rows_per_person })}
          />
        ) : (
          capText(cap)
        )}
      </TableRule>
      <TableRule label="Accepting new data">
        {canManage ? (
          <Switch
            checked={!closed_at}
            onCheckedChange={(isOpen) => void save({ closed: !isOpen })}
            aria-label={`${name} accepts new data`}
            analyticsId="table-closed-switch"
            analyticsCategory={ADMIN_BAR_CATEGORY}
          />
        ) : closed_at ? (
          "No"
        ) : (
          "Yes"
        )}
      </TableRule>
    </Card>
  );
}

/**
 * Keeps label and value on one line with a common height, so a row looks alike with a control or
 * with plain text in it.
 */
function TableRule({ label, children }: { readonly label: string; readonly children: ReactNode }) {
  return (
    <div className="flex min-h-9 items-center justify-between gap-3">
      <span className="text-secondary-foreground">{label}</span>
      {children}
    </div>
  );
}

/**
 * Tests for a number and not for truth, so null and undefined both mean no limit, while a cap of 0
 * would still be told as a count.
 */
function capText(cap: number | null | undefined): string {
  return typeof cap === "number" ? `${countOf(cap, "row")} per person` : "No row limit";
}
