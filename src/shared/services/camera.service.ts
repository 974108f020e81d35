import { ErrorHandler, Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { FileService } from '@/shared/document/services/file.service';
import { choosePicture, NoPictureError, takePicture } from '@/tools/device/camera';
import { AlertService } from './alert.service';

/** Every new picture comes from here. The caller makes a record of the stored path it gets. */
@Injectable({ providedIn: 'root' })
export class CameraService {
  private readonly files = inject(FileService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly errorHandler = inject(ErrorHandler);

  takeNewPicture(): Promise<string> {
    return this.newPictureHandler(takePicture());
  }

  newPictureFromLibrary(): Promise<string> {
    return this.newPictureHandler(choosePicture());
  }

  /** Judges a failure of the two above: a user who left the camera needs no message. */
  async handleError(error: unknown): Promise<void> {
    if (error instanceof NoPictureError) return;
    const title = this.translate.instant('Photo.ErrorOnNew') as string;
    await this.alerts.showAlert(title, error instanceof Error ? error.message : String(error));
    this.errorHandler.handleError(error);
  }

  private async newPictureHandler(picture: Promise<string>): Promise<string> {
    const copy = await this.files.copyFileToImageDirectory(await picture);
    return this.files.getFileNameForSave(copy);
  }
}
