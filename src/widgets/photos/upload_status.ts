/** Where a screen stands with uploading its photos, or its records, all at once. */
export enum UploadStatus {
  idle,
  running,
  /** The result is shown. */
  finished,
}
