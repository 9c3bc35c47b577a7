/*
 * Lists the skills found on the machine with checkboxes, a search box and a "Select all" row. The
 * selection and the progress of each import live in the parent's state; only the search text is
 * kept here. Ticking a box builds a complete new set of ids and passes it up, and the rows change
 * when the parent hands the new state back. Rows and the "Select all" box are locked while an
 * import runs.
 */
import { useId, useState } from "react";
import { formatBytes } from "@/client/core/format/format-bytes";
import { countOf } from "@/client/core/format/words";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import type { LocalSkillCandidate } from "@/shared/bridge/payloads/skills";
import {
  importStatus,
  type LocalSkillImport,
  type LocalSkillImportStatus,
  selectableSkills,
  selectedSkills,
} from "./local-skill-import";

interface LocalSkillCandidateListProps {
  readonly state: LocalSkillImport;
  /**
   * Receives the whole selection that is to hold from now on, not just the ids that changed.
   */
  readonly onSelect: (ids: ReadonlySet<string>) => void;
  readonly isImporting: boolean;
}

/** The skills that were found, to choose from. */
export function LocalSkillCandidateList({ state, onSelect, isImporting }: LocalSkillCandidateListProps) {
  const selectAllId = useId();
  const [search, setSearch] = useState("");
  const { candidates, selectedIds } = state;
  // Only the folder name is searched, ignoring case: "PDF" finds "pdf-tools". An empty search
  // matches every name.
  const shown = candidates.filter(({ folderName }) =>
    folderName.toLowerCase().includes(search.toLowerCase()),
  );
  // Taken from the full state and not from the rows shown, so "Select all" also covers skills that
  // the search hides at the moment.
  const selectable = selectableSkills(state);
  const toggle = (id: string) => {
    // The set in the state is read-only and belongs to the parent, so a copy is changed.
    const ids = new Set(selectedIds);
    // Deleting returns false when the id was not there, which makes it the test as well. With a
    // and b selected, toggling b leaves a, while toggling c gives a, b and c.
    if (!ids.delete(id)) ids.add(id);
    onSelect(ids);
  };
  // "Select all" is checked when as many skills are selected as can be. The test for more than
  // zero matters when none can be selected, as 0 of 0 would otherwise show a tick. Unticking it
  // passes an empty set, which also clears selections hidden by the search.
  return (
    <div className="flex min-h-0 flex-col gap-2">
      <ListSearchInput
        placeholder="Search skills…"
        onSearch={setSearch}
        debounceTime={0}
        focusOnCmdF={false}
        analyticsId="search-local-skills"
        analyticsCategory="skills"
        className="w-full"
      />
      <div className="max-h-80 overflow-y-auto rounded-lg border border-border">
        <label
          htmlFor={selectAllId}
          className="sticky top-0 z-1 flex items-center gap-3 border-border border-b bg-popover px-3 py-2 font-medium text-sm"
        >
          <Checkbox
            id={selectAllId}
            checked={selectable.length > 0 && selectedSkills(state).length === selectable.length}
            disabled={isImporting || selectable.length === 0}
            onCheckedChange={(isChecked) =>
              onSelect(new Set(isChecked ? selectable.map(({ id }) => id) : []))
            }
            analyticsId="select-all-local-skills"
            analyticsCategory="skills"
          />
          Select all
        </label>
        {shown.map((candidate) => (
          <LocalSkillCandidateRow
            key={candidate.id}
            candidate={candidate}
            status={importStatus(state, candidate)}
            isSelected={selectedIds.has(candidate.id)}
            isImporting={isImporting}
            onToggle={() => toggle(candidate.id)}
          />
        ))}
        {shown.length === 0 && (
          <p className="px-3 py-6 text-center text-secondary-foreground text-sm">
            No skills match your search
          </p>
        )}
      </div>
    </div>
  );
}

interface LocalSkillCandidateRowProps {
  readonly candidate: LocalSkillCandidate;
  readonly status: LocalSkillImportStatus;
  readonly isSelected: boolean;
  readonly isImporting: boolean;
  readonly onToggle: () => void;
}

/**
 * A row can't be changed while its skill is being imported or once it is installed. A failed one
 * stays open to ticking when no import is running, so it can be chosen for another attempt.
 */
function LocalSkillCandidateRow({
  candidate: { folderName, displayPaths, fileCount, totalBytes },
  status,
  isSelected,
  isImporting,
  onToggle,
}: LocalSkillCandidateRowProps) {
  const id = useId();
  // The label spans the whole row, so a click anywhere on it toggles the box. The checkbox has its
  // own aria-label, since its name would otherwise include the paths, file count and size. From
  // the second path on, each line starts with an arrow, so two paths read as "first" and then "->
  // second". The "0 B" stands in when formatBytes returns nothing to show.
  return (
    <label htmlFor={id} className="flex items-start gap-3 px-3 py-2 text-sm hover:bg-accent">
      <Checkbox
        id={id}
        aria-label={folderName}
        checked={isSelected}
        disabled={isImporting || status.kind === "importing" || status.kind === "imported"}
        onCheckedChange={onToggle}
        analyticsId="select-local-skill"
        analyticsCategory="skills"
        className="mt-1"
      />
      <span className="flex min-w-0 flex-1 flex-col gap-0.5 text-secondary-foreground text-xs">
        <span className="flex min-w-0 items-center gap-2 text-sm">
          <span className="truncate font-medium text-foreground">{folderName}</span>
          <StatusMark status={status} />
        </span>
        {displayPaths.map((path, index) => (
          <span key={path} className="wrap-anywhere">
            {index > 0 && "-> "}
            {path}
          </span>
        ))}
        <span>
          {countOf(fileCount, "file")} · {formatBytes(totalBytes) || "0 B"}
        </span>
        {status.kind === "failed" && <span className="text-destructive">{status.error}</span>}
      </span>
    </label>
  );
}

/**
 * Gives the short mark beside the name; the error text of a failed import is printed by the row
 * itself. Other kinds get no mark.
 */
function StatusMark({ status: { kind } }: Pick<LocalSkillCandidateRowProps, "status">) {
  if (kind === "importing") return <Spinner size="xs" aria-label="Importing" />;
  if (kind === "imported") return <span className="shrink-0 text-success text-xs">Installed</span>;
  if (kind === "failed") return <span className="shrink-0 text-destructive text-xs">Failed</span>;
  return null;
}
