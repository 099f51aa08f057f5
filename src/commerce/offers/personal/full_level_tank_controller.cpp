/*
 * Decides which offers of full-level tanks a player gets, sells them and presents the tank. When
 * the remote offers refresh, `TryTriggerOffers` filters the candidates and has the server note
 * when the new ones started. `CanDisplay` reads that start from the extend record and hides a pack
 * once its time is up, it has been bought or its tank is owned. A purchase goes into the same
 * record before the rewards are shown, and `OffersRefreshed` tells listeners to look again.
 */
#include "commerce/offers/personal/full_level_tank_controller.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_records.h"
#include "commerce/offers/personal/first_purchase.h"
#include "commerce/offers/personal/kill_task_pack.h"
#include "commerce/offers/popups/full_level_tank_popup.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "data/activity/activity.h"
#include "data/activity/starter_deal.h"
#include "data/packs/item_factories.h"
#include "data/packs/remote_offer_data.h"
#include "engine/base/enum_names.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/new_tank.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "platform/environment/app_environment.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(FullLevelTankController);

namespace {

// The packs of the two tanks of tier two. Each player is only offered one of them, always the same.
constexpr UniqueId kTierTwoPacks[] = {"17f10bbc-3a41-95a4-b89f-02f524fca001"_id,
                                      "1223fa6b-427c-6324-9a33-1ab0070981da"_id};
// An upgrade has to exceed this: 3 is not enough, 4 is.
constexpr int kWellUpgraded = 3;

bool IsTierTwoPack(UniqueId pack) { return std::ranges::count(kTierTwoPacks, pack) > 0; }

std::string TierTwoKey() {
  return "TierTwoFullLevelTank" + App::UserProfile().PublicId().ToString();
}

std::string FullLevelViewedKey(UniqueId pack) {
  return fmt::format("{}_FullLevelOfferNotifition_{}", App::Env().PublicGUID(), pack);
}

// Null for a pack without a tank, which the callers have to allow for.
Def<TankData> TankInPack(const PackItemData& pack) {
  const auto factory = pack.FirstFactory<TankFactoryData>();
  return factory ? factory->Info()._tankData : nullptr;
}

bool IsAmongOthers(const Def<PackItemData>& pack) {
  return std::ranges::count(App::Activity().OtherFullLefelTank, pack) > 0;
}

// A tank that the player's rank does not allow yet could not be bought.
bool IsAllowed(const PackItemData& pack) {
  const Def<TankData> tank = TankInPack(pack);
  return !tank || App::UserProfile().IsRankUnlocked(tank.get());
}

// Whether the player can already get the tank from the starter deal, from a sale or from boxes. A
// second offer with another price would confuse him.
bool IsOfferedOtherwise(const PackItemData& pack) {
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  const Def<TankData> tank = TankInPack(pack);
  // `offer` has a deduced type, so the call needs the word `template` to parse.
  const auto holdsTank = [&](const auto& offer) {
    const auto factory = offer.second->template FirstFactory<TankFactoryData>();
    return factory && factory->Info()._tankData == tank;
  };
  return User::StarterDealBrings(tank, App::UserProfile().firstPackRecharge(), App::isPaying(),
                                 App::ServerTime()) ||
         std::ranges::any_of(offers.TankOffers(), holdsTank) ||
         std::ranges::any_of(offers.NewConjoinedClaimOffers(), holdsTank);
}

// Takes the first pack in the order of `kTierTwoPacks` that passes. Once the player owns the first
// tank this returns the second, which is why `OtherTankFullLevelPackTrigger` also compares it with
// the stored choice.
Def<PackItemData> TierTwoPackToOffer() {
  for (const UniqueId id : kTierTwoPacks) {
    const Def<PackItemData> pack = App::Packs().Get(id);
    if (pack && IsAmongOthers(pack) && IsAllowed(*pack) &&
        !FullLevelTankController::HaveTank(*pack))
      return pack;
  }
  return nullptr;
}

bool HasWellUpgradedTierTwoTank() {
  const auto tanks = App::UserProfile().Inventory().Items<TankItem>();
  return std::ranges::any_of(tanks, [](const std::shared_ptr<TankItem>& tank) {
    // One main part above the limit is enough; the parts are not added up.
    return tank->Tier() == 2 && std::ranges::any_of(kMainTankParts, [&](TankPartName part) {
             return tank->PartsUpgrades()[part] > kWellUpgraded;
           });
  });
}

// The pointer leads into the profile's record, so use it at once and do not keep it: an offer
// appended later can move the list.
const HandlerResponses::UserTriggerOffer* TriggerOf(UniqueId pack) {
  const auto* record = App::UserProfile().ExtendRecordData();
  if (!record) return nullptr;
  const auto found =
      std::ranges::find(record->triggerOffer, pack, &HandlerResponses::UserTriggerOffer::itemId);
  return found == record->triggerOffer.end() ? nullptr : &*found;
}

}  // namespace

// Both events can change what `IsOfferedOtherwise` finds, so each of them starts a new try.
void FullLevelTankController::OnCreated() {
  for (Event<>* refreshed : {&App::RemoteOffersManager().TankOfferRefreshed,
                             &App::RemoteOffersManager().BuyThreeFreeOne})
    refreshed->Bind(this, &FullLevelTankController::TryTriggerOffers);
}

bool FullLevelTankController::Enable() {
  return App::IsValid() && !App::Activity().OfferPackLocalDatas.empty();
}

// Lists the candidates only; whether one has started or may be shown is left to `CanTrigger` and
// `CanDisplay`. Although const, it can write the tier two choice to the settings, even when it is
// called just to ask for a notification.
std::vector<User::OfferPackLocalData> FullLevelTankController::OtherTankFullLevelPackTrigger()
    const {
  std::vector<Offer> offers;
  const auto& all = App::Activity().OfferPackLocalDatas;
  const Def<PackItemData> tierTwo = HasWellUpgradedTierTwoTank() ? TierTwoPackToOffer() : nullptr;
  const auto entry = std::ranges::find(all, tierTwo, &Offer::Pack);
  // The check for null matters: a null `tierTwo` would match an entry that has no pack.
  if (tierTwo && entry != all.end()) {
    Settings& settings = Service<Settings>();
    const std::string id = tierTwo->UniqueId().ToString();
    // With no stored choice the default makes `first` equal to `id`, so the pack passes and is
    // stored below. If the first pack was stored and the player now has its tank, `id` is the
    // second pack, the two differ, and no tier two offer is added.
    const std::string first = settings.GetString(TierTwoKey(), id);
    if (first.empty() || first == id) {
      offers.push_back(*entry);
      if (!settings.HasKey(TierTwoKey())) settings.SetString(TierTwoKey(), id);
    }
  }
  if (TankSlotBuildFactoryManager::GetTankSlotStatus(2) == TankSlotStatus::Unlocked) {
    std::ranges::copy_if(all, std::back_inserter(offers), [](const Offer& offer) {
      // Packs in `OtherFullLefelTank` are left out here, so the tier two pack cannot be listed a
      // second time.
      return offer.Category == PackCategory::FullLevelTank && offer.Pack &&
             !IsAmongOthers(offer.Pack) && IsAllowed(*offer.Pack);
    });
  }
  return offers;
}

bool FullLevelTankController::CanTrigger(const Def<PackItemData>& pack) {
  if (!pack) return false;
  if (!App::UserProfile().ExtendRecordData()) return true;
  // A trigger stays in the record after its time is up, so an offer that has run out does not
  // start again while the record holds it.
  return !HaveTank(*pack) && !TriggerOf(pack->UniqueId());
}

void FullLevelTankController::TryTriggerOffers() {
  // `IsOfferedOtherwise` needs the remote tank offers. Before they are known it would find none
  // and let a tank be offered twice. The events bound in `OnCreated` call this again.
  if (!Enable() || !App::RemoteOffersManager().KnowsTankOffers()) return;
  std::vector<HandlerResponses::UserTriggerOffer> started;
  for (const Offer& offer : OtherTankFullLevelPackTrigger()) {
    // `CanTrigger` comes first because it rejects a null pack, which the other two conditions
    // would dereference. Tier two packs can be in the list, but this function does not start them.
    if (!CanTrigger(offer.Pack) || IsTierTwoPack(offer.Pack->UniqueId()) ||
        IsOfferedOtherwise(*offer.Pack))
      continue;
    started.push_back({EnumName(offer.Category), offer.Pack->UniqueId(), App::ServerTime()});
  }
  if (started.empty()) return;
  // The event waits for the server's answer, because the triggers enter the profile only then and
  // `CanDisplay` would not find them sooner. The controller may have gone in the meantime, hence
  // the check of `self`.
  App::AddTriggerOffersExiendRecord(std::move(started), [self = Ref(this)](const auto&) {
    if (self) self->OffersRefreshed.Raise();
  });
}

// Returns when the offer started, so a caller can work out the time left, or nothing if it must
// not be shown.
std::optional<DateTime> FullLevelTankController::CanDisplay(const Offer& offer) const {
  if (!Enable() || !offer.Pack || HaveTank(*offer.Pack) || HasOrder(*offer.Pack))
    return std::nullopt;
  const auto* trigger = TriggerOf(offer.Pack->UniqueId());
  // The end itself is already too late: an offer that started at 10:00 with a `Duration` of two
  // hours shows at 11:59 but not at 12:00.
  if (!trigger || trigger->startsAt + offer.Duration <= App::ServerTime()) return std::nullopt;
  return trigger->startsAt;
}

bool FullLevelTankController::HasNotifition() const {
  return std::ranges::any_of(OtherTankFullLevelPackTrigger(), [this](const Offer& offer) {
    return CanDisplay(offer) &&
           !Service<Settings>().HasKey(FullLevelViewedKey(offer.Pack->UniqueId()));
  });
}

// Returns early for a pack already viewed, so `OffersRefreshed` is raised once for each pack and a
// listener that calls this again does not loop.
void FullLevelTankController::SetAlreadyViewed(UniqueId pack) {
  if (Service<Settings>().HasKey(FullLevelViewedKey(pack))) return;
  Service<Settings>().SetInt(FullLevelViewedKey(pack), 0);
  OffersRefreshed.Raise();
}

bool FullLevelTankController::HaveTank(const PackItemData& pack) {
  const Def<TankData> tank = TankInPack(pack);
  return tank && App::UserProfile().HasTank(tank);
}

// Both the id and the name of the category must match, the pair that `BuyOffer` records.
bool FullLevelTankController::HasOrder(const PackItemData& pack) {
  const auto* record = App::UserProfile().ExtendRecordData();
  return record && std::ranges::any_of(record->offerPacks, [&](const auto& bought) {
           return bought.itemId == pack.UniqueId() && bought.classify == EnumName(pack.Category());
         });
}

void FullLevelTankController::BuyOffer(const Def<PackItemData>& pack, Currency currency,
                                       OfferResult finished, bool closeScreen) {
  // The garage may be left while the payment runs, so this does not belong to the controller.
  App::BuyOfferedPack(pack->CreatePackItem(), currency, [=](const OrderPtr& order) {
    if (App::WasPaid(order)) {
      // Recorded before `Deliver` raises `OffersRefreshed`, so that listeners who ask `CanDisplay`
      // already find the order and drop the offer.
      App::AddOfferPacksExiendRecord(EnumName(pack->Category()), pack->UniqueId());
      if (const Def<TankData> tank = pack->FullLevelTank() ? TankInPack(*pack) : nullptr) {
        // The pack only names the tank's definition, so the player's own tank is looked up by id.
        // If it is not in the inventory, no upgrades are set.
        if (const auto owned = App::UserProfile().Inventory().Find<TankItem>(tank->UniqueId()))
          owned->TechTreeState().InjectAllNodeUpgraded();
      }
      App::ReportKillTaskPack(*pack);
      // Looked up when the payment ends. If the garage has been left there is no controller, and
      // the purchase is recorded but not presented.
      if (auto* self = App::Find<FullLevelTankController>()) self->Deliver(pack, closeScreen);
    }
    if (finished) finished(order);
  });
}

void FullLevelTankController::Deliver(const Def<PackItemData>& pack, bool closeScreen) {
  // True if a reveal is on screen, in which case the tank has to wait until that popup closes.
  const bool reveals = App::DeliverRewardsDisplay(*pack->CreatePackItem());
  const Def<TankData> tank = TankInPack(*pack);
  // Raised before the check for a tank, so the sale of a pack without one refreshes the offers as
  // well.
  OffersRefreshed.Raise();
  if (!tank) return;
  // May run long after this method has returned, so it holds a `Ref` and does nothing once the
  // controller has gone.
  const auto present = [self = Ref(this), tank, closeScreen] {
    if (self) self->ShowNewTankInfo(tank, closeScreen);
  };
  reveals ? ui::Get<ObtainItemPopupView>()->SetupCloseCallback(present) : present();
  // Not part of `present`, so the prompt does not wait for the reveal to close.
  if (App::KillTaskSells())
    App::GameEventsController().PlainTextPrompt(LocalizationKey("packOffer.bought").GetLocalized());
}

void FullLevelTankController::ShowNewTankInfo(const Def<TankData>& tank, bool closeScreen) {
  // Stays true until the window for the new tank has finished opening.
  NewTankDisplay = true;
  if (const auto popup = ui::Find<FullLevelTankPopup>(); popup && closeScreen)
    App::ScreenManager()->Close(popup);
  // Bound before the tank is presented, so that the end of the transition cannot be missed and
  // leave `NewTankDisplay` set.
  ui::Get<GetNewTankWindow>()->EventOnOpenTransitionFinished.Bind(
      this, [this](auto&) { NewTankDisplay = false; });
  Rewards::PresentNewTank(tank, true);
}
