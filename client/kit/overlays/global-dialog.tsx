import { atom, useAtom, useSetAtom } from "jotai";
import type { ReactNode } from "react";
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from "./dialog";

export interface GlobalDialogOptions {
  title: string;
  description: string;
  className?: string;
  showCloseButton?: boolean;
}

export interface GlobalDialogState {
  isOpen: boolean;
  content: ReactNode;
  options: GlobalDialogOptions;
}

/** The window's one dialog for content of any view. It keeps its content after closing, for as long as it fades. */
export const globalDialogAtom = atom<GlobalDialogState>({
  isOpen: false,
  content: undefined,
  options: { title: "", description: "" },
});

/** Shows a dialog from a view that mounts none of its own; a second one takes the first one's place. */
export function useGlobalDialog() {
  const setDialog = useSetAtom(globalDialogAtom);
  return {
    showDialog: (content: ReactNode, options: GlobalDialogOptions = { title: "", description: "" }) =>
      setDialog({ isOpen: true, content, options }),
    closeDialog: () => setDialog((dialog) => ({ ...dialog, isOpen: false })),
  };
}

/** Shows the window's one dialog. Mounted once. */
export function DialogHost() {
  const [{ isOpen, content, options }, setDialog] = useAtom(globalDialogAtom);
  return (
    <Dialog open={isOpen} onOpenChange={() => setDialog((dialog) => ({ ...dialog, isOpen: false }))}>
      <DialogContent showCloseButton={options.showCloseButton} className={options.className}>
        <DialogHeader>
          <DialogTitle>{options.title}</DialogTitle>
          <DialogDescription>{options.description}</DialogDescription>
        </DialogHeader>
        <div>{content}</div>
      </DialogContent>
    </Dialog>
  );
}
