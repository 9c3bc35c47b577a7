/*
 * Gathers the actions on skills for views and keeps the state they need to show progress: ids
 * being installed and packages being imported. That state belongs to the component that calls the
 * hook, while requests and the refreshing of lists are left to the functions it wraps. The two
 * admin actions are undefined unless the caller says that the user is an admin, so views can test
 * for them before offering anything.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import {
  canInstall,
  installSkills,
  setSkillForceInstall,
  setSkillsForceInstall,
  uninstallSkills,
} from "./change-skills";
import { isSkillPackageFile, skillPackageTypeLabel, uploadSkillPackage } from "./skill-package";
import { useSkillImport } from "./use-skill-import";

/** A package on its way into the workspace. */
export interface PendingSkillInstall {
  readonly id: string;
  /** The file's. */
  readonly name: string;
}

/**
 * Shared by all uses of the hook, so two files of the same name still get different ids.
 */
let startedImports = 0;

/** Changes which skills people have, and shows what is under way. */
export function useSkillBulkActions({ userIsAdmin = false }: { readonly userIsAdmin?: boolean } = {}) {
  const queryClient = useQueryClient();
  const { importSkill } = useSkillImport();
  const [installingSkillIds, setInstallingSkillIds] = useState<ReadonlySet<string>>(new Set());
  const [pendingInstalls, setPendingInstalls] = useState<readonly PendingSkillInstall[]>([]);

  const installFromZip = async (file: File): Promise<void> => {
    startedImports += 1;
    const pending = { id: `pending-${startedImports}`, name: file.name };
    setPendingInstalls((current) => [...current, pending]);
    try {
      // A failed import is reported inside importSkill, which then answers false; what gets caught
      // here is a failed upload.
      await importSkill(await uploadSkillPackage(file));
    } catch (error) {
      showErrorToast(error);
    } finally {
      setPendingInstalls((current) => current.filter(({ id }) => id !== pending.id));
    }
  };

  return {
    pendingInstalls,
    /** Those whose own installation is under way. */
    installingSkillIds,
    async installSkills(skills: readonly Canvas[]): Promise<void> {
      const missing = skills.filter(canInstall);
      const ids = missing.map(({ id }) => id);
      setInstallingSkillIds((current) => new Set([...current, ...ids]));
      try {
        await installSkills(queryClient, missing);
      } finally {
        // Takes out just this run's ids: another installation may have added its own meanwhile.
        setInstallingSkillIds((current) => new Set([...current].filter((id) => !ids.includes(id))));
      }
    },
    uninstallSkills: (skills: readonly Canvas[]) => uninstallSkills(queryClient, skills),
    installFromZip,
    async handleFileDrop(files: readonly File[]): Promise<void> {
      const packages = files.filter(isSkillPackageFile);
      // Said only when no file fits; in a mixed drop the others are skipped without a word.
      if (packages.length === 0) showErrorToast(`Only ${skillPackageTypeLabel} files are supported`);
      await Promise.all(packages.map(installFromZip));
    },
    /** Fails when the service refuses: whoever asks shows it. */
    setSkillForceInstall: userIsAdmin
      ? (skillId: string, on: boolean) => setSkillForceInstall(queryClient, skillId, on)
      : undefined,
    setSkillsForceInstall: userIsAdmin
      ? (skills: readonly Canvas[], on: boolean) => setSkillsForceInstall(queryClient, skills, on)
      : undefined,
  };
}
