import type { MemberUsageList } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { SettingsSectionContent, SettingsSectionTitle } from "@/client/settings/layout/settings-section";
import { type MemberCredits, usageByMember } from "@/client/settings/usage/usage-data";
import { useUsagePeriod } from "@/client/settings/usage/use-usage-period";
import { MEMBER_ROW_PX, MemberUsageRow } from "./member-usage-row";

/** The list comes as a whole, and thousands of rows aren't drawn at once: so many as somebody scrolls to them. */
const ROWS_PER_STEP = 10;

/** Who used how much, and under each member what for. */
export function MemberUsageSection() {
  const [period] = useUsagePeriod();
  const { data, error, isFetching, refetch } = useApiQuery(
    "get",
    "/usage/by-user",
    { params: { query: period } },
    { select: membersOfAnswer },
  );
  if (error) {
    return (
      <>
        <MemberUsageTitle />
        <SettingsSectionContent className="py-4">
          <ErrorState error={error} onRetry={() => void refetch()} isRetrying={isFetching} />
        </SettingsSectionContent>
      </>
    );
  }
  if (!data || data.members.length === 0) return null;
  return (
    <>
      <MemberUsageTitle />
      <SettingsSectionContent>
        {stepsOf(data.members).map((members) => (
          <MemberUsageRows key={members[0]?.userId} members={members} membersTotal={data.total} />
        ))}
      </SettingsSectionContent>
    </>
  );
}

function MemberUsageTitle() {
  return (
    <div className="mt-4 w-full">
      <SettingsSectionTitle
        title={
          <>
            Usage by member
            <AdminBadge tooltipContent="Only admins can see breakdown by chat and automations." />
          </>
        }
      />
    </div>
  );
}

interface MemberUsageRowsProps {
  readonly members: readonly MemberCredits[];
  readonly membersTotal: number;
}

function MemberUsageRows({ members, membersTotal }: MemberUsageRowsProps) {
  const { containerRef, isNearViewport } = useNearViewport();
  return (
    <div
      ref={containerRef}
      className="group/rows"
      style={isNearViewport ? undefined : { height: members.length * MEMBER_ROW_PX }}
    >
      {isNearViewport &&
        members.map((member) => (
          <MemberUsageRow key={member.userId} member={member} membersTotal={membersTotal} />
        ))}
    </div>
  );
}

// Outside the view, so that thousands of members are sorted once for an answer.
function membersOfAnswer({ data }: { readonly data: MemberUsageList }) {
  return usageByMember(data.users);
}

function stepsOf(members: readonly MemberCredits[]): MemberCredits[][] {
  const steps: MemberCredits[][] = [];
  for (let start = 0; start < members.length; start += ROWS_PER_STEP) {
    steps.push(members.slice(start, start + ROWS_PER_STEP));
  }
  return steps;
}
