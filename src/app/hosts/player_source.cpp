#include "app/hosts/hosts.h"
#include "engine/base/pending.h"
#include "engine/world/world.h"
#include "match/settings/control_mode.h"
#include "profile/profile_player_source.h"

namespace {

class AppPlayerSource final : public ProfilePlayerSource {
  std::optional<Analytics::Player> Current() const override {
    std::optional<Analytics::Player> player = ProfilePlayerSource::Current();
    if (player) player->controlMode = App::Modekey();
    Pending("the championships");   // Its tier.
    Pending("the special offers");  // The tank sale.
    return player;
  }
};

}  // namespace

void App::ProvidePlayerSource() {
  World::Current().Provide<Analytics::PlayerSource>(std::make_shared<AppPlayerSource>());
}
