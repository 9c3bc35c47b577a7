export { PublicationHistoryDialog } from "./history/publication-history-dialog";
export { PublishDialog } from "./publish/publish-dialog";
export { UnpublishDialog } from "./unpublish-dialog";
