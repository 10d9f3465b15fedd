/*
 * What every control of the kit (vant) needs: the app's theme, and touches made from the mouse for the drawn
 * phone on a desk. Each control has a file here that imports this one and is itself fetched when first shown.
 */
import '@vant/touch-emulator'
import './kit.css'
