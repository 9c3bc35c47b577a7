/*
 * Explains how to pull the audit log over HTTP, in three steps that each pair a short text with a
 * curl command to copy. A step supplies just its query string; `exampleCommand` joins it to the
 * shared address and the bearer header. The finished string goes to `CopyableExample`, which both
 * shows it and hands it to the copy button, so what is copied matches what is on screen.
 */
import type { ReactNode } from "react";
import { API_TOKEN_PREFIX } from "@/shared/audit/api-token-prefix";
import { auditEventsAddress } from "./audit-events-address";
import { CopyButton } from "./copy-button";
import { InlineCode } from "./inline-code";

/** How an outside log system reads the audit log. */
export function AuditPullInstructions() {
  return (
    <div className="flex flex-col gap-5 py-4 text-sm">
      <p className="text-pretty text-secondary-foreground leading-6">
        Authenticate with <InlineCode>Authorization: Bearer &lt;token&gt;</InlineCode>. Events come back
        oldest-first; follow <InlineCode>page_info.end_cursor</InlineCode> until{" "}
        <InlineCode>has_next_page</InlineCode> is <InlineCode>false</InlineCode>, then poll periodically to
        ingest new events.
      </p>
      <Step title="First page" query="?limit=100" analyticsId="audit-log-copy-first-page">
        Returns up to <InlineCode>limit</InlineCode> events (max <InlineCode>1000</InlineCode>) from the last
        7 days. Use the backfill example below to start from an earlier point.
      </Step>
      <Step title="Follow the cursor" query="?after=<end_cursor>" analyticsId="audit-log-copy-follow-cursor">
        Pass <InlineCode>page_info.end_cursor</InlineCode> from the previous response as{" "}
        <InlineCode>after</InlineCode>.
      </Step>
      <Step
        title="Backfill from a specific point in time"
        query="?start_time=2026-01-01T00:00:00Z"
        analyticsId="audit-log-copy-backfill"
      >
        Pass an RFC 3339 timestamp as <InlineCode>start_time</InlineCode> on the first call.
      </Step>
    </div>
  );
}

interface StepProps {
  readonly title: string;
  /**
   * Brings its own `?`, since it is appended to the address as it stands.
   */
  readonly query: string;
  /**
   * Handed on to the copy button, so that copying one step's command can be told from copying
   * another's.
   */
  readonly analyticsId: string;
  readonly children: ReactNode;
}

function Step({ title, query, analyticsId, children }: StepProps) {
  return (
    <div className="flex flex-col gap-1.5">
      <h3 className="font-medium">{title}</h3>
      <p className="text-pretty text-secondary-foreground leading-6">{children}</p>
      <CopyableExample command={exampleCommand(query)} analyticsId={analyticsId} />
    </div>
  );
}

/**
 * The doubled backslash and `\n` come out as a shell line continuation: two lines on screen that
 * run as one command. The address needs its double quotes, because a shell gives `?` and `<` a
 * meaning of their own. For `?limit=100` the second line ends in `/audit/events?limit=100"`. The
 * reader's own token replaces the `***`.
 */
function exampleCommand(query: string): string {
  return `curl -H "Authorization: Bearer ${API_TOKEN_PREFIX}***" \\\n  "${auditEventsAddress}${query}"`;
}

interface CopyableExampleProps {
  readonly command: string;
  readonly analyticsId: string;
}

function CopyableExample({ command, analyticsId }: CopyableExampleProps) {
  return (
    <div className="relative mt-1">
      <pre className="whitespace-pre-wrap rounded-lg bg-accent py-3 pr-13 pl-3 font-mono text-xs leading-relaxed wrap-anywhere">
        {command}
      </pre>
      <CopyButton
        label="Example"
        text={command}
        analyticsId={analyticsId}
        className="absolute top-2 right-2"
      />
    </div>
  );
}
