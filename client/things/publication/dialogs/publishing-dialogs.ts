export { PublicationHistoryDialog } from "@/client/things/publication/dialogs/history/publication-history-dialog";
export { PublishDialog } from "@/client/things/publication/dialogs/publish/publish-dialog";
export { UnpublishDialog } from "./unpublish-dialog";
