import type { OrgConnection } from "@/api/types";
import type { ChannelInstallation } from "../channel-state";
import { useChannelRights } from "../use-channel-rights";

/** The first connection that has lost its access, for those who can connect it again. */
export function useReauthorizeConnection(
  installations: readonly ChannelInstallation[],
): OrgConnection | undefined {
  const { canManage } = useChannelRights();
  if (!canManage) return undefined;
  return installations.find(({ connection }) => connection.should_reauthorize)?.connection;
}
