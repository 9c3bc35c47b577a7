import { AppLink } from "@/client/kit/basics/app-link";

interface SourceAutomationMessageProps {
  readonly isOwner: boolean;
  readonly sourceAgentId: string | null | undefined;
  /** What updating and publishing it again does. */
  readonly ownerAction: string;
  readonly viewerMessage: string;
}

/** Says why a template can't be changed in place, and where its owner changes it. */
export function SourceAutomationMessage({
  isOwner,
  sourceAgentId,
  ownerAction,
  viewerMessage,
}: SourceAutomationMessageProps) {
  if (!isOwner) return viewerMessage;
  return (
    <>
      Update the <SourceAutomationLink sourceAgentId={sourceAgentId} /> and publish again to {ownerAction}.
    </>
  );
}

function SourceAutomationLink({ sourceAgentId }: Pick<SourceAutomationMessageProps, "sourceAgentId">) {
  if (!sourceAgentId) return "source automation";
  return (
    <AppLink
      to="/a/$workflowId"
      params={{ workflowId: sourceAgentId }}
      analyticsId="open-source-agent-from-marketplace-listing"
      analyticsCategory="agent-templates"
      className="underline"
    >
      source automation
    </AppLink>
  );
}
