import "@/client/styles/global.css";
import { bootSecondaryWindow } from "@/client/shell/boot/secondary/boot-secondary-window";
import { UnbuiltWindowPage } from "./unbuilt-window-page";

const container = document.getElementById("root");
if (container) void bootSecondaryWindow(container, { windowType: "global-ask", Page: UnbuiltWindowPage });
