/*
 * Books claimed rewards in the profile and brings them to the screen as banners, cards, chest
 * openings or small badges. The two ClaimEmailAnnexRewards book first and then start the display,
 * so the booking does not wait for any animation. ShowCollected and ShowOneByOne try badges and
 * fall back to ShowAnnex, while ShowObtainedItems fills the reveal popup directly. The routines
 * pause between their steps, so they ask for ScreenManager() again before they open the next
 * screen.
 */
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
#include "garage/rewards/claims/reward_badges.h"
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

// An amount of zero or less ends at once without a banner, so callers pass amounts on unchecked.
Routine PlayBanner(CurrencyRewardedType type, int amount) {
  if (amount > 0 && ScreenManager())
    co_await ui::Get<CurrencyRewardedView>()->StartAnimation(type, amount);
}

// Adds cards for everything that has no banner of its own. A tank has no card, and a chest is shown
// by its contents.
void AddAnnexCards(LocalAnnex annex, ObtainItemData& data) {
  // The callers have already played the banner for these points, and a card would show them twice.
  // `annex` is a copy, so the caller's rewards stay complete.
  annex.vipPoints = 0;
  annex.tanks.clear();
  data.AddRange(ObtainItemPopupView::ChangeToObtainItemData(annex));
}

// Shows each chest's contents without its crate.
void OpenEmailChest(const ChestContents& chestRewards) {
  // This can run when the popup closes, long after the routine that set it up has ended, so the
  // screens are checked here again.
  if (chestRewards.empty() || !ScreenManager()) return;
  const Def<ChestData> chest = Chests().Get(chestRewards[0].chestId);
  // The view opens on the first chest, while HandleChestReward receives the whole list.
  ui::Get<ChestOpeningView>()->ShowChestOpeningWithChestData(chestRewards[0], chest);
  HandleChestReward(chest, chestRewards, false);
}

// Order on screen: the energy banner, the VIP banner, the cards and, once those are closed, the
// chests.
Routine ShowServerAnnex(LocalAnnex annex, ChestContents chestRewards) {
  // Energy is set to 0 as it is handed to the banner, so that it gets no card as well. The VIP
  // points need no such step, because AddAnnexCards clears them.
  co_await PlayBanner(CurrencyRewardedType::Energy, std::exchange(annex.energy, 0));
  co_await PlayBanner(CurrencyRewardedType::VipPointsPoints, annex.vipPoints);
  if (!ScreenManager()) co_return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  AddAnnexCards(annex, popup->ObtainData);
  // If FinishAdd reports false, there is no closing to wait for, and the chests open right away.
  if (popup->FinishAdd())
    popup->SetupCloseCallback([chestRewards] { OpenEmailChest(chestRewards); });
  else
    OpenEmailChest(chestRewards);
}

// Takes its arguments by value, because the routine goes on after the caller's own have gone.
// Energy has no banner here and stays in the annex for the cards.
Routine ShowLocalAnnex(LocalAnnex annex, ChestContents chestRewards) {
  co_await PlayBanner(CurrencyRewardedType::VipPointsPoints, annex.vipPoints);
  // The rewards popup must be closed first. Otherwise it would drop the cards that wait for the
  // first chest.
  if (!chestRewards.empty() && ObtainItemPopupView::IsOnScreen())
    co_await WaitWhile(ObtainItemPopupView::IsOnScreen);
  if (!ScreenManager()) co_return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  // Unlike ShowServerAnnex, which adds to what the popup holds, this starts from an empty list.
  popup->ObtainData.Clear();
  AddAnnexCards(annex, popup->ObtainData);
  // With chests, the cards wait in the popup and are shown together with the contents of the first
  // chest.
  if (chestRewards.empty())
    popup->FinishAdd();
  else
    ui::Get<ChestOpeningView>()->ShowMultipleChestsView(std::move(chestRewards));
}

using Badges = std::vector<DailyMissionReward::Reward>;

// One for each part of the reward but its chests.
Badges BadgesOf(const LocalAnnex& annex) {
  Badges badges;
  for (const PassportUtil::RewardEntry& entry : Rewards::EntriesOf(annex)) {
    using enum PassportUtil::PassportRewardItemType;
    if (entry.kind == Chests) continue;
    const ui::RewardLook look = Rewards::LookOf(entry);
    // The two currencies take their icon from the theme. The other kinds use the picture of their
    // look.
    badges.push_back({entry.kind == HardCurrency   ? ui::Theme::Icon(Currency::Hard)
                      : entry.kind == SoftCurrency ? ui::Theme::Icon(Currency::Soft)
                                                   : look.picture,
                      entry.amount, look.text});
  }
  return badges;
}

// True if no entry carries a definition, which also holds for an annex without entries.
// ShowCollected is then still right, because ShowBadges refuses an empty list and ShowAnnex takes
// over.
bool IsAmountsAlone(const LocalAnnex& annex) {
  return std::ranges::none_of(Rewards::EntriesOf(annex),
                              [](const auto& entry) { return entry.item != nullptr; });
}

// The badge's parent is tested and not the badge, so a badge that is itself switched off still
// counts as seen. ShowBadges has made sure of ScreenManager() before this runs.
bool IsSeen(const Ref<DailyMissionReward>& place) {
  const auto* window = place ? place->Object().GetComponentInParent<GameScreen::Window>() : nullptr;
  return window && ScreenManager()->IsOnTop(window) &&
         place->Object().Parent()->ActiveInHierarchy();
}

// Answers who shows them; null if they cannot be shown now.
Ref<DailyMissionReward> ShowBadges(const Badges& badges, const Ref<DailyMissionReward>& place) {
  // An open reveal popup takes in what comes.
  if (!ScreenManager() || badges.empty() || ObtainItemPopupView::IsOnScreen()) return {};
  // The caller's own badge is preferred. The separate window is used only if that one is absent,
  // covered or inside a hidden parent.
  if (IsSeen(place)) {
    place->Activate(badges);
    return place;
  }
  const auto window = ui::Get<DailyMissionRewardWindow>();
  if (!window->Active()) ScreenManager()->AppendWindow(window);
  // Appending does not guarantee the top place. If another screen covers the window, null sends
  // the caller to ShowAnnex.
  if (!ScreenManager()->IsOnTop(window)) return {};
  window->Activate(badges);
  return window->Badge();
}

Routine OpenAfterBadges(Ref<DailyMissionReward> badge, ChestContents chestRewards) {
  {
    // The guard lives in a block of its own, so that it is released before the chest view opens.
    const GameScreen::DismissGuard guard = ScreenManager()->ForbidDismiss(*badge);
    // The badge may be destroyed during the wait. It is tested first, and its loss ends the wait,
    // so the chests still open.
    co_await WaitWhile([&] { return badge && badge->IsShowing(); });
  }
  if (ScreenManager()) ui::Get<ChestOpeningView>()->ShowMultipleChestsView(std::move(chestRewards));
}

}  // namespace

TaskPtr<> ClaimEmailAnnexRewards(const HandlerResponses::Email::Annex& annex,
                                 ChestContents chestRewards, std::string_view reason) {
  // This must come before the next statement, which moves the chest rewards away. The profile gets
  // the server's annex, and the converted one serves only the display.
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
  const bool isSmall = chestRewards.empty() && IsAmountsAlone(annex);
  // ShowBadges already starts the display when it succeeds, so it is called only for small
  // rewards. A single chest or a single entry with a definition sends everything to ShowAnnex.
  if (!isSmall || !ShowBadges(BadgesOf(annex), place)) ShowAnnex(annex, std::move(chestRewards));
}

void ShowOneByOne(const LocalAnnex& annex, ChestContents chestRewards,
                  const Ref<DailyMissionReward>& place) {
  // Here items with a definition become badges too, and chests follow once the badges are done. A
  // reward of chests alone yields no badges and therefore goes to ShowAnnex.
  const Ref<DailyMissionReward> badge = ShowBadges(BadgesOf(annex), place);
  if (!badge)
    ShowAnnex(annex, std::move(chestRewards));
  else if (!chestRewards.empty())
    GetInstance().Start(OpenAfterBadges(badge, std::move(chestRewards)));
}

// Only shows the items and books nothing in the profile. The definition is cast to the class that
// its kind calls for.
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
  // The store closes together with the popup, so the player sees the items first. If the popup
  // does not open, the store stays.
  if (popup->FinishAdd() && leaveStore)
    popup->SetupCloseCallback([] { ScreenManager()->Close(ui::Find<StoreWindow>()); });
}

}  // namespace App
