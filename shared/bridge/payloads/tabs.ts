export interface Tab {
  id: string;
  /** Path with its search, such as "/m/memo_1?chatId=chat_1". */
  path: string;
  /** The name of the tab's page or, as long as that isn't loaded, the text of the link that led there. */
  title?: string;
}

/** The tabs that one action closed, so that one action brings them back. */
export interface ClosedTabGroup {
  tabs: { tab: Tab; index: number; wasActive: boolean }[];
}

export interface TabsState {
  tabs: Tab[];
  activeTabId: string;
  /** Oldest first. */
  closedTabs: ClosedTabGroup[];
}

/** A tab and the pointer's place on the screen. */
export interface DraggedTab {
  tab: Tab;
  screenX: number;
  screenY: number;
}

/** The place inside the tab at which the pointer took it, in pixels of the page. */
export interface GrabOffset {
  grabOffsetX: number;
  grabOffsetY: number;
}

/** The tab's place on its page, to take its picture from. */
export interface DraggedTabPicture extends GrabOffset {
  rect: { x: number; y: number; width: number; height: number; radius: number };
}
