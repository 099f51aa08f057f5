/*
 * Answers what the data definitions ask about the running game by passing each question to the
 * manager or app function that knows. AppDefinitionHost derives from ProfileDefinitionHost, so
 * what it does not override keeps the answer of that class. It stores nothing: the values are read
 * at each call and may differ between two calls. ProvideDefinitionHost puts the object into the
 * current world.
 */
#include "app/hosts/hosts.h"
#include "app/menu_flags.h"
#include "app/session.h"
#include "battle/tank/tank_session.h"
#include "commerce/offers/personal/first_purchase.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/store.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/game_rules.h"
#include "engine/world/world.h"
#include "events/event_state.h"
#include "events/missions/mission_destinations.h"
#include "events/missions/missions_manager.h"
#include "garage/inventory/inventory_notification.h"
#include "platform/environment/app_environment.h"
#include "profile/profile_definition_host.h"

namespace {

class AppDefinitionHost final : public ProfileDefinitionHost {
  std::string PublicGUID() const override { return App::Env().PublicGUID(); }
  bool HasSeenTank(UniqueId tank) const override {
    return App::InventoryNotification().TryGetUidValue(tank);
  }
  bool PointModeActive() const override { return App::PointModeActive(); }
  int CardPrice(const PowerUpCardData& card) const override {
    return App::PowerupShopManager().GetPrice(card.UniqueId());
  }
  std::optional<std::string> ProductPrice(const IapId& product) const override {
    // An empty text from the store becomes nullopt, so callers can test for a missing price and do
    // not show a blank one.
    std::string price = App::Store().GetPrice(product);
    return price.empty() ? std::nullopt : std::optional(std::move(price));
  }
  bool MissionIsCliamed(UniqueId palaceReward) const override {
    return App::MissionsManager().MissionIsCliamed(palaceReward);
  }
  bool InPveBattle() const override {
    const auto* rules = TankSession::Current().GameRules();
    // The rules are tested first because there may be none; the answer is then false.
    return rules && rules->Mode() == TankNetwork::GameMode::PVEBattle;
  }
  const HandlerResponses::Metagame::EventData* KillTaskData() const override {
    return App::KillTaskData();
  }
  const HandlerResponses::NoviceRewardContent* NoviceRewardContent() const override {
    // The bare pointer does not keep the content alive and can be null, so use it at once and do
    // not store it.
    return App::NoviceRewardContent().get();
  }
  bool CanShowFirstPayWindow() const override { return App::CanShowFirstPayWindow(); }
  void GoTo(MissionDestination destination, int trigger) override {
    App::GoToDestination(destination, trigger);
  }
  bool CanUpgrade(const TankItem& tank, UpgradeTab tab) const override {
    return App::CanUpgradeAt(tank, tab);
  }
  void OpenUpgradeStore(int slot, UpgradeTab tab) override { App::OpenUpgradeStoreAt(slot, tab); }
};

}  // namespace

void App::ProvideDefinitionHost() {
  // Registered as the more general DefinitionHost and not as the direct base, so the object is
  // found by those who ask for that type.
  World::Current().Provide<DefinitionHost>(std::make_shared<AppDefinitionHost>());
}
