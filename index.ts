/*
 * Registers App as the root once the engine module has loaded.
 */
import { registerRootComponent } from 'expo';
import { App } from './src/App';
import './src/engine';

registerRootComponent(App);
