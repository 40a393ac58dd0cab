import { registerRootComponent } from 'expo';
import { Launch } from './src/Launch';

registerRootComponent(Launch);
