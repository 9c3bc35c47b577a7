/*
 * Puts two buttons in the top bar that open one and the same drawer, which holds the whole folder
 * sidebar. Which button was pressed isn't kept: the state is just open or closed, and the drawer
 * itself can change it through onOpenChange.
 */
import { useState } from "react";
import type { Folder } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Drawer, DrawerContent, DrawerTitle } from "@/client/kit/panels/drawer";
import { FolderSidebar } from "./folder-sidebar";

/**
 * The label serves as the React key too, so labels have to differ.
 */
const BUTTONS = [
  { label: "Share", analyticsId: "folder-topbar-share" },
  { label: "Resources", analyticsId: "folder-topbar-resources" },
];

/** Bring the folder's sidebar where there is no room for it beside the lists. */
export function FolderDrawerButtons({ folder }: { readonly folder: Folder }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      {BUTTONS.map(({ label, analyticsId }) => (
        <Button
          key={label}
          variant="secondary"
          size="xs"
          aria-haspopup="dialog"
          analyticsId={analyticsId}
          analyticsCategory="folder-topbar"
          onClick={() => setIsOpen(true)}
        >
          {label}
        </Button>
      ))}
      <Drawer direction="right" open={isOpen} onOpenChange={setIsOpen}>
        <DrawerContent className="w-[85vw] min-w-[280px] max-w-96">
          <DrawerTitle className="sr-only">Sharing and resources</DrawerTitle>
          <FolderSidebar folder={folder} />
        </DrawerContent>
      </Drawer>
    </>
  );
}
