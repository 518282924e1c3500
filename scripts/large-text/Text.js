import Text from 'react-native-web/dist/exports/Text';

import { enlarged } from './scale';

export default function LargeText(props) {
  return <Text {...props} style={enlarged(props)} />;
}
