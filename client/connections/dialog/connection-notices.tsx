/*
 * Turns a connection's request to reauthorize and its setup help into a stack of alerts, the
 * warning first. The main function is called directly rather than rendered as a component, so its
 * null reaches the caller as a value.
 */
import type { Connection } from "@/api/types";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { getConnectionSetupHelp } from "@/client/things/connection/connection";

/** What must be done about a connection, inside the client or elsewhere; null when nothing must. */
export function connectionNotices(connection: Connection) {
  const { should_reauthorize, reauthorize_description } = connection;
  // Both the flag and the text are needed. With `should_reauthorize` true but no description, no
  // warning shows.
  const warning = should_reauthorize && reauthorize_description;
  const setupHelp = getConnectionSetupHelp(connection);
  // An empty wrapper would still take up a gap in the column that holds the notices.
  if (!warning && !setupHelp) return null;
  return (
    <div className="flex min-w-0 flex-col gap-2">
      {warning && (
        <Alert variant="warning">
          <Icon name="IconTriangleExclamation" />
          <AlertDescription className="wrap-anywhere">{warning}</AlertDescription>
        </Alert>
      )}
      {setupHelp && <SetupRequiredNotice setupHelp={setupHelp} />}
    </div>
  );
}

/**
 * The help is Markdown, so its links, code and lists are styled from here through descendant
 * selectors.
 */
function SetupRequiredNotice({ setupHelp }: { readonly setupHelp: string }) {
  return (
    <Alert variant="note">
      <AlertTitle>Setup required</AlertTitle>
      <AlertDescription className="block wrap-anywhere [&_a]:text-link [&_a]:underline [&_code]:rounded-sm [&_code]:bg-accent [&_code]:px-1 [&_code]:font-mono [&_code]:text-xs [&_li]:my-0.5 [&_ol]:list-decimal [&_ol]:pl-5 [&_p+p]:mt-1.5 [&_ul]:list-disc [&_ul]:pl-5">
        <Markdown>{setupHelp}</Markdown>
      </AlertDescription>
    </Alert>
  );
}
