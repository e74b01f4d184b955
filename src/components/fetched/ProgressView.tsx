/** The spinner of dialogs and pictures; it looks like that of screens. */
export { LoadingView as ProgressView } from './LoadingView';
