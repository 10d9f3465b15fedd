/*
 * Draws the phone or starts the app, never both in one window.
 */
import { start } from '@/app/start'
import { drawPhone, isDesk } from '@/phone/desk'

if (isDesk()) drawPhone()
else void start()
