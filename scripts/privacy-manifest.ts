import type { ExpoConfig } from 'expo/config';

/** Groups of Apple's list that hold what the privacy policy names under "The data we process". */
const COLLECTED = [
  'Name',
  'EmailAddress',
  'UserID',
  'OtherFinancialInfo',
  'PhotosorVideos',
  'OtherUserContent',
  'OtherDiagnosticData', // The server's logs, and how often the AI assistant is used.
];

/** What the iPhone's store shows about the app's use of data; it has to say what the privacy policy says. */
export const PRIVACY_MANIFEST: NonNullable<ExpoConfig['ios']>['privacyManifests'] = {
  NSPrivacyTracking: false,
  NSPrivacyTrackingDomains: [],
  NSPrivacyCollectedDataTypes: COLLECTED.map((group) => ({
    NSPrivacyCollectedDataType: `NSPrivacyCollectedDataType${group}`,
    NSPrivacyCollectedDataTypeLinked: true,
    NSPrivacyCollectedDataTypeTracking: false,
    NSPrivacyCollectedDataTypePurposes: ['NSPrivacyCollectedDataTypePurposeAppFunctionality'],
  })),
};
