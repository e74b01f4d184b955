export { ownModules, written } from './recorded';
