import { Injectable } from '@angular/core';
import { HttpCustomError } from '@/errors/http-custom-error';
import type { HttpError } from '@/errors/http-error';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { RequestFailure } from '@/shared/api/request-failure';
import type { SearchCriteria } from '@/shared/api/search/search-definition';
import { getReferenceLink } from '@/tools/links.helper';
import type { GuidReference, UserEntity } from '../model/user.entity';

const USER_UNITS_LINK_KEY = 'Units';

@Injectable({ providedIn: 'root' })
export class UserApiService extends ApiBaseService<UserEntity> {
  protected readonly apiControllerName = 'Users';
  protected readonly entityNameKey = 'User.User';
  protected readonly searchColumnsForEntity = ['Name', 'UserNo'];
  protected override readonly searchCriteriaForEntity: SearchCriteria[] = [
    { field: 'Inactive', operator: 'Equals', values: [false] },
  ];

  getUser(userNo: string): Promise<UserEntity> {
    return this.requireByID(userNo);
  }

  /** The units on which the user may work; none when the server names no link to them. */
  async getUserUnits({ links }: UserEntity): Promise<GuidReference[]> {
    const link = getReferenceLink(links, USER_UNITS_LINK_KEY);
    return link ? this.apiService.expectList(await this.getReferences<GuidReference[]>(link)) : [];
  }

  override getHttpError(failure: RequestFailure, url: string): HttpError {
    return failure.status === 403
      ? new HttpCustomError(this.translate('UserRightErrors.NoAccess'), url)
      : super.getHttpError(failure, url);
  }
}
