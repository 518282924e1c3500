import TextInput from 'react-native-web/dist/exports/TextInput';

import { enlarged } from './scale';

export default Object.assign((props) => <TextInput {...props} style={enlarged(props)} />, TextInput);
