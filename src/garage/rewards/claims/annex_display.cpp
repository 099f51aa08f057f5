#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "core/tasks/routine_task.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/rewards/annexes.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "garage/rewards/reveal/currency_rewarded_view.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"

namespace App {
namespace {

using ChestContents = std::vector<HandlerResponses::ChestRewards>;

Routine PlayBanner(CurrencyRewardedType type, int amount) {
  if (amount > 0 && ScreenManager())
    co_await ui::Get<CurrencyRewardedView>()->StartAnimation(type, amount);
}

// Adds cards for everything that has no banner of its own. A tank has no card, and a chest is shown
// by its contents.
void AddAnnexCards(LocalAnnex annex, ObtainItemData& data) {
  annex.vipPoints = 0;
  annex.tanks.clear();
  data.AddRange(ObtainItemPopupView::ChangeToObtainItemData(annex));
}

// Shows each chest's contents without its crate.
void OpenEmailChest(const ChestContents& chestRewards) {
  if (chestRewards.empty() || !ScreenManager()) return;
  const Def<ChestData> chest = Chests().Get(chestRewards[0].chestId);
  ui::Get<ChestOpeningView>()->ShowChestOpeningWithChestData(chestRewards[0], chest);
  HandleChestReward(chest, chestRewards, false);
}

Routine ShowServerAnnex(LocalAnnex annex, ChestContents chestRewards) {
  co_await PlayBanner(CurrencyRewardedType::Energy, std::exchange(annex.energy, 0));
  co_await PlayBanner(CurrencyRewardedType::VipPointsPoints, annex.vipPoints);
  if (!ScreenManager()) co_return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  AddAnnexCards(annex, popup->ObtainData);
  if (popup->FinishAdd())
    popup->SetupCloseCallback([chestRewards] { OpenEmailChest(chestRewards); });
  else
    OpenEmailChest(chestRewards);
}

Routine ShowLocalAnnex(LocalAnnex annex, ChestContents chestRewards) {
  co_await PlayBanner(CurrencyRewardedType::VipPointsPoints, annex.vipPoints);
  // The rewards popup must be closed first. Otherwise it would drop the cards that wait for the
  // first chest.
  if (!chestRewards.empty() && ObtainItemPopupView::IsOnScreen())
    co_await WaitWhile(ObtainItemPopupView::IsOnScreen);
  if (!ScreenManager()) co_return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Clear();
  AddAnnexCards(annex, popup->ObtainData);
  // With chests, the cards wait in the popup and are shown together with the contents of the first
  // chest.
  if (chestRewards.empty())
    popup->FinishAdd();
  else
    ui::Get<ChestOpeningView>()->ShowMultipleChestsView(std::move(chestRewards));
}

// The badges of a reward that is made of amounts alone; none for any other.
std::vector<DailyMissionReward::Reward> BadgesOf(const LocalAnnex& annex) {
  std::vector<DailyMissionReward::Reward> badges;
  for (const PassportUtil::RewardEntry& entry : Rewards::EntriesOf(annex)) {
    if (entry.item) return {};
    using enum PassportUtil::PassportRewardItemType;
    badges.push_back({entry.kind == HardCurrency   ? ui::Theme::Icon(Currency::Hard)
                      : entry.kind == SoftCurrency ? ui::Theme::Icon(Currency::Soft)
                                                   : Rewards::LookOf(entry).picture,
                      entry.amount});
  }
  return badges;
}

bool IsSeen(const Ref<DailyMissionReward>& place) {
  const auto* window = place ? place->Object().GetComponentInParent<GameScreen::Window>() : nullptr;
  return window && ScreenManager()->IsOnTop(window) &&
         place->Object().Parent()->ActiveInHierarchy();
}

}  // namespace

TaskPtr<> ClaimEmailAnnexRewards(const HandlerResponses::Email::Annex& annex,
                                 ChestContents chestRewards, std::string_view reason) {
  UserProfile().ApplyEmailAnnex(annex, chestRewards, reason);
  return Framework::StartTask(
      GetInstance(), ShowServerAnnex(Utils::ConvertLocalAnnex(annex), std::move(chestRewards)));
}

TaskPtr<> ClaimEmailAnnexRewards(const LocalAnnex& annex, ChestContents chestRewards,
                                 bool closeScreen, std::string_view reason) {
  UserProfile().ApplyEmailAnnex(annex, chestRewards, closeScreen, false, reason);
  return ShowAnnex(annex, std::move(chestRewards));
}

TaskPtr<> ShowAnnex(const LocalAnnex& annex, ChestContents chestRewards) {
  return Framework::StartTask(GetInstance(), ShowLocalAnnex(annex, std::move(chestRewards)));
}

void ShowCollected(const LocalAnnex& annex, ChestContents chestRewards,
                   const Ref<DailyMissionReward>& place) {
  const auto badges = BadgesOf(annex);
  // An open reveal popup takes in what comes.
  if (ScreenManager() && chestRewards.empty() && !badges.empty() &&
      !ObtainItemPopupView::IsOnScreen()) {
    if (IsSeen(place)) return place->Activate(badges);
    const auto window = ui::Get<DailyMissionRewardWindow>();
    if (!window->Active()) ScreenManager()->AppendWindow(window);
    if (ScreenManager()->IsOnTop(window)) return window->Activate(badges);
  }
  ShowAnnex(annex, std::move(chestRewards));
}

void ShowObtainedItems(std::span<const ObtainedItem> items, bool leaveStore) {
  if (!ScreenManager()) return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  ObtainItemData& data = popup->ObtainData;
  for (const auto& [kind, amount, definition] : items) {
    const Def<DefinitionAsset> item = definition.Asset();
    using enum ObtainedItem::Kind;
    switch (kind) {
      case SoftCurrency:
        data.AddPositive(ItemType::SoftCurrency, amount);
        break;
      case HardCurrency:
        data.AddPositive(ItemType::HardCurrency, amount);
        break;
      case VipPoints:
        data.AddPositive(ItemType::VipPoint, amount);
        break;
      case Custom:
        data.Add(item.As<TankCustomsData>());
        break;
      case Ammo:
        data.Add(ObtainAmmoData(item.As<AmmoData>(), amount));
        break;
      case UnlimitedEnergy:
        data.Add(item.As<UnlimitedEnergyData>());
        break;
    }
  }
  if (popup->FinishAdd() && leaveStore)
    popup->SetupCloseCallback([] { ScreenManager()->Close(ui::Find<StoreWindow>()); });
}

}  // namespace App
