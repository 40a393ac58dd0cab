import { brand, modelName } from 'expo-device';

/** What the phone says of itself. */
export const phoneBrand: string | null = brand;
export const phoneModel: string | null = modelName;
