import SparkMD5 from 'spark-md5'

/** Returns the MD5 hash of a password. The server receives and stores only the hash. */
export const encryptPassword = (value = '') => SparkMD5.hash(value)
