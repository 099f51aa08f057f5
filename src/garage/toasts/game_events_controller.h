#pragma once

#include <string>
#include <string_view>

#include "app/managers.h"
#include "data/fwd.h"
#include "ui/messages/notifications_controller.h"
#include "ui/windows/item_tip_popup.h"

namespace PiggyBank {
enum class PiggyEvent;
}

// Shows the toasts of the menus, one after another below the top bar. It may be called in any
// scene; outside the menus nothing is shown. The labels read tags, so a name that a caller puts
// into a ready-made text goes through `Utils::EscapeTags` first.
class GameEventsController final : public Component {
 public:
  enum class GameEvents {
    VipPoints,
    PartyCreated,
    VipLevelUp,
    PiggyBankDeposit,
    CrossReward,
    ClanHelp,
    OnDailybox,
    OffDailyBox,
    Discount,
    VipPurchase,
    NotSkill,
    ADHardReward,
    ADFuelReward,
    VipLogingClain,
    BattlePack,
    Challenge,
    TowerOfFortune,
    BattleChest,
    GoldChest,
    ModeLock,
    SevenDay,
    CashCoupon
  };

  // These three show a text that is ready to be displayed.
  void PlainTextPrompt(std::string message);
  void UnlockTankSlot(std::string content) { PlainTextPrompt(std::move(content)); }
  void ReceiveRewardEmail(std::string message) { PlainTextPrompt(std::move(message)); }

  // Tapping this toast calls `open`.
  void Invite(std::string message, std::string_view icon, std::function<void()> open,
              InvitationTerm term = {});

  // These escape the names and messages in their arguments.
  void ChatMention(std::string_view author, std::string_view message);
  void PartyCreated(std::string_view leaderName);
  // `itemType` is "upgrade", "techUpgrade" or "chest"; any other shows nothing.
  void ClanHelp(std::string_view author, std::string_view itemType);

  // What a video has paid. Both also open the popup of obtained items.
  void AppUserProfileADHardRewerd(int number);
  void AppUserProfileADFuelRewerd(int number);

  void OnDailyBox() { Prompt(GameEvents::OnDailybox); }
  void OffDailyBox() { Prompt(GameEvents::OffDailyBox); }
  void Discount() { Prompt(GameEvents::Discount); }
  void NotSkill() { Prompt(GameEvents::NotSkill); }
  void BattleChest() { Prompt(GameEvents::BattleChest); }
  void GoldChest() { Prompt(GameEvents::GoldChest); }
  void CashCoupon();
  void VipPurchase(int viplevel);
  void PiggyDeposit(PiggyBank::PiggyEvent type, int amount);

  // These tell that something is still locked. `MissionPrompt` knows `BattlePack`, `Challenge` and
  // `TowerOfFortune`.
  void MissionPrompt(GameEvents type);
  void MissionBattle(const Def<ModeData>& modeData);
  void SevenDaysLockedTip();

  void ShowItemPopup(SceneObject& position, ItemTipPopup::ItemTip itemType);
  void HideItemPopup();

 private:
  void OnCreated() override;
  void AppUserProfileVipPointsChanged(int oldPoints, int newPoints);
  void AppUserProfileVipLevelChanged();
  void Prompt(GameEvents kind);
};

namespace App {

inline ::GameEventsController& GameEventsController() { return Get<::GameEventsController>(); }

}  // namespace App
