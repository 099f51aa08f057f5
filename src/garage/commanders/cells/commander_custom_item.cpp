/*
 * Draws one commander as a card, or an empty slot if there is none. `Setup` stores the commander,
 * and `Refresh` reads his progress from the manager and reduces it to one state, which `SetState`
 * turns into visible panels. A loan adds a countdown whose end calls `Refresh` again. A click only
 * raises `Chosen` with this card, while `Select` opens the commander directly.
 */
#include "garage/commanders/cells/commander_custom_item.h"

#include "data/tokens/commander_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/commanders/cells/commander_role_item.h"
#include "garage/commanders/cells/stars.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderCustomItem);

void CommanderCustomItem::Wire(Wiring& w) {
  w.OwnClick(&CommanderCustomItem::SelectOnClick);
  w.StartsHidden(_selectObj, _tutorialHandTip);
}

// An empty slot answers with a default id instead of reading the missing commander.
UniqueId CommanderCustomItem::CommanderId() const {
  return _roleInfo ? IdOf(_roleInfo) : UniqueId();
}

void CommanderCustomItem::Setup(const Def<CommanderData>& commander) {
  _roleInfo = commander;
  Refresh();
}

// The commander is cleared as well as the panels, so a later `Refresh` keeps the slot empty.
void CommanderCustomItem::SetEmpty() {
  _roleInfo = nullptr;
  SetState(CommanderCustomState::StayTuned);
}

void CommanderCustomItem::Refresh() {
  if (!_roleInfo) return SetEmpty();
  CommanderManager& commanders = App::CommanderManager();
  const UniqueId id = CommanderId();
  const auto* role = commanders.GetRoleResult(id);
  _icon->SetSprite(_roleInfo->Thumbnail());
  _name->SetText(_roleInfo->Title());
  // `role` is null when the manager has no result for this commander, and his face is then steel.
  // The stars below use a separate lookup and fall back to 0.
  _face->SetColor(role ? commanders.GetQualityColor(id) : ui::Theme::kSteel);
  const auto* inUse = commanders.RoleInUse(id);
  _stars->SetupStarInfo(inUse ? inUse->star : 0, _roleInfo->StarList().Count());
  // The dot means that the player can recruit or claim the commander, and the arrow that he can pay
  // for the next level or star.
  const CommanderCardState next = commanders.GetCommanderState(id);
  const bool isOpen = !App::Get<CommanderController>().Locked();
  // Compares by the enum's order: each state up to `CanClaim` lights the dot. A state inserted
  // before it would light the dot too.
  _alert->Show(isOpen && next <= CommanderCardState::CanClaim);
  _alertCanUp->SetActive(
      isOpen && (next == CommanderCardState::CanUpStar || next == CommanderCardState::CanUpLevel));

  using enum CommanderCustomState;
  const auto* loan = commanders.GetExperienceRoleResult(id);
  // The first match wins. A commander who is not enabled shows as coming soon even if owned, and a
  // valid loan is enough to avoid the lock.
  SetState(!_roleInfo->Enable()                                         ? CommingSoon
           : !role && !CommanderController::IsValidExperienceRole(loan) ? Lock
           : commanders.IsCommanderInWar(id)                            ? Active
                                                                        : Rest);
  ShowLoan();
}

// `Rest` has no overlay of its own: only the card panel is on.
void CommanderCustomItem::SetState(CommanderCustomState state) {
  using enum CommanderCustomState;
  curState = state;
  _cardPanel->SetActive(state != StayTuned);
  _emptyPanel->SetActive(state == StayTuned);
  _displayObj->SetActive(state == Active);
  _lockedObj->SetActive(state == Lock);
  _lockedCommingSoonObj->SetActive(state == CommingSoon);
  // The empty material takes the grey off again when a locked card becomes available.
  _icon->SetMaterial(state == Lock || state == CommingSoon ? ui::Theme::Grey() : Asset<Material>());
}

void CommanderCustomItem::ShowLoan() {
  const auto* loan = App::CommanderManager().GetExperienceRoleResult(CommanderId());
  const bool onLoan = CommanderController::IsValidExperienceRole(loan);
  _loanTime->SetActive(onLoan);
  // When the countdown ends, `Refresh` recomputes the state, so the card locks if the player does
  // not own the commander. `expiresAt` is read only for a valid loan.
  if (onLoan) _loanTime->CountTo(*loan->expiresAt, {.ended = [this] { Refresh(); }});
}

void CommanderCustomItem::SetSelect(bool selected) { _selectObj->SetActive(selected); }

void CommanderCustomItem::SelectOnClick() {
  if (CanClick()) Chosen.Raise(*this);
}

void CommanderCustomItem::Select() { OpenCommander(_roleInfo); }
