import { Outlet, useParams } from "@tanstack/react-router";
import { useUserFeatures } from "@/client/core/features/features-store";
import { Redirect } from "@/client/core/navigation/redirect";
import { SecretsListView } from "./secrets-list-view";

/** The organisation's secrets or, at an address below theirs, one of them. */
export function SecretsPage() {
  const features = useUserFeatures();
  const secretId = useParams({ strict: false, select: ({ secretId }) => secretId });
  if (!features) return null;
  if (!features.organization_secrets) return <Redirect to="/settings/org/details" replace />;
  return secretId ? <Outlet /> : <SecretsListView />;
}
