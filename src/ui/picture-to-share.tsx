export { Picture as PictureToShare } from './picture';
