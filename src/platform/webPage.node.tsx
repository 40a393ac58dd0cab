import { Text } from 'react-native';
import type { WebPageProps } from './webPageTypes';

export const WebPage = ({ url }: WebPageProps) => <Text>{url}</Text>;
