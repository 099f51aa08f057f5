/*
 * Shows one member of a squad, or a free place, and lets the local player change his tanks from
 * it. SetUp keeps a copy of the member and redraws everything from it. The tank buttons are bound
 * once in Wire and check that copy when pressed, so what a tap may do follows the latest SetUp.
 */
#include "garage/level_select/squad_slot.h"

#include "app/session.h"
#include "data/catalogue.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_utils.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "profile/local_profile.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SquadSlot);

// A null item switches to the empty picture and leaves the old sprite and colour untouched behind
// it.
void SquadSlot::TankInfo::SetUp(const std::shared_ptr<TankItem>& item) {
  tank->SetActive(item != nullptr);
  notTank->SetActive(!item);
  if (!item) return;
  _tankTumb->SetSprite(item->GarageTumbnail());
  _bgSelected->SetColor(item->Data()->RequiresPremium() ? ui::Theme::kGold
                                                        : Utils::ConvertTierColor(item->Tier()));
}

void SquadSlot::Wire(Wiring& w) {
  for (int slot = 0; const TankInfo& info : _tanks) {
    // The slot is captured by value, so each button keeps its own number instead of the final
    // count.
    w.Click(info.button, [this, slot] { OpenQuickTankPopup(slot); });
    ++slot;
  }
}

bool SquadSlot::IsLocalPlayer() const {
  return _member && _member->publicId == App::UserProfile().PublicId();
}

void SquadSlot::SetUp(const Member* member) {
  // Must come before IsLocalPlayer, which reads the stored copy rather than the argument.
  _member = member ? std::optional(*member) : std::nullopt;
  const bool isSelf = IsLocalPlayer(), ready = member && member->ready;
  _rank->SetActive(member != nullptr);
  _leader->SetActive(member && member->leader);
  // The leader gets no ready sign, though the colour below still turns green for him when he is
  // ready.
  _readyGo->SetActive(ready && !member->leader);
  _color->SetColor(!member ? ui::Theme::kSteel : ready ? ui::Theme::kGreen : ui::Theme::kOrange);
  _title->SetColor(Color::White().WithAlpha(member ? 1 : 0.5f));
  _ourline->SetActive(isSelf);
  for (size_t slot = 0; TankInfo & info : _tanks) {
    // A free place, a list that is too short and an unset entry all end in the empty id. With two
    // equipped tanks, slot 2 is past the end and takes this path.
    const UniqueId id = member && slot < member->equippedTanks.size()
                            ? member->equippedTanks[slot].value_or(UniqueId::Empty)
                            : UniqueId::Empty;
    const Def<TankData> tank = Catalogue::Current().tanks.Get(id);
    info.SetUp(tank ? tank->CreateItem() : nullptr);
    info.button->SetActive(isSelf);
    ++slot;
  }
  if (!member) {
    _title->SetText(LocalizationKey("party.waiting").GetLocalized());
    return _statusText->SetText("");
  }
  const auto& ranks = Catalogue::Current().ranks;
  // A rank id that the catalogue does not know falls back to the first rank, so sprite and title
  // can still be read.
  const Def<RankData> rank = ranks.Get(member->rankId, ranks[0]);
  _title->SetText(member->name);
  _rank->SetSprite(rank->Sprite());
  _statusText->SetText(rank->Title());
}

void SquadSlot::OpenQuickTankPopup(int slotIndex) {
  // IsLocalPlayer is false for a free place, so _member is known to hold a value further down. A
  // slot that is not unlocked is ignored without a message.
  if (!IsLocalPlayer() ||
      TankSlotBuildFactoryManager::GetTankSlotStatus(slotIndex) != TankSlotStatus::Unlocked)
    return;
  if (_member->ready && !_member->leader) {
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("team.readyCannotChange").GetLocalized());
  }
  QuickEquip::ShowTankPopup(slotIndex, QuickEquip::Tab::Tank);
}
