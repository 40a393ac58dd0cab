import type { Ref } from 'react';
import type { Text } from 'react-native';

/** The phone makes a text smaller by itself where `adjustsFontSizeToFit` asks for it. */
export const fitText: Ref<Text> | undefined = undefined;
