export { createSha256 } from './sha256.web';
