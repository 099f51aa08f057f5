/*
 * Turns events of the game into toasts: a row of `kGameEvents` gives the text key and the icon,
 * `TextOf` fills in the values, and the `NotificationsController` receives the result. Plain texts
 * go through `PlainTextPrompt`, which may drop them, while toasts with a layout of their own go
 * through `ShowAtOnce`. Changes of the VIP points and level come from the followed profile.
 * Rewards from videos open a popup as well, which needs the menus.
 */
#include "garage/toasts/game_events_controller.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "commerce/vip/vip_notices.h"
#include "core/text/format.h"
#include "data/modes/mode_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/home/garage_home.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_controller.h"
#include "ui/screen_manager.h"
#include "ui/texts/player_text.h"
#include "ui/theme.h"

LIVES_WITH_APPLICATION(GameEventsController);

namespace {

using GameEvents = GameEventsController::GameEvents;
using MessageType = NotificationsController::MessageType;

struct GameEvent {
  GameEvents gameEvent;
  const char* key;
  const char* icon = nullptr;
};

// Rows are found by their kind, so their order is free. A kind that is passed to `RowOf` or
// `TextOf` needs a row here; `CrossReward` and `ADFuelReward` have none. A row without an icon
// gives a toast without a picture.
constexpr GameEvent kGameEvents[] = {
    {GameEvents::VipPoints, "toast.vipPoints", "crown"},
    {GameEvents::PartyCreated, "toast.partyCreated", "friends"},
    {GameEvents::VipLevelUp, "toast.vipLevelUp", "crown"},
    {GameEvents::PiggyBankDeposit, "toast.piggyDeposit", "gem"},
    {GameEvents::ClanHelp, "", "clan"},
    {GameEvents::OnDailybox, "toast.dailyBox"},
    {GameEvents::OffDailyBox, "toast.dailyBoxTaken"},
    {GameEvents::Discount, "toast.discount"},
    {GameEvents::VipPurchase, "toast.vipPurchase"},
    {GameEvents::NotSkill, "toast.noSkill"},
    {GameEvents::ADHardReward, "toast.videoGems", "gem"},
    {GameEvents::VipLogingClain, "toast.vipLoginPoints", "crown"},
    {GameEvents::BattlePack, "toast.battlePackLocked"},
    {GameEvents::Challenge, "toast.challengeLocked"},
    {GameEvents::TowerOfFortune, "toast.towerLocked"},
    {GameEvents::BattleChest, "toast.battleChest"},
    {GameEvents::GoldChest, "toast.goldChest"},
    {GameEvents::ModeLock, "toast.modeLocked"},
    {GameEvents::SevenDay, "toast.sevenDays"},
    {GameEvents::CashCoupon, "toast.cashCoupon"},
};

// The row of `ClanHelp` supplies only the icon; the sentence depends on what was helped.
constexpr std::pair<std::string_view, const char*> kClanHelpLocalization[] = {
    {"upgrade", "toast.helpedUpgrade"},
    {"techUpgrade", "toast.helpedTech"},
    {"chest", "toast.helpedChest"}};

// These levels only fill the texts of `MissionPrompt`; changing them here unlocks nothing.
constexpr int kBattlePackLevel = 5, kTowerLevel = 6;
constexpr float kSecondsPerToast = 3.83f;

const GameEvent& RowOf(GameEvents kind) {
  return *std::ranges::find(kGameEvents, kind, &GameEvent::gameEvent);
}

std::string TextOf(GameEvents kind, const auto&... parameters) {
  return LocalizationKey(RowOf(kind).key).GetLocalized(parameters...);
}

// The controller that lists the toasts; null outside the menus.
Ref<NotificationsController> ToastFeed() {
  return App::ScreenManager() ? ui::Get<NotificationsController>() : nullptr;
}

// Unlike `PlainTextPrompt`, this does not ask `App::HoldsErrorsBack`, so the toast is added even
// while plain texts are being dropped.
void ShowAtOnce(GameEvents kind, std::string text, MessageType type) {
  const char* icon = RowOf(kind).icon;
  if (const auto feed = ToastFeed())
    feed->AddNotification(std::move(text), icon ? ui::Theme::Icon(icon) : Asset<Sprite>(), type);
}

// The animation waits for the toasts that are ahead of it. A lesson at home comes first.
void ShowVipPointAnimation(GameScreen::ScreenManager& screens) {
  const auto popup = ui::Get<VipPointAnimPopup>();
  if (screens.IsActiveScreen(Screens::GarageHome) &&
      App::Get<TutorialController>().isTutorialRunning()) {
    // In this case the popup is queued with high priority and does not wait for the toasts.
    popup->SetWaitTime(0);
    return screens.EnqueueWindow(popup, GameScreen::WindowPriority::High);
  }
  // The caller adds its own toast after this call, hence the extra one. With two toasts listed the
  // wait is 3 times 3.83, or 11.49 seconds; with none it is 3.83.
  popup->SetWaitTime(static_cast<float>(ToastFeed()->Notifications().size() + 1) *
                     kSecondsPerToast);
  // The popup is not put on the stack of screens, because it would react to the back key while it
  // is still invisible.
  popup->Show();
}

}  // namespace

void GameEventsController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipPointsChanged.Bind(this, &GameEventsController::AppUserProfileVipPointsChanged);
    profile.VipLevelChanged.Bind(this, &GameEventsController::AppUserProfileVipLevelChanged);
  });
}

void GameEventsController::PlainTextPrompt(std::string message) {
  // A message that arrives while errors are held back is dropped, not kept for later.
  const auto feed = App::HoldsErrorsBack() ? nullptr : ToastFeed();
  if (feed) feed->AddNotification(std::move(message));
}

void GameEventsController::Prompt(GameEvents kind) { PlainTextPrompt(TextOf(kind)); }

void GameEventsController::ChatMention(std::string_view author, std::string_view message) {
  PlainTextPrompt(Format("{0}: {1}", Utils::EscapeTags(author), Utils::EscapeTags(message)));
}

void GameEventsController::Invite(std::string message, std::string_view icon,
                                  std::function<void()> open, InvitationTerm term) {
  const auto feed = ToastFeed();
  if (!feed) return;
  // The check is made at the tap and not when the toast is created, because the player may have
  // moved to another page in between. If that page may not be left, `open` is not called.
  const auto openIfFree = [open = std::move(open)] {
    // The player cannot leave a search, for example.
    if (App::ScreenManager()->CanDismissExternal()) open();
  };
  feed->AddInvitation(std::move(message), ui::Theme::Icon(icon), openIfFree, std::move(term));
}

void GameEventsController::PartyCreated(std::string_view leaderName) {
  Invite(TextOf(GameEvents::PartyCreated, Utils::EscapeTags(leaderName)),
         RowOf(GameEvents::PartyCreated).icon, LevelSelectController::OpenSquads);
}

void GameEventsController::ClanHelp(std::string_view author, std::string_view itemType) {
  for (const auto& [type, key] : kClanHelpLocalization) {
    if (type != itemType) continue;
    ShowAtOnce(GameEvents::ClanHelp, LocalizationKey(key).GetLocalized(Utils::EscapeTags(author)),
               MessageType::IconText);
  }
}

void GameEventsController::AppUserProfileADHardRewerd(int number) {
  // The toast would cope without the menus, but the popup below is fetched and used without a
  // check of its own.
  if (!App::ScreenManager()) return;
  ShowAtOnce(GameEvents::ADHardReward, TextOf(GameEvents::ADHardReward, number),
             MessageType::TextIcon);
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Add(CommonData(ItemType::HardCurrency, number));
  popup->FinishAdd();
}

// Fuel opens only the popup. No toast is made, so this kind needs no row in `kGameEvents`.
void GameEventsController::AppUserProfileADFuelRewerd(int number) {
  if (!App::ScreenManager()) return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Add(FuilPoint(ItemType::Fuel_Point, number));
  popup->FinishAdd(false, false, !App::UserProfile().IsEnergyFull());
}

void GameEventsController::AppUserProfileVipPointsChanged(int oldPoints, int newPoints) {
  GameScreen::ScreenManager* screens = App::ScreenManager();
  if (!screens) return;
  const bool forLogin = App::isClainVipPoint();
  // This has to come before `ShowAtOnce`, because the wait counts the login toast as one that is
  // still to be added.
  if (forLogin) ShowVipPointAnimation(*screens);
  const GameEvents kind = forLogin ? GameEvents::VipLogingClain : GameEvents::VipPoints;
  // The toast names the gain and not the total: from 1200 to 2700 points it shows 1500, with the
  // thousands separated.
  ShowAtOnce(kind, TextOf(kind, Format("{0:N0}", newPoints - oldPoints)),
             MessageType::TextIconText);
}

void GameEventsController::AppUserProfileVipLevelChanged() {
  // The event carries no level, so the current one is read from the profile. Without a level there
  // is no toast.
  const Def<VipLevelData> level = App::UserProfile().VipLevel();
  if (!level) return;
  ShowAtOnce(GameEvents::VipLevelUp, TextOf(GameEvents::VipLevelUp, level->VipLevel()),
             MessageType::IconText);
}

void GameEventsController::CashCoupon() {
  ShowAtOnce(GameEvents::CashCoupon, TextOf(GameEvents::CashCoupon), MessageType::Text);
}

void GameEventsController::VipPurchase(int viplevel) {
  PlainTextPrompt(TextOf(GameEvents::VipPurchase, viplevel));
}

void GameEventsController::PiggyDeposit(PiggyBank::PiggyEvent type, int amount) {
  using PiggyBank::PiggyEvent;
  // An upgrade is announced in any case, a battle deposit only if the manager does not leave it to
  // the end of the battle. Other types show nothing.
  if (type == PiggyEvent::Upgrade ||
      (type == PiggyEvent::Battle && !App::PiggyBankManager().NotifyBattleRewardAtBattleEnd())) {
    ShowAtOnce(GameEvents::PiggyBankDeposit, TextOf(GameEvents::PiggyBankDeposit, amount),
               MessageType::IconText);
  }
}

void GameEventsController::MissionPrompt(GameEvents type) {
  if (type == GameEvents::BattlePack) PlainTextPrompt(TextOf(type, kBattlePackLevel));
  if (type == GameEvents::TowerOfFortune) PlainTextPrompt(TextOf(type, kTowerLevel));
  // The two kinds above need no check, because `PlainTextPrompt` copes without the menus. The
  // challenge does, since its level is read from an entry of the mode window. Without that entry
  // nothing is shown.
  if (type != GameEvents::Challenge || !App::ScreenManager()) return;
  const ModeEntryPtr challenge =
      ui::Get<ModeSelectWindow>()->GetModeItemData(ModeCardType::Challenge);
  if (challenge) PlainTextPrompt(TextOf(type, challenge->UnlockLevel()));
}

void GameEventsController::MissionBattle(const Def<ModeData>& modeData) {
  if (!modeData || !modeData->UnlockedLevel()) return;
  PlainTextPrompt(
      TextOf(GameEvents::ModeLock, modeData->Title(), modeData->UnlockedLevel()->Level()));
}

void GameEventsController::SevenDaysLockedTip() {
  // The sentence for a locked mode is used again here: the `SevenDay` text stands in for the title
  // and `NeedBattle` for the level. Without check-in data the number is 0.
  const auto& checkIn = App::UserProfileData().CheckInRewards();
  PlainTextPrompt(TextOf(GameEvents::ModeLock, TextOf(GameEvents::SevenDay),
                         checkIn ? checkIn->NeedBattle : 0));
}

void GameEventsController::ShowItemPopup(SceneObject& position, ItemTipPopup::ItemTip itemType) {
  if (App::ScreenManager()) ui::Get<ItemTipPopup>()->ShowTip(position, itemType);
}

void GameEventsController::HideItemPopup() {
  // `Find` and not `Get`, because hiding should not create a tip; if there is none, nothing
  // happens.
  if (const auto tip = ui::Find<ItemTipPopup>()) tip->Dissmis();
}
