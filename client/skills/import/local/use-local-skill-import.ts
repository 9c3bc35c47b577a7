/*
 * Scans for local skills once on mount and keeps candidates, selection and statuses in one state
 * object. importSelected runs the selected skills side by side: each is packaged by the host,
 * uploaded and then sent for import, and its status moves from importing to imported or failed.
 * Afterwards the selection is narrowed to what can still be imported, the skill lists are
 * refreshed and a toast tells the result.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { GENERIC_ERROR_MESSAGE, getErrorMessage } from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { refreshSkillLists } from "@/client/things/skill/refresh-skill-lists";
import { uploadSkillPackage } from "@/client/things/skill/skill-package";
import { sendSkillImport } from "@/client/things/skill/use-skill-import";
import type { LocalSkillCandidate } from "@/shared/bridge/payloads/skills";
import {
  describeFailures,
  type LocalSkillImport,
  type LocalSkillImportStatus,
  selectedSkills,
} from "./local-skill-import";

const NOTHING: LocalSkillImport = { candidates: [], selectedIds: new Set(), statuses: new Map() };

/** Looks for skills on this computer and imports those that the user selects. */
export function useLocalSkillImport() {
  const queryClient = useQueryClient();
  const [isScanning, setIsScanning] = useState(true);
  const [state, setState] = useState(NOTHING);

  useEffect(() => {
    // Turned off on unmount, so that a late scan neither sets state nor shows an error for a
    // dialog that is gone.
    let isCurrent = true;
    const showFound = (candidates: readonly LocalSkillCandidate[]) => {
      if (!isCurrent) return;
      // Everything found starts out selected.
      setState({ ...NOTHING, candidates, selectedIds: new Set(candidates.map(({ id }) => id)) });
      setIsScanning(false);
    };
    appBridge.invoke("scan-local-skills").then(
      (answer) => showFound(answer?.candidates ?? []),
      (error) => {
        if (isCurrent) showErrorToast(error);
        // A failed scan ends like an empty one; without this call the spinner would stay.
        showFound([]);
      },
    );
    return () => {
      isCurrent = false;
    };
  }, []);

  // Several imports report at once, so each update builds on the current state and not on the
  // rendered one, which would lose the others' statuses. The Map is copied to leave the earlier
  // state as it was.
  const setStatus = (id: string, status: LocalSkillImportStatus) =>
    setState((current) => ({ ...current, statuses: new Map(current.statuses).set(id, status) }));

  /** Answers whether it worked. */
  const importOne = async ({ id }: LocalSkillCandidate): Promise<boolean> => {
    setStatus(id, { kind: "importing" });
    const status = await importLocalSkill(id);
    setStatus(id, status);
    return status.kind === "imported";
  };

  return {
    isScanning,
    state,
    select: (ids: ReadonlySet<string>) => setState((current) => ({ ...current, selectedIds: ids })),
    /** Answers whether all went well. The failed ones stay selected, to try again. */
    async importSelected(): Promise<boolean> {
      // importLocalSkill turns errors into a status, so one failing skill doesn't cut the wait for
      // the others short.
      const results = await Promise.all(selectedSkills(state).map(importOne));
      // Works on the current state, since `state` here still dates from before the run. If a and b
      // were selected and only a was imported, b remains.
      setState((current) => ({
        ...current,
        selectedIds: new Set(selectedSkills(current).map(({ id }) => id)),
      }));
      const imported = results.filter(Boolean).length;
      const failed = results.length - imported;
      // Awaited before the answer, so the dialog closes after the refresh.
      if (imported > 0) await refreshSkillLists(queryClient);
      if (failed > 0) showErrorToast(describeFailures(imported, failed));
      else toastSuccess(imported === 1 ? "1 skill imported" : `${imported} skills imported`);
      return failed === 0;
    },
  };
}

/** Answers what became of it. */
async function importLocalSkill(candidateId: string): Promise<LocalSkillImportStatus> {
  // Packaging, upload and import share one catch: whichever step throws, its message ends up in
  // the skill's status.
  try {
    const skill = await appBridge.invoke("package-local-skill", { candidateId });
    if (!skill) return { kind: "failed", error: GENERIC_ERROR_MESSAGE };
    if (!skill.success) return { kind: "failed", error: skill.error };
    const archive = new File([skill.content as BlobPart], skill.filename);
    await sendSkillImport(await uploadSkillPackage(archive));
    return { kind: "imported" };
  } catch (error) {
    return { kind: "failed", error: getErrorMessage(error) };
  }
}
