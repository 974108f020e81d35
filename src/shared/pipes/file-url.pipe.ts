import { inject, Pipe, type PipeTransform, SecurityContext } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';

/** An address that an image, a frame or a document view may load. One that would run as a script stays blocked. */
@Pipe({ name: 'fileUrl' })
export class FileUrlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(address: string): SafeResourceUrl {
    const harmless = this.sanitizer.sanitize(SecurityContext.URL, address) ?? '';
    return this.sanitizer.bypassSecurityTrustResourceUrl(harmless);
  }
}
