/*
 * Completes the player description for analytics: the base class builds it, and AppPlayerSource
 * adds the control mode, the championship tier and the tank sale. Without a player from the base
 * class nothing is added.
 */
#include "app/hosts/hosts.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "engine/world/world.h"
#include "events/championship/championship_data.h"
#include "match/settings/control_mode.h"
#include "metagame/records/store/special_offer.h"
#include "profile/profile_player_source.h"

namespace {

class AppPlayerSource final : public ProfilePlayerSource {
  std::optional<Analytics::Player> Current() const override {
    std::optional<Analytics::Player> player = ProfilePlayerSource::Current();
    if (!player) return player;
    player->controlMode = App::Modekey();
    // The tier and the sale id are set only when there is a championship or an active sale;
    // otherwise they keep what the base class gave.
    if (const auto championship = App::ChampionshipManager().PlayerChampionship())
      player->championshipTier = championship->tier;
    if (const auto sale = App::SpecialRemoteOfferManager().ActiveTank())
      player->tankSaleId = sale->id;
    return player;
  }
};

}  // namespace

void App::ProvidePlayerSource() {
  World::Current().Provide<Analytics::PlayerSource>(std::make_shared<AppPlayerSource>());
}
