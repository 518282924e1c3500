export { default as ownStorage } from '@react-native-async-storage/async-storage';
