/*
 * Collects the dialogs, confirmations and message boxes so that their opening, closing and focus
 * can be tried by hand. Some dialogs are written in place as components, while others are opened
 * by calling functions from the useGlobalDialog and useAlert hooks, which have to be called inside
 * a component. The alert functions answer with a promise of a boolean, and one helper turns that
 * into text on the page. Nothing is really renamed, deleted or published: slow work is imitated
 * with timers.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { AlertDialogTrigger } from "@/client/kit/overlays/alert-dialog";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from "@/client/kit/overlays/dialog";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";

/**
 * Thirty paragraphs make the second dialog taller than most windows, which is what shows whether
 * its content scrolls while the footer stays in reach. The third button has no dialog in this
 * markup: it passes a text, a title and a description to showDialog. The last message box leaves
 * out the icon on purpose, to show that the text then moves to the left edge.
 */
function Dialogs() {
  const { showDialog } = useGlobalDialog();
  return (
    <>
      <Specimen
        title="Dialog"
        note="Escape, the cross and a press outside close it; focus returns to the button."
      >
        <Dialog>
          <DialogTrigger variant="outline">Rename canvas</DialogTrigger>
          <RenameContent />
        </Dialog>
        <Dialog>
          <DialogTrigger variant="outline">Long text</DialogTrigger>
          <DialogContent>
            <DialogHeader>
              <DialogTitle>What's new</DialogTitle>
              <DialogDescription>Thirty small things.</DialogDescription>
            </DialogHeader>
            {Array.from({ length: 30 }, (_, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the lines never change.
              <p key={index}>Line {index + 1}: the content scrolls, the buttons stay.</p>
            ))}
            <DialogFooter>
              <DialogClose variant="primary">Done</DialogClose>
            </DialogFooter>
          </DialogContent>
        </Dialog>
        <Button
          variant="outline"
          size="sm"
          onClick={() =>
            showDialog("Allow the microphone in the system's settings.", {
              title: "Unable to record audio",
              description: "Korvel can't hear the microphone.",
            })
          }
        >
          The window's own dialog
        </Button>
      </Specimen>
      <Specimen title="From a menu" note="Closing the dialog brings focus back to the menu's button.">
        <MenuWithDialog />
      </Specimen>
      <Specimen title="Confirmations">
        <Confirmations />
      </Specimen>
      <Specimen
        title="Confirmation with a choice"
        note="It stays open and locked while the folder is deleted."
      >
        <ConfirmationWithChoice />
      </Specimen>
      <Specimen title="One over the other" note="Escape and the buttons close the upper one only.">
        <DialogWithAlert />
      </Specimen>
      <Specimen title="Message boxes" className="max-w-xl flex-col">
        <Alert>
          <Icon name="IconCircleInfo" />
          <AlertTitle>The calendar is connected</AlertTitle>
          <AlertDescription>Meetings of the next seven days appear on your home page.</AlertDescription>
        </Alert>
        <Alert variant="destructive">
          <Icon name="IconTriangleExclamation" />
          <AlertTitle>The import stopped</AlertTitle>
          <AlertDescription>Three notes could not be read.</AlertDescription>
        </Alert>
        <Alert variant="note">
          <Icon name="IconCircleInfo" />
          <AlertDescription>
            Korvel borrows the permissions of whoever triggers this automation. It can only reach what that
            person has connected.
          </AlertDescription>
        </Alert>
        <Alert variant="warning">
          <Icon name="IconTriangleExclamation" />
          <AlertTitle>The connection ends tomorrow</AlertTitle>
          <AlertDescription>Sign in again to keep it.</AlertDescription>
        </Alert>
        <Alert>
          <AlertTitle>Without an icon</AlertTitle>
          <AlertDescription>Title and description stand flush left.</AlertDescription>
        </Alert>
      </Specimen>
    </>
  );
}

/**
 * Must be rendered inside a Dialog, because its content and close buttons belong to the
 * surrounding one. That lets the plain dialog and the one opened from a menu share it. The input
 * is uncontrolled and nobody reads it, so Rename and Cancel both just close.
 */
function RenameContent() {
  return (
    <DialogContent>
      <DialogHeader>
        <DialogTitle>Rename canvas</DialogTitle>
        <DialogDescription>Everyone with access sees the new name.</DialogDescription>
      </DialogHeader>
      <input
        aria-label="Name"
        defaultValue="Launch plan"
        className="h-8 rounded-md border border-border-strong bg-background px-2.5 text-sm"
      />
      <DialogFooter>
        <DialogClose variant="outline">Cancel</DialogClose>
        <DialogClose variant="primary">Rename</DialogClose>
      </DialogFooter>
    </DialogContent>
  );
}

/**
 * Dialog wraps the menu so that the trigger inside the menu and the content outside it belong to
 * the same dialog. RenameContent must stay outside DropdownMenuContent: inside, it would depend on
 * a popup that goes away when an item is chosen. The render prop makes one element both menu item
 * and dialog trigger, which avoids a button nested in an item.
 */
function MenuWithDialog() {
  return (
    <Dialog>
      <DropdownMenu>
        <DropdownMenuTrigger variant="outline">Canvas</DropdownMenuTrigger>
        <DropdownMenuContent>
          <DialogTrigger render={<DropdownMenuItem />}>
            <Icon name="IconPencil" />
            Rename…
          </DialogTrigger>
        </DropdownMenuContent>
      </DropdownMenu>
      <RenameContent />
    </Dialog>
  );
}

/**
 * Three kinds of alert share one line of output, so the text after the buttons always belongs to
 * the question answered last.
 */
function Confirmations() {
  const { showAlert, showConfirmAlert, showDestructiveAlert } = useAlert();
  const [answer, setAnswer] = useState("");
  // Takes the promise rather than a finished answer, so the old text stays until the reader
  // decides. True gives "Confirmed" and false gives "Cancelled". The text lands in a span with the
  // status role, which lets screen readers announce it; the same answer twice in a row changes
  // nothing there.
  const report = async (question: Promise<boolean>) =>
    setAnswer((await question) ? "Confirmed" : "Cancelled");
  return (
    <>
      <Button
        variant="outline"
        size="sm"
        onClick={() => report(showAlert("The export is ready", { description: "We sent you the link." }))}
      >
        Information
      </Button>
      <Button
        variant="outline"
        size="sm"
        onClick={() =>
          report(
            showConfirmAlert("Publish this automation?", {
              description: "Everyone in Northwind can run it.",
              confirmShortcut: "mod-enter",
              secondaryShortcut: "backspace",
            }),
          )
        }
      >
        With shortcuts
      </Button>
      <Button
        variant="outline"
        size="sm"
        onClick={() =>
          report(
            showDestructiveAlert("Delete “Launch plan”?", {
              description: "This action cannot be undone.",
              confirmPendingLabel: "Deleting",
              // Settles after a second and a half, long enough to see the pending label. Because
              // the promise itself is returned, the alert can tell when the work is over.
              onConfirm: () => new Promise((resolve) => setTimeout(resolve, 1500)),
            }),
          )
        }
      >
        Destructive, takes a moment
      </Button>
      <span role="status" className="text-muted-foreground text-sm">
        {answer}
      </span>
    </>
  );
}

/**
 * The dialog is controlled from here, since it has to outlast the press on its confirm button and
 * close only when the work is done.
 */
function ConfirmationWithChoice() {
  const [isOpen, setIsOpen] = useState(false);
  const [isDeleting, setIsDeleting] = useState(false);
  // Decides the description as well as the switch: on, the canvases go with the folder; off, they
  // move to the root level. It isn't reset on closing, so the dialog opens again with the last
  // choice.
  const [withCanvases, setWithCanvases] = useState(false);
  // The order matters. Locking comes before the wait, so the choice can't change and a second
  // press can't start while the deletion runs. Both updates after the wait are batched into one
  // render, so the dialog isn't seen unlocked before it closes.
  const confirm = async () => {
    setIsDeleting(true);
    await new Promise((resolve) => setTimeout(resolve, 1500));
    setIsDeleting(false);
    // With staysOpen set, closing after a confirmation is left to this line.
    setIsOpen(false);
  };
  // While isDeleting is true, the label reads "Deleting...", the dialog is locked and the switch
  // is disabled. All three follow the one flag, so they can't disagree.
  return (
    <ConfirmDialog
      open={isOpen}
      onOpenChange={setIsOpen}
      trigger={
        <AlertDialogTrigger render={<Button variant="outline" size="sm" />}>Delete folder</AlertDialogTrigger>
      }
      title="Delete “Product”?"
      description={withCanvases ? "Its canvases go with it." : "Its canvases move to the root level."}
      confirmLabel={isDeleting ? "Deleting..." : "Delete"}
      variant="destructive"
      staysOpen
      isLocked={isDeleting}
      onConfirm={confirm}
    >
      <Label className="justify-between">
        Delete its canvases, too
        <Switch checked={withCanvases} onCheckedChange={setWithCanvases} disabled={isDeleting} />
      </Label>
    </ConfirmDialog>
  );
}

/**
 * The alert is opened by a function call from within the open dialog, which puts two layers on the
 * screen at once. Its answer is dropped, so confirming deletes nothing and leaves the dialog below
 * as it was. No options are passed, which also shows the alert with a title alone.
 */
function DialogWithAlert() {
  const { showDestructiveAlert } = useAlert();
  return (
    <Dialog>
      <DialogTrigger variant="outline">Alert over a dialog</DialogTrigger>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>Saved view</DialogTitle>
          <DialogDescription>“Open questions” is shared with nobody.</DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button
            variant="destructiveSubtle"
            size="sm"
            onClick={() => showDestructiveAlert("Delete this view?")}
          >
            Delete it
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

export default { title: "Dialogs and alerts", order: 3, view: Dialogs };
