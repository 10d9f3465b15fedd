import SparkMD5 from 'spark-md5'

/** Passwords leave the phone only as their MD5 digest, which the server stores. */
export const encryptPassword = (value = '') => SparkMD5.hash(value)
