/*
 * Imported by all controls from the library vant: the app's theme, and a module that turns mouse events into touch events, for desktop
 * browsers. Each control has its own file in this folder, so that it is downloaded only when it is first shown.
 */
import '@vant/touch-emulator'
import './kit.css'
