/*
 * Polls for storage trouble twice a second and turns it into widget state. Every pass works out
 * the strip afresh, while the damage dialog holds its text: it opens for one trouble and keeps the
 * others waiting until Continue hides it.
 */
#include "app/overlays/storage_notices.h"

#include "engine/canvas/text/text.h"
#include "engine/storage/files.h"
#include "engine/storage/stored_file.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_key.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(StorageNotices);

void StorageNotices::Wire(Wiring& w) {
  w.Control("Continue", [this] { _damage->SetActive(false); });
  w.StartsHidden(_unsaved);
  w.StartsHidden(_damage);
}

void StorageNotices::OnStart() { Start(Watch()); }

// The wait stands in the loop's step, so the first refresh runs before the first pause.
Routine StorageNotices::Watch() {
  for (;; co_await RealSeconds{0.5}) Refresh();
}

void StorageNotices::Refresh() {
  bool unsaved = false;
  for (const StorageTrouble& trouble : StoredFile::TroublesIn(Service<Folders>().data)) {
    if (trouble.kind == StorageTrouble::Kind::Unsaved) {
      unsaved = true;
      // With several unsaved files, the last one listed gives the reason shown.
      _unsavedReason->SetText(trouble.detail);
    } else if (!_damage->ActiveSelf() && _told.insert(trouble.detail).second) {
      // The open dialog is tested before the insert into `_told`. A trouble that finds it open is
      // therefore not recorded, and gets its turn in a later pass.
      ShowDamage(trouble);
    }
  }
  _unsaved->SetActive(unsaved);
}

void StorageNotices::ShowDamage(const StorageTrouble& trouble) {
  const bool restored = trouble.kind == StorageTrouble::Kind::Restored;
  const bool settings = trouble.file.stem() == "settings";
  const LocalizationKey title = settings ? "storage.settingsDamaged" : "storage.gameDamaged";
  const LocalizationKey loss = settings ? "storage.settingsLost" : "storage.gameLost";
  _damageTitle->SetText(title.GetLocalized());
  // A restored file gets the same advice whether it holds the settings or the game, so then just
  // the title tells them apart.
  _damageAdvice->SetText((restored ? LocalizationKey("storage.restored") : loss).GetLocalized());
  _damagedFile->SetText(trouble.detail);
  _damage->SetActive(true);
}
