import { ErrorHandler, Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { FileService } from '@/shared/document/services/file.service';
import { choosePicture, NoPictureError, takePicture } from '@/tools/device/camera';
import { AlertService } from './alert.service';
import { LocalStorageService } from './local-storage.service';
import type { PictureTarget } from './picture-target';

/** Every new picture comes from here. The caller makes a record of the stored path it gets. */
@Injectable({ providedIn: 'root' })
export class CameraService {
  private readonly files = inject(FileService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly storage = inject(LocalStorageService);

  takeNewPicture(target: PictureTarget): Promise<string> {
    return this.newPictureHandler(takePicture, target);
  }

  newPictureFromLibrary(target: PictureTarget): Promise<string> {
    return this.newPictureHandler(choosePicture, target);
  }

  async keepPicture(location: string): Promise<string> {
    return this.files.getFileNameForSave(await this.files.copyFileToImageDirectory(location));
  }

  /** Judges a failure of the two above: a user who left the camera needs no message. */
  async handleError(error: unknown): Promise<void> {
    if (error instanceof NoPictureError) return;
    const title = this.translate.instant('Photo.ErrorOnNew') as string;
    await this.alerts.showAlert(title, this.alerts.describeFailure(error));
    this.errorHandler.handleError(error);
  }

  /** Should the app end meanwhile, its next start must know where the picture belongs. */
  private async newPictureHandler(
    getPicture: () => Promise<string>,
    target: PictureTarget,
  ): Promise<string> {
    await this.storage.setPictureTarget(target);
    return this.keepPicture(await getPicture());
  }
}
