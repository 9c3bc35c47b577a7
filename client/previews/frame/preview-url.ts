/** Where a page stands that the service drew for a preview frame. */
export interface PreviewUrlResult {
  readonly url: string;
  /** Apps reach their data by these two. */
  readonly appId?: string;
  readonly bridgeNonce?: string;
  /** Stands for the app's revision and rules when the address was given out. */
  readonly runtimeToken?: string | null;
}
