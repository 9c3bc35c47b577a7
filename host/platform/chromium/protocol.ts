/** The part of the browser's debugging protocol that the desktop windows use. */

export interface ProtocolCommands {
  "Browser.close": [undefined, undefined];
  "Browser.getWindowForTarget": [{ targetId: string }, { windowId: number; bounds: BrowserBounds }];
  "Browser.getWindowBounds": [{ windowId: number }, { bounds: BrowserBounds }];
  "Browser.setWindowBounds": [{ windowId: number; bounds: Partial<BrowserBounds> }, undefined];
  "Browser.setPermission": [
    { permission: { name: string }; setting: "granted" | "denied" | "prompt"; origin?: string },
    undefined,
  ];
  "Emulation.getScreenInfos": [undefined, { screenInfos: ScreenInfo[] }];
  "Emulation.setFocusEmulationEnabled": [{ enabled: boolean }, undefined];
  "Fetch.continueRequest": [
    { requestId: string; url?: string; headers?: { name: string; value: string }[] },
    undefined,
  ];
  "Fetch.enable": [{ patterns: { urlPattern: string; resourceType?: string }[] }, undefined];
  "Fetch.failRequest": [{ requestId: string; errorReason: string }, undefined];
  "Input.dispatchKeyEvent": [
    {
      /**
       * Unlike the protocol's keyDown, a rawKeyDown enters no text by itself.
       */
      type: "rawKeyDown" | "keyUp";
      key: string;
      code: string;
      windowsVirtualKeyCode: number;
      /**
       * A bit field: 1 for Alt, 2 for Control, 4 for Meta and 8 for Shift, so Control with Shift
       * is 10.
       */
      modifiers: number;
    },
    undefined,
  ];
  "Page.addScriptToEvaluateOnNewDocument": [{ source: string }, undefined];
  "Page.bringToFront": [undefined, undefined];
  "Page.captureScreenshot": [
    {
      format: "png";
      clip?: { x: number; y: number; width: number; height: number; scale: number };
    },
    { data: string },
  ];
  "Page.enable": [undefined, undefined];
  "Page.handleJavaScriptDialog": [{ accept: boolean; promptText?: string }, undefined];
  "Page.navigate": [{ url: string }, { errorText?: string }];
  "Page.reload": [undefined, undefined];
  "Page.resetNavigationHistory": [undefined, undefined];
  "Runtime.addBinding": [{ name: string }, undefined];
  "Runtime.enable": [undefined, undefined];
  "Runtime.evaluate": [
    { expression: string; awaitPromise?: boolean; returnByValue?: boolean; userGesture?: boolean },
    {
      /**
       * Carries plain data when the call asked for returnByValue, and is absent when the script
       * gave undefined.
       */
      result: { value?: unknown };
      /**
       * A script that throws still gets an ordinary reply, so a caller has to look here to notice
       * the failure.
       */
      exceptionDetails?: { text: string; exception?: { description?: string } };
    },
  ];
  "Runtime.runIfWaitingForDebugger": [undefined, undefined];
  "Target.closeTarget": [{ targetId: string }, undefined];
  "Target.createTarget": [{ url: string; newWindow?: boolean }, { targetId: string }];
  "Target.setAutoAttach": [
    { autoAttach: boolean; waitForDebuggerOnStart: boolean; flatten: boolean },
    undefined,
  ];
}

/**
 * The parameters that come with each event, by its name; undefined stands where none are used.
 */
export interface ProtocolEvents {
  "Fetch.requestPaused": {
    /**
     * Names the held request when it is continued or failed. Until one of the two is sent, the
     * request stays held.
     */
    requestId: string;
    request: { url: string; headers: Record<string, string> };
    /**
     * Compared with the main frame's id in answerRequest, so that a document loading in an
     * embedded frame isn't taken for the page leaving.
     */
    frameId: string;
    resourceType: string;
  };
  "Inspector.targetCrashed": undefined;
  "Page.domContentEventFired": undefined;
  "Page.frameNavigated": {
    /**
     * The main frame has no parentId. The url comes without its fragment, and unreachableUrl is
     * set when the load failed and an error page stands in its place.
     */
    frame: { id: string; parentId?: string; url: string; urlFragment?: string; unreachableUrl?: string };
  };
  "Page.javascriptDialogOpening": { type: "alert" | "confirm" | "prompt" | "beforeunload" };
  "Page.loadEventFired": undefined;
  "Page.navigatedWithinDocument": { frameId: string; url: string };
  "Page.windowOpen": { url: string };
  "Runtime.bindingCalled": { name: string; payload: string; executionContextId: number };
  "Runtime.executionContextCreated": {
    /**
     * A frame can have several contexts; isDefault tells the page's own from isolated ones, which
     * share the document but not the globals.
     */
    context: { id: number; origin: string; auxData?: { frameId?: string; isDefault?: boolean } };
  };
  "Target.attachedToTarget": {
    /**
     * With a flattened attachment, messages to and from this target carry this id.
     */
    sessionId: string;
    targetInfo: { targetId: string; type: string; url: string; openerId?: string };
  };
  /** The page closed, or the browser ended without closing it. */
  "Target.detachedFromTarget": { sessionId: string; hasBrowserEnded?: boolean };
}

/**
 * A state other than normal can't be set together with a position or size; the Partial in
 * Browser.setWindowBounds lets a caller leave those out.
 */
export interface BrowserBounds {
  left: number;
  top: number;
  width: number;
  height: number;
  windowState: "normal" | "minimized" | "maximized" | "fullscreen";
}

export interface ScreenInfo {
  left: number;
  top: number;
  width: number;
  height: number;
  /**
   * The avail values describe the part of the screen that the system's own bars leave free.
   */
  availLeft: number;
  availTop: number;
  availWidth: number;
  availHeight: number;
  devicePixelRatio: number;
  isPrimary: boolean;
  id: string;
}
