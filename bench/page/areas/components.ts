/*
 * Brings up the component search through the side menu and waits for its info element; `search`
 * needs that screen's input, and text in lower case.
 */
import { NavigationService } from '@/tools/navigation.service';
import { search, shown } from '../frames';
import { Measurements } from '../measurements';

export class ComponentMeasurements extends Measurements {
  async openSearch() {
    await this.get(NavigationService).NavigateSideMenu('MoveComponentSearch');
    await shown(() => !!document.querySelector('component-search oxa-search-info'));
  }

  /** Ends when hits are on screen. */
  search(text: string) {
    return search('component-search', '.record-row', text);
  }
}
