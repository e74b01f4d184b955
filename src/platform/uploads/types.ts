/** A file that the person picked or took, as the form of an upload wants it. */
export interface PickedFile {
  uri: string;
  /** "image/jpg" */
  type: string;
  name: string;
}

export interface Uploads {
  /** Adds a file to a form that is to be sent. */
  append(form: FormData, field: string, file: PickedFile): Promise<void>;
}
