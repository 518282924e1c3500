// An address that is no screen leads home, like every other way that ends nowhere.
export { default } from './index';
