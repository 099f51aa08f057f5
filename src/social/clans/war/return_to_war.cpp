// A clan battle counts for the clan's war. So it leads the player back to the war's page, and not
// to the garage.
#include "app/managers.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "ui/screen_manager.h"

namespace {

class ReturnToWar final : public Component {
  void OnCreated() override {
    App::BattleSceneLoaded().Bind(this, [this](const Def<PlayData>& battle) {
      _fightsForClan = battle && battle->Mode()->ClanWarSyncBattle();
    });
    App::MenusLoaded().Bind(this, [this](App::MenusScreen screen) {
      const bool comesBack = std::exchange(_fightsForClan, false);
      if (!comesBack || screen != App::MenusScreen::Garage || !App::UserProfile().HasClan()) return;
      App::ScreenManager()->ShowScreen(Screens::Social);
      ui::Get<SocialWindow>()->SetActiveTab(SocialTab::Campaign);
    });
  }

  bool _fightsForClan = false;
};

}  // namespace

LIVES_WITH_APPLICATION(ReturnToWar);
