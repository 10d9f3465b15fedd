import 'vant/es/picker/style'
import './setup'

export { default } from 'vant/es/picker'
