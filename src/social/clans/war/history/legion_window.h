#pragma once

#include "core/types/unique_id.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class ClanWarList;

// The last wars of any clan. To open it:
//   App::ScreenManager()->ShowScreen(Screens::LegionScreen);
//   ui::Get<LegionWindow>()->Init(clanId);
class LegionWindow final : public GameScreen::Window {
 public:
  void Init(UniqueId clanId);

 private:
  Ref<ClanWarList> _wars;
  FIELDS_AND(GameScreen::Window, _wars)
};

// The same list for the player's own clan, inside its page.
class ClanWarHistoryWindow final : public GameScreen::Window {
 public:
  void SetupClanId(UniqueId clanId);
  void Close() { Back(); }

 private:
  void OnEnabled() override;

  UniqueId _clanId;

  Ref<ClanWarList> _wars;
  FIELDS_AND(GameScreen::Window, _wars)
};

namespace Screens {
inline const ui::ScreenKey LegionScreen{
    "LegionScreen", ui::Windows<LegionWindow>(), {.title = "clanWar.history", .fullScreen = true}};
}
