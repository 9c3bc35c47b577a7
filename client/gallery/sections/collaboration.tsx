/*
 * Shows who is present in a canvas and how its connection stands. One list of made-up people feeds
 * the avatar rows, in a short, a full and a narrow version, and choosing a person ends in a toast.
 * The connection states are derived with the same functions that the sync code exports, not
 * written out by hand.
 */
import { nameAvatarColors } from "@/client/core/format/name-avatar-colors";
import type { CanvasCollaborator } from "@/client/editor/collaboration/carets/use-canvas-collaborators";
import { CanvasSyncStatusDetails } from "@/client/editor/collaboration/sync/canvas-sync-status-details";
import { CollaboratorAvatars } from "@/client/editor/collaboration/sync/collaborator-avatars";
import { CONNECTING, connected, disconnected } from "@/client/editor/collaboration/sync/connection-details";
import { Specimen } from "@/client/gallery/specimen";
import { showInfoToast } from "@/client/kit/feedback/show-toasts";

const NAMES = ["Ana Ruiz", "Ben Okafor", "Ede Bakó", "Ilse Maes", "Noor Haddad", "Øystein Dahl"];
const MORE_NAMES = ["Priya Raman", "Tom", "Wen Li", "Zora Petrović"];

const people = [...NAMES, ...MORE_NAMES].map(
  (name, index): CanvasCollaborator => ({
    clientId: index,
    id: name,
    name,
    email: `${name.split(" ")[0]?.toLowerCase()}@example.com`,
    color: nameAvatarColors(name).background,
    isRunningAgent: index === 1 || index === 8,
  }),
);

/**
 * The order matters: offline is derived from online, so it describes a connection that was up
 * before it dropped.
 */
const online = connected(CONNECTING, new Date());
const offline = disconnected(online, new Date());

/**
 * The narrow row sits in a container 10rem wide, because collapsing depends on the space around
 * the avatars. The other two switch it off.
 */
function Collaboration() {
  const goTo = (name: string) => void showInfoToast(`To ${name}`);
  return (
    <>
      <Specimen title="People in a canvas" note="The assistant is at work for two of them.">
        <CollaboratorAvatars people={people.slice(0, 3)} goTo={goTo} collapseOnNarrow={false} />
        <CollaboratorAvatars people={people} goTo={goTo} collapseOnNarrow={false} />
        <div className="@container flex w-40 justify-end">
          <CollaboratorAvatars people={people} goTo={goTo} collapseOnNarrow />
        </div>
      </Specimen>
      <Specimen title="Its connection" className="items-start gap-8">
        <CanvasSyncStatusDetails connectionDetails={online} unsyncedMessages={0} />
        <CanvasSyncStatusDetails connectionDetails={offline} unsyncedMessages={3} />
        <CanvasSyncStatusDetails connectionDetails={offline} unsyncedMessages={1} isKeptLocally={false} />
      </Specimen>
    </>
  );
}

export default { title: "Collaboration", view: Collaboration };
