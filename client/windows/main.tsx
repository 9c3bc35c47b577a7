/*
 * Boots the main window in the root element, and does nothing without one.
 */
import "@/client/styles/global.css";
import { bootMainWindow } from "@/client/shell/boot/boot-main-window";

const container = document.getElementById("root");
if (container) void bootMainWindow(container);
