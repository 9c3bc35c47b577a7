export interface Tab {
  id: string;
  /** Path with its search, such as "/m/memo_1?chatId=chat_1". */
  path: string;
  /** What the page there called itself, or the link that leads there, for as long as the page isn't loaded. */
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

/** Where inside the tab the pointer took it, in page pixels. */
export interface GrabOffset {
  grabOffsetX: number;
  grabOffsetY: number;
}

/** The tab's place on its page, to take its picture from. */
export interface DraggedTabPicture extends GrabOffset {
  rect: { x: number; y: number; width: number; height: number; radius: number };
}
