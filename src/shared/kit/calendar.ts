import 'vant/es/calendar/style'
import './setup'

export { default } from 'vant/es/calendar'
