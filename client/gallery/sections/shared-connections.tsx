/*
 * Shows connection shares from both sides, those the signed-in user gives and those they receive.
 * Both lists come from the service and wait for a user in the session. Each owned share is then
 * drawn by a component that offers the sharing panel twice, once in a dialog and once inline for a
 * connection that is switched off.
 */
import { useState } from "react";
import { ConnectionShareButton } from "@/client/connections/sharing/panel/connection-share-button";
import { ConnectionSharingPanel } from "@/client/connections/sharing/panel/connection-sharing-panel";
import { ReceivedShareView } from "@/client/connections/sharing/received/received-share-view";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { Specimen } from "@/client/gallery/specimen";
import { Dialog, DialogContent, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";

function SharedConnections() {
  const { user } = useSession();
  // The fallback only satisfies the type of the path, as the query that uses it is disabled as
  // long as there is no user.
  const params = { path: { user_id: user?.id ?? "" } };
  const owned = useApiQuery("get", "/connection_shares/owned", {}, { enabled: Boolean(user) });
  const received = useApiQuery(
    "get",
    "/users/{user_id}/connection_shares",
    { params },
    { enabled: Boolean(user) },
  );
  // Without data the optional chains give undefined, which React draws as nothing, so the titles
  // stand over empty space until the lists arrive.
  return (
    <>
      <Specimen
        title="Shared by you"
        note="Sign in to Northwind as Ana Ruiz. Changes are saved."
        className="items-start gap-8"
      >
        {owned.data?.data.map((share) => (
          <Sharing key={share.id} id={share.connection_id} name={share.name} />
        ))}
      </Specimen>
      <Specimen title="Shared with you" className="items-start gap-8">
        {received.data?.data.map((each) => (
          <div key={each.id} className="w-96">
            <ReceivedShareView share={each} />
          </div>
        ))}
      </Specimen>
    </>
  );
}

/**
 * Each share has its own open flag, so opening one dialog leaves the others closed. The button,
 * the dialog itself and the panel's onNavigateAway all work on that flag.
 */
function Sharing({ id, name }: { readonly id: string; readonly name: string }) {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  // The base for both panels. The inline one overrides enabled and adds a reason on a copy, so the
  // dialog still gets the enabled connection.
  const connection = { id, name, enabled: true };
  return (
    <div className="flex w-120 flex-col items-start gap-4">
      <ConnectionShareButton connection={connection} onOpen={() => setIsOpen(true)} />
      <Dialog open={isOpen} onOpenChange={setIsOpen}>
        <DialogContent className="max-w-144">
          <DialogHeader>
            <DialogTitle>Share {name}</DialogTitle>
          </DialogHeader>
          <ConnectionSharingPanel connection={connection} onNavigateAway={close} />
        </DialogContent>
      </Dialog>
      <ConnectionSharingPanel
        connection={{ ...connection, enabled: false, disabled_reason: "Admins have switched it off." }}
        onNavigateAway={close}
      />
    </div>
  );
}

export default { title: "Shared connections", view: SharedConnections };
