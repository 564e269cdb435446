export { baseinfoService } from './baseinfoService'
export { sysConfigService } from './sysConfigService'
export { user } from './user'
