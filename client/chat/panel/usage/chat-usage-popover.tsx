/*
 * Shows the credits that a chat has used, split by category, with the organization's summary
 * below. The queries for usage and summary wait until the popover is open. From the usage response
 * only the session part goes on to the breakdown, which derives the segments and the counts in the
 * label from it. A link to the staff dashboard ends the footer where one is configured.
 */
import type { UsageBreakdown } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { countOf } from "@/client/core/format/words";
import { type CreditsSummary, useCreditsSummary } from "@/client/core/queries/credits-summary";
import { StaffOnly } from "@/client/core/ui/staff-only";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";
import { env } from "@/shared/env/page-env";
import { OrganizationUsage } from "./organization-usage";
import { UsageBody, usageName } from "./usage-body";
import { UsageDetails } from "./usage-details";
import { formatCredits } from "./usage-formats";
import { modelDisplayName } from "./usage-models";
import { UsagePopoverFrame, type UsagePopoverProps } from "./usage-popover-frame";
import { UsageSection } from "./usage-section";
import { usageSegments } from "./usage-segments";

/** The credits that a chat has used. */
export function ChatUsagePopover({ chatId, ...frame }: UsagePopoverProps & { readonly chatId: string }) {
  // The response holds the breakdown under session, while the automation's popover gets its
  // breakdown as the whole response. So data.session is what is passed on below.
  const usage = useApiQuery(
    "get",
    "/chats/{chat_id}/usage",
    { params: { path: { chat_id: chatId } } },
    { enabled: frame.open },
  );
  // Stands next to the usage query so that neither waits for the other. Inside the breakdown it
  // would start only after the usage had come.
  const summary = useCreditsSummary({ enabled: frame.open });
  return (
    <UsagePopoverFrame {...frame} name={usageName(usage)} side="top" className="w-(--anchor-width)">
      <UsageBody usage={usage} failure="We could not read this chat's usage." analyticsCategory="chat-usage">
        {({ data }) => <ChatUsageBreakdown chatId={chatId} usage={data.session} summary={summary} />}
      </UsageBody>
    </UsagePopoverFrame>
  );
}

interface ChatUsageBreakdownProps {
  readonly chatId: string;
  readonly usage: UsageBreakdown;
  readonly summary: CreditsSummary;
}

function ChatUsageBreakdown({ chatId, usage, summary }: ChatUsageBreakdownProps) {
  const options = useLlmModelOptions();
  const segments = usageSegments(usage, (model) => modelDisplayName(options, model));
  // A model may come without a list of executions and then adds 0. Three models with two
  // executions, no list and three executions make 5.
  const executions = usage.models.reduce((sum, model) => sum + (model.executions?.length ?? 0), 0);
  // Both counts are joined whatever they are, so a chat without executions still shows that count
  // in its label.
  const counts = [countOf(usage.models.length, "model"), countOf(executions, "execution")].join(" · ");
  // An empty list of segments replaces the whole section, its counts and total included, with one
  // sentence. The summary and the footer don't depend on it.
  return (
    <div className="flex flex-col gap-3">
      {segments.length > 0 ? (
        <UsageSection
          label={`This chat (${counts})`}
          detail={`${formatCredits(usage.total_credits)} credits`}
          barName="Credit usage by category"
          segments={segments}
        >
          <UsageDetails usage={usage} options={options} />
        </UsageSection>
      ) : (
        <p className="py-2 text-center text-secondary-foreground">No credited model usage yet.</p>
      )}
      <OrganizationUsage summary={summary} />
      <footer className="text-muted-foreground text-xs">
        Credits reflect usage recorded to this chat and its subagent executions.
        <DashboardLink chatId={chatId} />
      </footer>
    </div>
  );
}

/** Leads those who run the service to what the chat's models read and wrote. */
function DashboardLink({ chatId }: { readonly chatId: string }) {
  // Without a configured address nobody gets the link; with one, StaffOnly still decides who sees
  // it. The address is put straight before "chats/", so it has to end in a slash. Encoding keeps
  // the id a single part of the path: "a/b" would become "a%2Fb".
  if (!env.STAFF_DASHBOARD_URL) return null;
  return (
    <StaffOnly>
      <ExternalLink
        href={`${env.STAFF_DASHBOARD_URL}chats/${encodeURIComponent(chatId)}`}
        className="mt-1 flex gap-1 text-xs"
        analyticsId="chat-usage-dashboard-link"
        analyticsCategory="chat-usage"
      >
        View token usage in dashboard
        <Icon name="IconArrowUpRight" size={12} />
      </ExternalLink>
    </StaffOnly>
  );
}
