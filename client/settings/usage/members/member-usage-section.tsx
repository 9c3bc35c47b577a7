import type { MemberUsageList } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { type MemberCredits, usageByMember } from "@/client/settings/usage/usage-data";
import { useUsagePeriod } from "@/client/settings/usage/use-usage-period";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { MEMBER_ROW_PX, MemberUsageRow } from "./member-usage-row";

/** So many rows are drawn at once, and so many parts a longer list is divided into. */
const ROWS_PER_PART = 5;
const PARTS = 10;

/** Who used how much, and under each member what for. */
export function MemberUsageSection() {
  const [period] = useUsagePeriod();
  const { data, error, isFetching, refetch } = useApiQuery(
    "get",
    "/usage/by-user",
    { params: { query: period } },
    // Comparing two long answers costs more than drawing what is seen of the new one.
    { select: membersOfAnswer, structuralSharing: false },
  );
  // Numbers that are there stay, with what is open below them, when reading them again fails.
  if (error && !data) {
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
        <MemberUsageRows members={data.members} membersTotal={data.total} />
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

/**
 * The list comes as a whole, and only what somebody has scrolled near to is drawn: first a part of it, of that a part
 * again, then its rows. The browser would have to watch hundreds of places if all parts were as small as the last ones.
 */
function MemberUsageRows({ members, membersTotal }: MemberUsageRowsProps) {
  const { containerRef, isNearViewport } = useNearViewport();
  if (!isNearViewport) return <div ref={containerRef} style={{ height: members.length * MEMBER_ROW_PX }} />;
  if (members.length > ROWS_PER_PART) {
    return partsOf(members).map((part) => (
      <MemberUsageRows key={part[0]?.userId} members={part} membersTotal={membersTotal} />
    ));
  }
  return members.map((member) => (
    <MemberUsageRow key={member.userId} member={member} membersTotal={membersTotal} />
  ));
}

// Outside the view, so that thousands of members are sorted once for an answer.
function membersOfAnswer({ data }: { readonly data: MemberUsageList }) {
  return usageByMember(data.users);
}

function partsOf(members: readonly MemberCredits[]): MemberCredits[][] {
  const size = Math.max(Math.ceil(members.length / PARTS), ROWS_PER_PART);
  const parts: MemberCredits[][] = [];
  for (let start = 0; start < members.length; start += size) parts.push(members.slice(start, start + size));
  return parts;
}
