/*
 * Leads a troop slot through its build in a single popup: what is missing, the start, the wait and
 * the claim. Open() derives the form from the slot's status, Setup() stores form and slot and
 * fills the window, and the buttons then act on that stored pair. Starting and claiming go to
 * TankSlotBuildFactoryManager, whose SlotChanged makes the buttons usable again. Setup() has to
 * run before the window's buttons are used, and it runs again when a countdown ends while the
 * popup is open.
 */
#include "garage/troop/unlock_tank_slot_pop.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "core/utils/scene_objects.h"
#include "data/activity/feature_records.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/troop/slot_facts.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_list_window.h"
#include "ui/garage_audio.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UnlockTankSlotPop);

namespace {

// Slots count from 0, while the messages name them as `_slot + 1`. Slot 1 can be built without a
// look at slot 0; from slot 2 on, the one before must be unlocked.
constexpr int kFirstBuilt = 1, kFastSlot = 2;
constexpr float kClaimDelay = 0.8f;

using PopupType = UnlockTankSlotPop::PopupType;

struct SlotForm {
  PopupType type;
  const char *icon, *title, *message, *button;
};
// ShowForm() looks a row up by its type and dereferences it without a test, so each PopupType
// needs a row. Locked has no message because its text comes from DescribeSlot().
constexpr SlotForm kSlotForms[] = {
    {PopupType::Locked, "lock", "troopSlot.locked", "", "troopSlot.ok"},
    {PopupType::CanUnlock, "wrench", "troopSlot.canBuild", "troopSlot.canBuild.message",
     "troopSlot.build"},
    {PopupType::Unlocking, "hourglass", "troopSlot.building", "troopSlot.building.message",
     "troopSlot.ok"},
    {PopupType::CanClaim, "done", "troopSlot.built", "troopSlot.built.message", "troopSlot.claim"},
    {PopupType::NotAvailable, "lock", "troopSlot.notYet", "troopSlot.notYet.message",
     "troopSlot.ok"}};

// A group of like ammunition shows as one entry.
bool IsShellGroup(std::vector<PassportUtil::RewardEntry>& rewards) {
  const auto isAmmo = [](const PassportUtil::RewardEntry& reward) {
    return reward.kind == PassportUtil::PassportRewardItemType::Ammos;
  };
  // Only entries with the first one's amount are counted, and it takes more than two to make a
  // group. Three entries of 50 become one, while 50, 50 and 20 stay separate.
  const auto first = std::ranges::find_if(rewards, isAmmo);
  if (first == rewards.end() || std::ranges::count_if(rewards, [&](const auto& reward) {
                                  return isAmmo(reward) && reward.amount == first->amount;
                                }) <= 2) {
    return false;
  }
  // Begins after `first`, which remains to stand for the group. Rewards of other kinds keep their
  // order.
  rewards.erase(std::remove_if(first + 1, rewards.end(), isAmmo), rewards.end());
  return true;
}

}  // namespace

void UnlockTankSlotPop::Open(int slot, bool isMain) {
  const TankSlotStatus status = TankSlotBuildFactoryManager::GetTankSlotStatus(slot);
  if (status == TankSlotStatus::Unlocked) return;
  // The cast needs both enums to give the same values to the states they share, so they must be
  // changed together. NotAvailable is derived below: slot 2 gets it if it could be built while
  // slot 1 is still being built.
  auto type = static_cast<PopupType>(status);
  // The slots are built in their order.
  if (slot > kFirstBuilt && type == PopupType::CanUnlock &&
      TankSlotBuildFactoryManager::GetTankSlotStatus(slot - 1) != TankSlotStatus::Unlocked) {
    type = PopupType::NotAvailable;
  }
  const auto popup = ui::Get<UnlockTankSlotPop>();
  popup->Setup(type, slot, isMain);
  App::ScreenManager()->AppendWindow(popup);
}

bool UnlockTankSlotPop::IsClaimDue(int slot) {
  // A slot that is already changing, or a popup already on top, rules the claim out, so it is not
  // offered twice.
  return TankSlotBuildFactoryManager::GetTankSlotStatus(slot) == TankSlotStatus::CanClaim &&
         !TankSlotBuildFactoryManager::IsChanging(slot) &&
         !App::ScreenManager()->IsOnTop(ui::Get<UnlockTankSlotPop>());
}

void UnlockTankSlotPop::OfferClaim(int slot) {
  if (!IsClaimDue(slot)) return;
  const auto popup = ui::Get<UnlockTankSlotPop>();
  // Setup() is handed over as a callback instead of being called now, since the same window may be
  // showing another slot at this moment.
  App::ScreenManager()->EnqueueWindow(
      popup, GameScreen::WindowPriority::ClaimTankSlotReward,
      [popup, slot](GameScreen::UIScreen&) { popup->Setup(PopupType::CanClaim, slot, true); },
      kClaimDelay);
}

void UnlockTankSlotPop::Wire(Wiring& w) {
  w.Click(_button, &UnlockTankSlotPop::OnButton);
  w.Click(_fastButton, &UnlockTankSlotPop::StartFastUnlock);
  w.Click(_rankButton, &UnlockTankSlotPop::GoToRank);
}

void UnlockTankSlotPop::OnCreated() {
  Window::OnCreated();
  App::TankSlotBuildFactoryManager().SlotChanged.Bind(this, [this](int slot) {
    // The buttons are disabled when a request goes out and wait for this event. News of another
    // slot must not release them early.
    if (slot != _slot) return;
    _button->SetInteractable(true);
    _fastButton->SetInteractable(true);
  });
}

void UnlockTankSlotPop::Setup(PopupType type, int slot, bool isMain) {
  // Both fields must be set first, because the two calls below and their helpers read them instead
  // of taking parameters.
  _type = type;
  _slot = slot;
  ShowForm(isMain);
  ShowRewards();
}

void UnlockTankSlotPop::ShowForm(bool isMain) {
  const auto& form = *std::ranges::find(kSlotForms, _type, &SlotForm::type);
  const SlotFacts facts = DescribeSlot(_slot);
  const auto* data = TankSlotBuildFactoryManager::GetBuildSolt(_slot);
  const auto text = [](const char* key, const auto&... parameters) {
    return LocalizationKey(key).GetLocalized(parameters...);
  };
  // OnButton() checks this flag before the type, so the caption chosen below and the action of the
  // button agree.
  _leadsToBattle = _type == PopupType::Locked && isMain;
  _stateIcon->SetSprite(ui::Theme::Icon(form.icon));
  _title->SetText(text(form.title));
  _message->SetText(_type == PopupType::Locked ? facts.text : text(form.message, _slot + 1));
  _buttonText->SetText(text(_leadsToBattle ? "troopSlot.battle" : form.button));
  _button->SetInteractable(true);
  _rankButton->SetActive(_type == PopupType::Locked && MissingRank());

  _clock->SetActive(_type == PopupType::CanUnlock || _type == PopupType::Unlocking);
  // One bar serves three forms: a locked slot's value towards its goal, the running share of a
  // build, and a full bar for a finished one. A locked slot without a goal has none.
  _progress->SetActive(_type == PopupType::Unlocking || _type == PopupType::CanClaim ||
                       (_type == PopupType::Locked && facts.goal > 0));
  if (_type == PopupType::Locked && facts.goal > 0) _progress->Show(facts.value, facts.goal);
  if (_type == PopupType::CanClaim) ShowProgress(1);
  // Setup() can run on a window that is already open. A countdown left from the earlier form would
  // otherwise keep writing to the same text.
  ui::StopCountdown(_timer);
  if (_type == PopupType::CanUnlock && data) {
    _timer->SetColor(TankSlotBuildFactoryManager::GetCountDownColor(0));
    _timer->SetText(Utils::FormatTimeSpanTemp(TimeSpan::FromMinutes(data->minute)));
  }
  if (_type == PopupType::Unlocking) {
    // At the end of the countdown the open popup turns into the claim form, with no need to close
    // and reopen it.
    CountDownSlot(
        _timer, _slot, [this, isMain] { Setup(PopupType::CanClaim, _slot, isMain); },
        [this](float progress) { ShowProgress(progress); });
  }

  // The paid finish is offered for this one slot and only during its build. The main button then
  // takes the secondary style beside it.
  const bool fast = _type == PopupType::Unlocking && _slot == kFastSlot;
  _fastButton->SetActive(fast);
  ui::Theme::Apply(*_button,
                   fast ? ui::Theme::ButtonStyle::Secondary : ui::Theme::ButtonStyle::Primary);
  if (!fast) return;
  _fastButton->SetInteractable(true);
  _fastButton->Show(
      {.currency = Currency::Hard, .amount = getUnlockGold(), .caption = text("troopSlot.finish")});
}

// `progress` is a share from 0 to 1, so 0.25 is written as "25%".
void UnlockTankSlotPop::ShowProgress(float progress) {
  _progress->ShowShare(progress, fmt::format("{:.0f}%", progress * 100));
}

void UnlockTankSlotPop::ShowRewards() {
  // The cells of the previous form go first, or a second Setup() would add to them.
  Utils::RemoveAllChildren(*_rewards);
  const auto* data = TankSlotBuildFactoryManager::GetBuildSolt(_slot);
  auto rewards =
      data ? PassportUtil::GetList(data->reward, false) : std::vector<PassportUtil::RewardEntry>();
  const bool shown =
      !rewards.empty() && _type != PopupType::Locked && _type != PopupType::NotAvailable;
  _rewardsPanel->SetActive(shown);
  if (!shown) return;
  // This call also shortens `rewards`, so it has to come before the loop. Its result then makes
  // the ammunition entry that is left show as a group.
  const bool isGroup = IsShellGroup(rewards);
  for (const PassportUtil::RewardEntry& reward : rewards) {
    const bool isAmmo = reward.kind == PassportUtil::PassportRewardItemType::Ammos;
    Utils::InstantiateListItem(*_rewardItem, *_rewards).Setup(reward, isGroup && isAmmo);
  }
}

void UnlockTankSlotPop::OnButton() {
  if (_leadsToBattle) return App::ScreenManager()->ShowScreen(Screens::SelectionMode);
  // The forms not handled here share Back() with the back key, so the claim button takes the same
  // path as closing the popup.
  if (_type == PopupType::CanUnlock) return StartUnlock();
  Back();
}

Def<RankData> UnlockTankSlotPop::MissingRank() const {
  return TankSlotBuildFactoryManager::GetUnlockData(_slot).rank;
}

void UnlockTankSlotPop::GoToRank() {
  App::ScreenManager()->Close(this);
  ui::Get<RankListWindow>()->JumpData(MissingRank());
  App::ScreenManager()->ShowScreen(Screens::RankWindow);
  ui::Sounds().PlayPopUpOpen();
}

int UnlockTankSlotPop::getUnlockGold() const {
  const auto* data = TankSlotBuildFactoryManager::GetBuildSolt(_slot);
  return data ? data->unlockHardCurrency : 0;
}

void UnlockTankSlotPop::StartUnlock() {
  // Keeps a second tap from starting the build twice. SlotChanged for this slot or a new Setup()
  // enables the button again.
  _button->SetInteractable(false);
  App::TankSlotBuildFactoryManager().StartBuild(_slot);
  App::ScreenManager()->Close(this);
}

void UnlockTankSlotPop::StartFastUnlock() {
  // The balance is checked before the button is disabled, so it still works after a shortage has
  // been shown.
  if (App::UserProfile().HardCurrency() < getUnlockGold())
    return App::ShowShortage(Currency::Hard, getUnlockGold(), "StartFastUnlock");
  _fastButton->SetInteractable(false);
  // The flag tells a paid finish from a free claim: true here, false in ClaimRewards().
  App::TankSlotBuildFactoryManager().Claim(_slot, true);
  App::ScreenManager()->Close(this);
}

void UnlockTankSlotPop::ClaimRewards() {
  // The button's state also marks a claim under way. The back key gets here without touching the
  // button, so the state must be tested to keep it from claiming twice.
  if (!_button->Interactable()) return;
  _button->SetInteractable(false);
  App::TankSlotBuildFactoryManager().Claim(_slot, false);
  // The player may have opened it before its turn in the queue came.
  App::ScreenManager()->DequeueWindow(this);
  App::ScreenManager()->Close(this);
}

void UnlockTankSlotPop::Back() { _type == PopupType::CanClaim ? ClaimRewards() : Window::Back(); }

void UnlockTankSlotPop::Dismiss() {
  // A countdown that outlived the window could still call Setup() at its end and refill a closed
  // popup.
  ui::StopCountdown(_timer);
  Window::Dismiss();
}
