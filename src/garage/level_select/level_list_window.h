#pragma once

#include <memory>

#include "core/types/unique_id.h"
#include "ui/widget.h"

class ModeListItem;
struct PlayingMode;

// Holds the selected playing mode of the level selection, and shows it on its card.
class LevelListWindow final : public ui::Widget {
 public:
  using PlayingModePtr = std::shared_ptr<PlayingMode>;

  // Notes in the settings that the player has searched for this play or mode.
  static void SetMapPlayedKey(UniqueId id);

  const PlayingModePtr& Selected() const { return _selected; }
  // Tells the level selection, unless the mode is the selected one already.
  void SetSelected(PlayingModePtr mode);
  void OpenSetSelected(PlayingModePtr mode) { SetSelected(std::move(mode)); }
  // Without a selection it takes the mode that was played last.
  void RefreshItems(bool squad);

 private:
  void Wire(Wiring& w) override;
  void LevelSelected(ModeListItem& item);

  PlayingModePtr _selected;

  Ref<ModeListItem> _listItem;
  FIELDS(_listItem)
};
