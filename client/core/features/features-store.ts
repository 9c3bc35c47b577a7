import { getDefaultStore, useAtomValue } from "jotai";
import { atomWithLazy } from "jotai/utils";
import type { FeaturesAnswer } from "@/api/types";
import { storedUser, useSession } from "@/client/core/session/session";
import { FEATURES_CONFIG_KEY } from "@/client/core/storage/keys";
import { getStorageItem } from "@/client/core/storage/page-storage";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";
import { env } from "@/shared/env/page-env";
import { MAX_FILE_SIZE_BYTES } from "@/shared/files/size-limit";
import { isRecord } from "@/shared/plain-values";
import { DEFAULT_FEATURES_CONFIG, toFeaturesConfig } from "./features-config";

export interface FeaturesConfigState {
  readonly snapshot: FeaturesConfig;
  /** Whom the snapshot was fetched for. */
  readonly userId: string | null;
  /** It came from the service or the host in this window's life, not from storage. */
  readonly verified: boolean;
}

/** The last answer of the service, kept for the next start. */
export type StoredFeatures = FeaturesAnswer & { readonly userId: string | null };

export const RESET_FEATURES: FeaturesConfigState = {
  snapshot: DEFAULT_FEATURES_CONFIG,
  userId: null,
  verified: false,
};

/** The window's snapshot. Only the features loader writes it. */
export const featuresConfigAtom = atomWithLazy(storedFeatures);

/** Last time's switches, so that the first paint needs no request; never another person's. */
export function storedFeatures(): FeaturesConfigState {
  const answer = getStorageItem<StoredFeatures>({ key: FEATURES_CONFIG_KEY });
  const userId = storedUser()?.id ?? null;
  // A damaged one would keep the window from opening, at every start.
  const isWhole = isRecord(answer) && Array.isArray(answer.data) && answer.data.every(isRecord);
  if (!isWhole || answer.userId !== userId) return RESET_FEATURES;
  return { snapshot: toFeaturesConfig(answer), userId, verified: false };
}

/** What is switched on in this window, whoever it belongs to. */
export function useFeaturesConfig(): FeaturesConfig {
  return useAtomValue(featuresConfigAtom).snapshot;
}

/** The signed-in person's switches, null until they are known. */
export function useUserFeatures(): FeaturesConfig["features"] | null {
  const { snapshot, userId } = useAtomValue(featuresConfigAtom);
  const { user } = useSession();
  return user && user.id === userId ? snapshot.features : null;
}

/** For views that must not act on what was stored last time. */
export function useFeaturesVerifiedForUser(id: string | null | undefined): boolean {
  const { verified, userId } = useAtomValue(featuresConfigAtom);
  return Boolean(id) && verified && userId === id;
}

function currentFeatures(): FeaturesConfig {
  return getDefaultStore().get(featuresConfigAtom).snapshot;
}

/** The upload limit in bytes. */
export function getMaxFileSize(): number {
  return currentFeatures().config.max_file_size || MAX_FILE_SIZE_BYTES;
}

export function isInlineChatChangeProposalsEnabled(): boolean {
  return currentFeatures().features.inline_chat_change_proposals === true;
}

export function isStaffUser(): boolean {
  return currentFeatures().features.staff === true;
}

/** Whether errors are told in full to whoever looks into them: while developing, and to Korvel's own people. */
export function isDiagnosticsEnabled(): boolean {
  return !env.PROD || isStaffUser();
}
