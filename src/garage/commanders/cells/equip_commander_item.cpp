/*
 * Shows commanders who can be put on the tank of the troop slot being equipped, and sends them to
 * serve or to rest. The slot is not stored but asked for through a callback each time, so the tank
 * is looked up afresh on every refresh and every tap. Setup paints what belongs to the commander,
 * while RefreshCellView paints what depends on the tank and runs again whenever the manager
 * reports a change of tank commanders.
 */
#include "garage/commanders/cells/equip_commander_item.h"

#include "app/session.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/commanders/cells/stars.h"
#include "garage/commanders/commander_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EquiCommanderItem);
REGISTER_COMPONENT(CommanderComplexItem);

void EquiCommanderItem::Wire(Wiring& w) {
  w.Click(_btnGotoWar, &EquiCommanderItem::Equip);
  w.Click(_btnRest, &EquiCommanderItem::Unequip);
}

void EquiCommanderItem::OnCreated() {
  App::CommanderManager().TankCommanderStateRefreshed.Bind(this,
                                                           &EquiCommanderItem::RefreshCellView);
}

int EquiCommanderItem::CurrentSlotIndex() const {
  // Without a callback, or with any negative answer, the result is -1, so callers have a single
  // value for no slot.
  return _onGetCurrentSlotIndex ? std::max(_onGetCurrentSlotIndex(), -1) : -1;
}

UniqueId EquiCommanderItem::Tank() const {
  const auto& troop = App::UserProfile().EquippedTanks();
  const int slot = CurrentSlotIndex();
  // A slot past the end of the troop or one without a tank gives the empty id, just as no slot
  // does.
  return slot >= 0 && slot < std::ssize(troop) && troop[slot] ? troop[slot]->UniqueId()
                                                              : UniqueId();
}

void EquiCommanderItem::Setup(const Def<CommanderData>& commander) {
  _commander = commander;
  const auto* role = App::CommanderManager().RoleInUse(IdOf(commander));
  const auto item = commander->CreateCommanderItem();
  if (role) item->SetResult(*role);
  _thumbnail->SetSprite(commander->Thumbnail());
  _titleText->SetText(item->Title());
  _levelText->SetText(LocalizationKey("commanders.level").GetLocalized(item->GetCurrentLevel()));
  _stars->SetupStarInfo(role ? role->star : 0, commander->StarList().Count());
  const auto skills = item->GetUnlockedSkills(role ? role->star : 0);
  std::vector<std::string> names;
  for (const Def<SkillData>& skill : skills) names.push_back(skill->Title());
  _skillsText->SetText(names.empty() ? LocalizationKey("commanders.noSkills").GetLocalized()
                                     : fmt::format("{}", fmt::join(names, ", ")));
  // Icons without a skill get an empty sprite, which clears what an earlier commander left there.
  // Skills beyond the number of icons appear in the text only.
  for (size_t i = 0; i < _skillIcons.size(); ++i)
    ui::ShowOrHide(*_skillIcons[i], i < skills.size() ? skills[i]->Thumbnail() : Asset<Sprite>());
  RefreshCellView();
}

void EquiCommanderItem::RefreshCellView() {
  // The manager's event can arrive before Setup has named a commander.
  if (!_commander) return;
  CommanderManager& commanders = App::CommanderManager();
  const bool serves = commanders.IsCommanderInWar(Tank(), IdOf(_commander));
  _face->SetColor(commanders.GetQualityColor(IdOf(_commander)));
  _equippedObj->SetActive(serves);
  _btnRest->SetActive(serves);
  _btnGotoWar->SetActive(!serves);
}

// The buttons are not switched here. They follow in RefreshCellView, so that they show what the
// manager holds and not what was tapped.
void EquiCommanderItem::Assign(bool serves) {
  ui::Sounds().PlayBackWithoutAnimation();
  const UniqueId tank = Tank();
  if (tank.IsEmpty()) {
    return App::Get<GameEventsController>().PlainTextPrompt(
        LocalizationKey("commanders.noTank").GetLocalized());
  }
  App::CommanderManager().SetCommanderGotoWar(serves, tank, IdOf(_commander));
}

void CommanderComplexItem::Setup(const Def<CommanderData>& left, const Def<CommanderData>& right,
                                 const std::function<int()>& slotIndex) {
  for (const auto& [item, commander] : {std::pair(_leftItem, left), std::pair(_rightItem, right)}) {
    item->SetActive(static_cast<bool>(commander));
    // The callback has to be in place before Setup, which ends in RefreshCellView and asks for the
    // slot there.
    item->AddListener(slotIndex);
    if (commander) item->Setup(commander);
  }
}

void CommanderComplexItem::RefreshCellView() {
  _leftItem->RefreshCellView();
  _rightItem->RefreshCellView();
}
