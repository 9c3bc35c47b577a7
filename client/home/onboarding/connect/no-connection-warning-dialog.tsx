/*
 * Shows a dialog that suggests connectors and offers to cancel or to go on. The parent owns the
 * open state and the navigation: Cancel reports through onOpenChange, the other button through
 * onConfirm. The suggestions come from a request of their own, so the words typed in the step
 * behind do not narrow them. When a tool gets connected while the dialog is open, hasConnection
 * changes the title, text and button in place.
 */
import { ConnectionCard } from "@/client/connections/page/grid/connection-card";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { CardGrid } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { connectorGridSkeletons } from "@/client/things/connection/cards/connector-card";
import { connectFlow } from "@/client/things/connection/integration-utils";
import { suggestedConnections } from "./listed-connectors";

const PAGE_SIZE = 100;
/**
 * Shared by the skeletons and the cards, so the columns stay the same when loading ends.
 */
const GRID = { minCardWidth: 240, className: "gap-2" };

interface NoConnectionWarningDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** Whether a tool was connected meanwhile. */
  readonly hasConnection: boolean;
  /**
   * The dialog does not close itself after this call; the parent has to set open to false.
   */
  readonly onConfirm: () => void;
}

/** Asks who goes on without any tool whether they really want to, and suggests the first ones. */
export function NoConnectionWarningDialog({
  open,
  onOpenChange,
  hasConnection,
  onConfirm,
}: NoConnectionWarningDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-xl">
        <DialogHeader>
          <DialogTitle>
            {hasConnection ? "Your tool is connected" : "You haven't connected a tool"}
          </DialogTitle>
          <DialogDescription>
            {hasConnection
              ? "Connect another one, or continue. You can connect more at any time."
              : "Korvel relies on your tools for context — connect one or two to get the most out of Korvel. We suggest starting with connecting email, calendar, and a task management tool."}
          </DialogDescription>
        </DialogHeader>
        <SuggestedConnections />
        <DialogFooter>
          <Button
            variant="outline"
            size="sm"
            onClick={() => onOpenChange(false)}
            analyticsId="onboarding-connections-warning-cancel"
            analyticsCategory="onboarding"
          >
            Cancel
          </Button>
          <Button
            size="sm"
            onClick={onConfirm}
            analyticsId="onboarding-connections-warning-continue-anyway"
            analyticsCategory="onboarding"
          >
            {hasConnection ? "Continue" : "Continue without connecting"}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

/**
 * Reads just the first page: a suggested connector that comes after the first 100 is not found,
 * and its group may be missing.
 */
function SuggestedConnections() {
  const { data, isPending } = useApiInfiniteQuery("get", "/connections", {
    params: { query: { flow: connectFlow, first: PAGE_SIZE, shared: false } },
  });
  const groups = suggestedConnections(data?.pages[0]?.data ?? []);
  // While the request is pending the heading and skeletons are shown. Once it has ended with
  // nothing to suggest, or has failed without data, the heading goes too, and the dialog keeps
  // only its text and buttons.
  if (!isPending && groups.length === 0) return null;
  return (
    <div className="grid gap-4">
      <h3 className="font-medium text-sm">Suggested connections to get started</h3>
      {isPending && (
        <CardGrid {...GRID} aria-busy>
          {connectorGridSkeletons}
        </CardGrid>
      )}
      {groups.map(({ label, connections }) => (
        <section key={label} aria-label={label}>
          <h4 className="mb-2 text-secondary-foreground text-xs">{label}</h4>
          <CardGrid {...GRID}>
            {connections.map((connection) => (
              <ConnectionCard key={connection.slug} connection={connection} opens="dialog" />
            ))}
          </CardGrid>
        </section>
      ))}
    </div>
  );
}
