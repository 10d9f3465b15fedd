/*
 * Builds the URL of a unit test PNG from its bare name.
 */
import { getOssImageUrl } from '@/http/hosts'

export const testPicture = (name: string) => getOssImageUrl(`/images/unit-test/${name}.png`)
