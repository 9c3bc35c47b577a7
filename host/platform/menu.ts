/** Menu entries that the system names, translates and carries out itself. */
export type StandardMenuItem =
  | "about"
  | "services"
  | "hide-others"
  | "show-all"
  | "quit"
  | "reload"
  | "force-reload"
  | "toggle-developer-tools"
  | "actual-size"
  | "toggle-full-screen"
  | "minimize"
  | "zoom"
  | "bring-all-to-front"
  | "edit-menu";

export type MenuItem =
  | { readonly kind: "separator" }
  | { readonly kind: "standard"; readonly item: StandardMenuItem }
  | { readonly kind: "menu"; readonly label: string; readonly items: readonly MenuItem[] }
  | {
      readonly kind: "command";
      readonly label: string;
      readonly run?: () => void;
      /** Keys such as "Shift+CmdOrCtrl+N". */
      readonly accelerator?: string;
      /** True unless given. */
      readonly enabled?: boolean;
      /** Given: the item is a check box. */
      readonly checked?: boolean;
    };
