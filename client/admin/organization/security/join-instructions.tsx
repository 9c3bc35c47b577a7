/*
 * Loads the message and the link for people who can't join, then shows them as two editable
 * fields. Keystrokes go to the `texts` of `useJoinInstructions`; leaving a field, or pressing
 * Enter in the link, calls `save` for that field alone. There is no save button, so the hook
 * decides whether a text differs enough to be sent.
 */
import type { JoinInstructions } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Input } from "@/client/kit/forms/input";
import { Textarea } from "@/client/kit/forms/textarea";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { securitySettingsSearchEntries as entries } from "@/client/things/setting/search-entries/security";
import type { OrgSettings } from "../org-settings-row";
import { useJoinInstructions } from "./use-join-instructions";

/**
 * Each of these ids ties a row to its field and also names the field in analytics.
 */
const MESSAGE_ID = "org-access-message";
const LINK_ID = "org-access-link";
/** The service takes no longer ones. */
const LONGEST_TEXT = 2000;

type JoinInstructionRowsProps = Pick<OrgSettings, "disabledReason">;

/** What people read whom the join policies keep out. */
export function JoinInstructionRows(props: JoinInstructionRowsProps) {
  const { data, error, isFetching, refetch } = useApiQuery("get", "/organization/join_instructions");
  // The fields are mounted only once there is data, because the hook takes its first texts from
  // `stored`. Data is also looked at before the error, so a failed reload doesn't take away a
  // field somebody is typing in.
  if (data) return <JoinInstructionFields {...props} stored={data.data} />;
  if (!error) return <Spinner className="my-6 self-center" />;
  return (
    <ErrorState
      title="Failed to load the access message"
      error={error}
      onRetry={refetch}
      isRetrying={isFetching}
      analyticsCategory="join-instructions-error-state"
    />
  );
}

function JoinInstructionFields({
  stored,
  disabledReason,
}: JoinInstructionRowsProps & { readonly stored: JoinInstructions }) {
  // `type` only changes what is shown; nothing is sent until the hook's `save` runs.
  const { texts, type, save } = useJoinInstructions(stored);
  const isDisabled = disabledReason !== null;
  return (
    <>
      <SettingsRow
        setting={entries.accessMessage}
        htmlFor={MESSAGE_ID}
        below={
          <DisabledReason reason={disabledReason} className="w-full">
            <Textarea
              id={MESSAGE_ID}
              value={texts.message}
              onChange={(event) => type({ message: event.target.value })}
              onBlur={() => save("message")}
              placeholder="Write to the IT desk, and we'll invite you."
              maxLength={LONGEST_TEXT}
              disabled={isDisabled}
              analyticsId={MESSAGE_ID}
              analyticsCategory="settings"
              className="max-h-60 min-h-15"
            />
          </DisabledReason>
        }
      />
      <SettingsRow
        setting={entries.accessLink}
        htmlFor={LINK_ID}
        below={
          <DisabledReason reason={disabledReason} className="w-full">
            <Input
              id={LINK_ID}
              type="url"
              value={texts.url}
              onChange={(event) => type({ url: event.target.value })}
              onBlur={() => save("url")}
              onKeyDown={(event) => {
                // Leaving the field after Enter calls `save` again, which sends nothing unless the
                // text has changed since. The message has no such shortcut, as Enter starts a new
                // line there.
                if (event.key === "Enter") save("url");
              }}
              placeholder="https://"
              maxLength={LONGEST_TEXT}
              disabled={isDisabled}
              analyticsId={LINK_ID}
              analyticsCategory="settings"
              className="h-8 w-full"
            />
          </DisabledReason>
        }
      />
    </>
  );
}
