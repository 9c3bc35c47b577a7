/*
 * Reads the organization's connections and explains in a tooltip which Slack workspace the
 * messages go to.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** Says where in Slack the notifications arrive, once that is known. */
export function SlackHint() {
  const { data: connections } = useApiQuery("get", "/integrations/org_connections");
  // Only a default Slack connection yields a name, and the first that isn't empty wins. While the
  // connections load, the whole chain gives undefined.
  const workspace = connections?.data
    .map(({ data }) => (data.type === "slack" && data.is_default ? data.organization_name : null))
    .find(Boolean);
  // Covers loading, a failed first read and no default workspace alike: the label stands without a
  // hint.
  if (!workspace) return null;
  return (
    <Tooltip
      content={`Slack notifications are sent as a direct message to you in the ${workspace} workspace.`}
    >
      <button
        type="button"
        aria-label={`About Slack notifications in ${workspace}`}
        className="relative rounded-full text-icon-stroke outline-none after:absolute after:-inset-1.5 focus-visible:ring-3 focus-visible:ring-main-500/50"
      >
        <Icon name="IconCircleQuestionmark" size={12} />
      </button>
    </Tooltip>
  );
}
