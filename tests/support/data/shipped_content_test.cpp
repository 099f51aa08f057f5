/*
 * Installs the shipped catalogue, and returns the current one even when a failure has been
 * recorded.
 */
#include "support/data/shipped_content_test.h"

Catalogue& InstallShippedContent() {
  if (const Expected<> installed = InstallShippedCatalogue(); !installed)
    ADD_FAILURE() << installed.error();
  return Catalogue::Current();
}
