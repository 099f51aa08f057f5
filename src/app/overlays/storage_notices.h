#pragma once

#include <set>

#include "ui/widget.h"

namespace engine {
struct StorageTrouble;
}

// Tells the player about trouble with the saved game and the settings. A strip stays on the screen
// for as long as saving fails, and a dialog tells once of each file that was found damaged.
class StorageNotices final : public ui::Widget {
 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  Routine Watch();
  void Refresh();
  void ShowDamage(const StorageTrouble& trouble);

  // The damaged files that the dialog has already named.
  std::set<std::string> _told;

  Ref<SceneObject> _unsaved, _damage;
  Ref<Text> _unsavedReason, _damageTitle, _damageAdvice, _damagedFile;
  FIELDS(_unsaved, _damage, _unsavedReason, _damageTitle, _damageAdvice, _damagedFile)
};
