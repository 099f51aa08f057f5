// What can be bought on the way into a battle: energy, and further attempts of an event.
#include "app/clock.h"
#include "app/requests/energy.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "core/text/format.h"
#include "core/text/time_texts.h"
#include "data/progress/rank_data.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"

namespace {

// Asks before spending hard currency and runs `buy` only after the player confirms. The message
// receives the price first and the count second, so its translations must number them in that
// order.
void OfferAttempts(const LocalizationKey& message, int price, int count, const char* source,
                   PopUpAction buy) {
  // Captures by value because the button can be pressed after this function has returned. Of
  // `source` only the pointer is copied, so the text must outlive the popup, as the string
  // literals passed below do.
  const PopUpAction confirmed = [=] {
    // The balance is compared on confirming, not on opening. At a price of 50, a player with 49 is
    // shown the shortage and one with exactly 50 buys.
    App::UserProfile().HardCurrency() < price ? App::ShowShortage(Currency::Hard, price, source)
                                              : buy();
  };
  const PopUpButtonData button{
      .action = confirmed,
      .elements = {PopUpLabel(Format("{0:N0}", price)), PopUpImgElement{Currency::Hard}}};
  PopUp::Build()
      .WithConfirmation(LocalizationKey("levelSelect.moreBattles"),
                        message.GetLocalized(price, count), button)
      .Show();
}

}  // namespace

void LevelSelectController::OfferIntegralWarBattles(const LocalizationKey& message) {
  const IntegralWarManager& war = App::IntegralWarManager();
  if (!war.IntegralWarCanBuyNum()) {
    // Never negative: if the update time passed five minutes ago, the wait shown is zero.
    const TimeSpan wait = std::max(war.FreeUpdateTime() - App::ServerTime(), TimeSpan());
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("levelSelect.noneForSale")
            .GetLocalized(Utils::FormatTimeSpanShorter(wait)));
  }
  const IntegralWarManager::Config& config = war.integralWarConfig;
  OfferAttempts(message, config.buyBattleNumPrice, config.buyBattleNum, "IntegralWarBuyCount",
                [] { App::IntegralWarManager().BuyIntegralWarBattleCount(); });
}

void LevelSelectController::OfferCommanderWarAttempts(const LocalizationKey& message) {
  const CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  // Without a configuration there is no number of attempts to offer, so nothing opens.
  if (!campaigns.Config) return;
  // Read once, so the price shown, the price checked against the balance and the price given to
  // BuyTimes are the same.
  const int price = campaigns.CostPrice();
  OfferAttempts(message, price, campaigns.Config->battleInfo.buyTimes, "CommanderWarBuyCount",
                [price] { App::CommanderReplicaManager().BuyTimes(price); });
}

void LevelSelectController::BuyEnergyPack(Def<PackItemData> pack) {
  // A rank with free energy refills directly, and the pack is then ignored.
  App::UserProfile().Rank()->FreeEnergy() ? App::RefilEnergy() : App::BuyEnergyPack(pack);
}

void LevelSelectController::BuyFreeEnergyPack(Def<PackItemData> pack) { App::BuyEnergyPack(pack); }

void LevelSelectController::BuyUnlimitedEnergyPack(Def<PackItemData> pack) {
  App::BuyUnlimitedEnergyPack(pack);
}
