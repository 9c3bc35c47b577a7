/*
 * Shows, in a dialog, the restrictions in force for one person. `UserRestrictions` fetches the
 * policy and the schema and settles which state to draw: an error, a spinner, an empty state or
 * the policy. `PolicyView` then splits the systems into those that follow the default access and
 * those with rules of their own. The dialog doesn't hold its open state: the parent passes `open`
 * and hears of changes through `onOpenChange`.
 */
import type { EffectiveRestrictionPolicy, RestrictionSchema } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { AppLink } from "@/client/kit/basics/app-link";
import { Card, CardList } from "@/client/kit/basics/card";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { SystemsSummary } from "@/client/things/restriction/editors/systems-summary";
import { useRestrictionsSchema } from "@/client/things/restriction/editors/use-restrictions-schema";
import { AccessBadge, EffectiveSystemRow } from "./effective-system-row";
import { InheritedFrom } from "./inherited-from";
import { accessText, policyOverview } from "./policy-overview";

interface EffectiveRestrictionViewProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly userId: string;
  readonly displayName: string;
}

/** What the assistant may do on its own for a person, and who has decided that. */
export function EffectiveRestrictionView({
  open,
  onOpenChange,
  userId,
  displayName,
}: EffectiveRestrictionViewProps) {
  // The arrow function passes on only the new state, and none of the further arguments that the
  // dialog may give.
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      <DialogContent className="max-w-xl">
        <DialogHeader>
          <DialogTitle>Restrictions</DialogTitle>
          <DialogDescription className="text-pretty">
            These restrictions control only what Korvel does on its own when working on behalf of{" "}
            {displayName}. They never limit what people can do. Individual automation restrictions can tighten
            them, but never loosen them.
          </DialogDescription>
        </DialogHeader>
        <AppLink
          to="/settings/org/restrictions"
          analyticsId="user-restrictions-settings-link"
          analyticsCategory="user-restrictions"
          className="gap-1 self-start text-sm"
        >
          View organization restrictions
          <Icon name="IconArrowRight" size={14} />
        </AppLink>
        <UserRestrictions userId={userId} />
      </DialogContent>
    </Dialog>
  );
}

/**
 * The order of the checks matters. An error counts only without data, so a policy that was read
 * once stays visible when a later refetch fails. Then comes the wait for both requests, and only
 * after it can a null policy be taken to mean that none is configured.
 */
function UserRestrictions({ userId }: Pick<EffectiveRestrictionViewProps, "userId">) {
  const query = useApiQuery("get", "/users/{user_id}/effective_restriction_policy", {
    params: { path: { user_id: userId } },
  });
  const schema = useRestrictionsSchema();
  if (query.isError && !query.data) {
    return (
      <ErrorState
        title="Failed to load restrictions"
        error={query.error}
        onRetry={() => void query.refetch()}
        isRetrying={query.isFetching}
        analyticsCategory="user-restrictions-error-state"
      />
    );
  }
  // Without the schema the policy still tells enough, but while it comes, most apps would be missing.
  if (!query.data || schema.isPending) {
    return (
      <div className="flex h-32 items-center justify-center">
        <Spinner size="sm" />
      </div>
    );
  }
  const policy = query.data.data;
  // The request has succeeded here, so null is the service's own answer and there is nothing to
  // retry.
  if (!policy) {
    return (
      <EmptyState
        icon="IconShield"
        title="No configured restrictions"
        description="Your organization's standard access rules still apply."
      />
    );
  }
  // If the schema failed to load, it is undefined here and the policy is drawn without it.
  return <PolicyView policy={policy} schema={schema.data?.data} />;
}

interface PolicyViewProps {
  readonly policy: EffectiveRestrictionPolicy;
  /**
   * Undefined when the schema could not be loaded. The view then works with an empty list of
   * systems, and access texts are made without the schema's list of levels.
   */
  readonly schema: RestrictionSchema | undefined;
}

function PolicyView({ policy, schema }: PolicyViewProps) {
  const { default_access: defaultAccess } = policy;
  const systems = schema?.systems ?? [];
  // The first list feeds the summary beside the default access, the second becomes the rows below
  // it. If the second is empty, a sentence says that all apps use the default.
  const { defaultSystems, ownSystems } = policyOverview(policy, systems);
  // A restriction is matched to its schema entry by key. Without a match, the row gets an
  // undefined system and falls back on the key and label in the restriction itself.
  return (
    <>
      <section className="flex flex-col gap-2">
        <h3 className="font-medium text-sm">Default access</h3>
        <Card className="gap-1">
          <div className="flex min-w-0 items-center justify-between gap-3">
            <SystemsSummary systems={defaultSystems} disabled={false} />
            <AccessBadge text={accessText(defaultAccess, schema?.default_access_levels)} />
          </div>
          <InheritedFrom access={defaultAccess} />
        </Card>
      </section>
      <section className="flex flex-col gap-2">
        <h3 className="font-medium text-sm">App-specific restrictions</h3>
        {ownSystems.length === 0 ? (
          <Card className="text-secondary-foreground">All apps use the default access.</Card>
        ) : (
          <CardList render={<ul />}>
            {ownSystems.map((restriction) => (
              <EffectiveSystemRow
                key={restriction.key}
                restriction={restriction}
                defaultAccess={defaultAccess}
                system={systems.find(({ key }) => key === restriction.key)}
              />
            ))}
          </CardList>
        )}
      </section>
    </>
  );
}
