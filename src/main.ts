import { drawPhone, isDesk } from '@/phone/desk'

if (isDesk()) drawPhone()
else void import('@/app/start').then(({ start }) => start())
