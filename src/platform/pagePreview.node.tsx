import { Text } from 'react-native';

export const PagePreview = ({ html }: { title: string; html: string }) => <Text>{html}</Text>;
