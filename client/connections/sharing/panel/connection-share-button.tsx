/*
 * Opens the sharing panel of a connection from a button that also counts its shares. With no
 * shares yet, a click first creates one and opens the panel if that succeeds.
 */
import { useQuery } from "@tanstack/react-query";
import {
  connectionSharesQuery,
  useCreateConnectionShare,
} from "@/client/connections/sharing/model/connection-share-queries";
import {
  disabledReasonOf,
  type ShareableConnection,
} from "@/client/connections/sharing/model/shareable-connection";
import { Button } from "@/client/kit/buttons/button";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface ConnectionShareButtonProps {
  readonly connection: ShareableConnection;
  /** Shows the `ConnectionSharingPanel`. */
  readonly onOpen: () => void;
}

/** Leads to the shares of a connection, and makes the first one on the way. */
export function ConnectionShareButton({ connection, onOpen }: ConnectionShareButtonProps) {
  // Undefined until the list has loaded. The count is then 0 as well, so the button checks for the
  // list itself before it lets anybody create a share.
  const shares = useQuery(connectionSharesQuery(connection.id)).data?.data.shares;
  const { create, isCreating } = useCreateConnectionShare(connection.id);
  const count = shares?.length ?? 0;
  // Where there are shares, people can still be taken out of them.
  const reason = count === 0 ? disabledReasonOf(connection) : null;
  const open = async () => {
    // Existing shares short-circuit the creation: with a count of 2 the panel opens at once, with
    // 0 it waits for create() and stays closed when that yields nothing truthy.
    if (count > 0 || (await create())) onOpen();
  };
  return (
    <DisabledReason reason={reason}>
      <Tooltip content="Let others in your organization use this connection" disabled={reason !== null}>
        <Button
          variant="secondary"
          size="sm"
          disabled={reason !== null || !shares || isCreating}
          focusableWhenDisabled={isCreating}
          analyticsId={`connection-dialog-share-${connection.name}`}
          analyticsCategory="connection-sharing"
          onClick={() => void open()}
        >
          {count > 0 ? `Share (${count})` : "Share"}
        </Button>
      </Tooltip>
    </DisabledReason>
  );
}
