/*
 * Draws one commander's card and decides where a tap on a commander leads. Setup stores the
 * commander and hands over to Refresh, which paints what depends on the player's result for him
 * and then calls ShowState for the loan, the delivery and the status line. The countdowns started
 * there lead back to Refresh when they end, so an open card moves on to its next state by itself.
 * Refresh and ShowState dereference the stored commander, so they may run only after Setup was
 * given one.
 */
#include "garage/commanders/cells/commander_role_item.h"

#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "data/progress/player_level_data.h"
#include "data/tokens/commander_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/commanders/cells/stars.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/commanders/commander_preview_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderRoleItem);

// The general lock is checked before the commander himself, so while it holds even a null
// commander brings up the message with the level.
void OpenCommander(const Def<CommanderData>& commander) {
  CommanderManager& commanders = App::CommanderManager();
  if (commanders.isLocked()) {
    const int level = User::Profile::Data().CommanderLevelUnlocked()->Level();
    return App::ShowMessage(LocalizationKey("commanders.unlocksAt").GetLocalized(level));
  }
  if (!commander) return;
  if (!commander->Enable())
    return commanders.OpenUnlockCommanderPop(commander, RoleInfoPopType::Preview);
  // The window must have its commander before it is shown, because without one it falls back to
  // the first of the sorted list.
  ui::Get<CommanderDetailsWindow>()->Setup(commander);
  App::ScreenManager()->ShowScreen(Screens::CommanderDetailsScreen);
  ui::Sounds().PlayBottomBarButtons();
}

void CommanderRoleItem::Wire(Wiring& w) {
  w.OwnClick(&CommanderRoleItem::Select);
  w.StartsHidden(_tutorialHandTip);
}

void CommanderRoleItem::Select() {
  if (_commander) OpenCommander(_commander);
}

void CommanderRoleItem::Setup(const Def<CommanderData>& commander) {
  _commander = commander;
  _tutorialHandTip->SetActive(false);
  _cardPanel->SetActive(static_cast<bool>(commander));
  _emptyPanel->SetActive(!commander);
  if (commander) Refresh();
}

void CommanderRoleItem::Refresh() {
  CommanderManager& commanders = App::CommanderManager();
  const UniqueId id = IdOf(_commander);
  // Null when the player has no result for this commander. The item then goes without SetResult,
  // no star is lit and the frame is steel.
  const auto* role = commanders.GetRoleResult(id);
  const auto item = _commander->CreateCommanderItem();
  if (role) item->SetResult(*role);

  _titleText->SetText(item->Title());
  _icon->SetSprite(_commander->Thumbnail());
  // A loan is enough to give the portrait its colours, while the frame and the stars go by the
  // player's own result alone.
  _icon->SetMaterial(role || commanders.GetExperienceRoleResult(id) ? Asset<Material>()
                                                                    : ui::Theme::Grey());
  _face->SetColor(role ? commanders.GetQualityColor(id) : ui::Theme::kSteel);
  ui::ShowOrHide(
      *_levelText,
      role ? LocalizationKey("commanders.level").GetLocalized(item->GetCurrentLevel()) : "");
  _starPanel->SetupStarInfo(role ? role->star : 0, _commander->StarList().Count());
  _alert->Show(App::Get<CommanderController>().HasNotificitionByRoleId(id));
  const Def<PlayerLevelData> opens = User::Profile::Data().CommanderLevelUnlocked();
  // The lock on all commanders takes precedence, so its level is shown even on a card whose
  // commander is not enabled either.
  _lock->Show(commanders.isLocked()
                  ? LocalizationKey("commanders.unlockLevel").GetLocalized(opens->Level())
              : _commander->Enable() ? ""
                                     : LocalizationKey("commanders.state.notOpen").GetLocalized());
  ShowState();
}

// Countdowns on this card call this function when they end.
void CommanderRoleItem::ShowState() {
  const UniqueId id = IdOf(_commander);
  const auto* loan = App::CommanderManager().GetExperienceRoleResult(id);
  const bool onLoan = CommanderController::IsValidExperienceRole(loan);
  _loanTime->SetActive(onLoan);
  ui::ShowOrHide(*_experienceCardText,
                 onLoan ? LocalizationKey("commanders.onLoan").GetLocalized(loan->star) : "");
  if (onLoan) {
    // IsValidExperienceRole has made sure that expiresAt is set. Listeners of ExpireEvent are told
    // before the card redraws itself.
    _loanTime->CountTo(*loan->expiresAt, {.ended = [this] {
      ExpireEvent.Raise();
      Refresh();
    }});
  }
  const OrderPtr order = App::Get<CommanderController>().GetCurrUpgradeOrder(_commander);
  const bool inDelivery = order && order->State() == OrderState::PendingDelivery;
  _countdown->SetActive(inDelivery);
  if (inDelivery)
    _countdown->CountTo(order->DeliverTimeNoVip().value_or(DateTime()),
                        {.ended = [this] { Refresh(); }});
  const bool isMissing =
      App::CommanderManager().GetCommanderState(id) == CommanderCardState::NotActive;
  _statusText->SetColor(isMissing ? ui::Theme::kFaint : *ui::Theme::ColorNamed("lime"));
  // A commander who is not released yet has a lock in place of this text.
  ui::ShowOrHide(*_statusText, inDelivery || !_commander->Enable()
                                   ? ""
                                   : App::CommanderManager().GetStateKey(id));
}
