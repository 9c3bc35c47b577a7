import { desktopHost } from "@/client/testing/desktop-host";

// Runs in a page before the page's own code: it takes the browser for the desktop client, and finds somebody signed in.
declare const accessToken: string;

desktopHost.answer("get-access-token", () => accessToken);
