import { type Access, accessState } from '@/platform/photos';

export class PermissionsUtil {
  static checkPhotoPermission(): Promise<PermissionState> {
    return accessState('photos');
  }

  /** False when all are refused for good; for any other the browser asks when it is used. */
  static async requestPermissions(permissions: Access[]): Promise<boolean> {
    const states = await Promise.all(permissions.map(accessState));
    return states.some((state) => state !== 'denied');
  }
}
