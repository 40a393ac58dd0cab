import { Text } from 'react-native';

export const PagePreview = ({ html }: { html: string }) => <Text>{html}</Text>;
