import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { matchesSearch, noName } from '@/tools/record-texts';

/** The category under which form templates are offered. */
@Entity({ name: 'activityGroup' })
export class ActivityGroupEntity extends EntityBaseModel {
  @TextColumn()
  activityGroupNo?: string | null;

  @TextColumn()
  name?: string | null;

  @TextColumn()
  helpDescription?: string | null;

  get noName(): string {
    return noName(this.activityGroupNo, this.name);
  }

  matches({ search }: { search?: string | null }): boolean {
    return this.matchesText(search);
  }

  matchesText(search: string | null | undefined): boolean {
    return matchesSearch(search, this.activityGroupNo, this.name);
  }
}
