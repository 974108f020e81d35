import { Injectable, inject } from '@angular/core';
import { HttpCustomError } from '@/errors/http-custom-error';
import type { HttpError } from '@/errors/http-error';
import type { RequestFailure } from '@/shared/api/request-failure';
import { PictureApiService } from '@/shared/document/services/picture-api.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { format } from '@/tools/texts';
import type { JobEntity } from '../model/job.entity';

interface JobSubmitAnswer {
  jobGuid?: string | null;
}

@Injectable({ providedIn: 'root' })
export class JobApiService extends PictureApiService<JobEntity> {
  protected readonly apiControllerName = 'Jobs';
  protected readonly entityNameKey = 'Job.Job';
  protected readonly searchColumnsForEntity = [];
  protected readonly documentPrefix = 'JobDocument';
  protected readonly imageArea = 'Job';

  private readonly userRights = inject(UserRightService);

  /** Answers with the guid that the server gave the job, if it gave one. */
  async postAppSubmit(
    job: JobEntity,
    unitNo?: string | null,
    needsAnswer = false,
  ): Promise<string | undefined> {
    const path = 'Jobs/appSubmit';
    const answer = await this.submit<JobSubmitAnswer | JobSubmitAnswer[] | null>(path, job, unitNo);
    const taken = Array.isArray(answer) ? answer[0] : answer;
    if (!taken && needsAnswer) throw this.describeRefusal(answer, path);
    return taken?.jobGuid || undefined;
  }

  /** It changes when the server changes one of the unit's job lists. */
  postAppRequestChecksum(unitNoScope?: string | null): Promise<string> {
    return this.post('Jobs/appRequest/checksum', null, unitNoScope);
  }

  /** The address of something below the server's jobs. */
  buildUrl(subPath: string): string {
    return this.apiService.buildUrl(`Jobs/${subPath}`);
  }

  override getHttpError(failure: RequestFailure, url: string): HttpError {
    const missing = failure.status === 403 && this.findMissingRight(url);
    if (!missing) return super.getHttpError(failure, url);
    const message = format(this.translate('UserRightErrors.GenericError'), [
      this.translate(missing),
    ]);
    return new HttpCustomError(message, url);
  }

  private findMissingRight(url: string): string | undefined {
    if (url.includes('appSubmit') && !this.userRights.haveCreateRunOnceJobUserRights()) {
      return 'UserRightErrors.Job_CreateRunOnce';
    }
    return this.userRights.haveCreateRunOnceJobUpdate() ? undefined : 'UserRightErrors.Job_Update';
  }
}
