/*
 * Runs the filter popups for tanks. The base class turns presses on the toggles into a current
 * tier and a current sort, and the Apply button hands both to the derived popup. That popup
 * filters its tanks, raises OnFilterComplete with the result and closes itself. Tier 0 stands for
 * all tiers. The sort index means the order in one popup and the ownership in the other.
 */
#include "garage/tank_list/tank_filters.h"

#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankFilterTierItem);
REGISTER_COMPONENT(TankFilterPop);
REGISTER_COMPONENT(TankSkillFilterPop);

void TankFilterTierItem::SetUp(const std::string& text, std::function<void(bool)> onChange) {
  _tierText->SetText(text);
  _selectTierText->SetText(text);
  _selfToggle->Changed.Bind(this, std::move(onChange));
}

// An empty catalogue gives 0, and then no tier toggles are made.
int MaxTankTier() {
  int tier = 0;
  for (const Def<TankData>& tank : Catalogue::Current().tanks) tier = std::max(tier, tank->Tier());
  return tier;
}

std::vector<Ref<TankFilterTierItem>> MakeTierToggles(const Ref<TankFilterTierItem>& original,
                                                     SceneObject& parent,
                                                     const LocalizationKey& text,
                                                     std::function<void(int tier)> chosen) {
  ToggleGroup& group = parent.GetOrAddComponent<ToggleGroup>();
  // Lets the player switch the chosen tier off again, which means all tiers.
  group.allowSwitchOff = true;
  std::vector<Ref<TankFilterTierItem>> items;
  for (int tier = 1; tier <= MaxTankTier(); ++tier) {
    auto& item = Utils::InstantiateListItem(*original, parent);
    item.SetUp(text.GetLocalized(Utils::IntToRoman(tier)), [chosen, tier, &group](bool on) {
      // A toggle that goes off reports tier 0 only if no other is on. Moving from tier 3 to 5 thus
      // doesn't reset the choice, while pressing 5 again does.
      if (on || !group.ActiveToggle()) chosen(on ? tier : 0);
    });
    item.SelfToggle().SetGroup(&group);
    items.emplace_back(&item);
  }
  return items;
}

void TankFilterBase::Wire(Wiring& w) {
  for (int i = 0; i < std::ssize(_sortToggles); ++i) {
    w.Changed(_sortToggles[i], [this, i](bool on) {
      // Only the toggle that goes on counts; the one it replaces is ignored.
      if (on) OnSortChanged(i);
    });
  }
  w.Control("Apply", &TankFilterBase::OnFilterOK);
}

void TankFilterBase::OnCreated() {
  Window::OnCreated();
  _tierItems = MakeTierToggles(_baseTierItem, *_tierItemParent, _tierText,
                               [this](int tier) { OnTierChanged(tier); });
  ToggleGroup& sorts = Object().GetOrAddComponent<ToggleGroup>();
  for (const auto& toggle : _sortToggles) toggle->SetGroup(&sorts);
  // Marks the first sort without running OnSortChanged, which could play a sound.
  _sortToggles.front()->SetIsOnSilently(true);
}

void TankFilterBase::OnTierChanged(int tier) {
  _currentTier = tier;
  if (SoundsOnChoice()) ui::Sounds().PlayBattleButtonSound();
}

void TankFilterBase::OnSortChanged(int index) {
  _currentSort = index;
  if (SoundsOnChoice()) ui::Sounds().PlayBattleButtonSound();
}

// Needs the toggle groups that OnCreated makes, so it can't run before then.
void TankFilterBase::ClearChoices() {
  _currentTier = _currentSort = 0;
  _tierItemParent->GetComponent<ToggleGroup>()->SetAllOff(false);
  GetComponent<ToggleGroup>()->SetAllOff(false);
}

void TankFilterPop::TakeAdvise(int tier, int sort) {
  _currentTier = tier;
  _currentSort = sort;
}

void TankFilterPop::Show() {
  Window::Show();
  const int tier = Clamp(_currentTier, 0, static_cast<int>(std::ssize(_tierItems)) - 1);
  // An index past the end is held to the last toggle: with 2 toggles, 5 becomes 1.
  const int sort = Clamp(_currentSort, 0, static_cast<int>(std::ssize(_sortToggles)) - 1);
  // This zeroes the stored choices, which is why they were copied first.
  ClearChoices();
  if (!_tierItems.empty()) _tierItems[tier]->SelfToggle().SetIsOn(true);
  _sortToggles[sort]->SetIsOn(true);
}

TankFilterPop::Tanks TankFilterPop::Filter(Tanks tanks, int tier, bool byPower) {
  if (tier != 0) std::erase_if(tanks, [&](const auto& tank) { return tank->Tier() != tier; });
  if (!byPower) return tanks;
  // Each power is worked out once, before the sort, because it takes a newly created item. The
  // order is ascending, and equal powers keep their places: 300, 100, 300 becomes 100 and then the
  // two 300s as they stood.
  std::vector<std::pair<int, Def<TankData>>> ordered;
  for (auto& tank : tanks) ordered.emplace_back(CurrentTankPower(*tank->CreateItem()), tank);
  std::ranges::stable_sort(ordered, {}, &std::pair<int, Def<TankData>>::first);
  std::ranges::transform(ordered, tanks.begin(), [](const auto& entry) { return entry.second; });
  return tanks;
}

void TankFilterPop::OnFilterOK() {
  // Listeners get the result before the window is closed.
  OnFilterComplete.Raise(Filter(notUnlockedTanks, _currentTier, _currentSort != 0));
  App::ScreenManager()->Close(this);
}

TankSkillFilterPop::Tanks TankSkillFilterPop::Filter(int tier, Ownership ownership) {
  Tanks tanks;
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    const bool owned = App::UserProfile().HasTank(tank);
    // All skips the test of ownership. Otherwise the tank must match the wish: one that isn't
    // owned passes only if the choice is not Owned.
    if ((tier == 0 || tank->Tier() == tier) &&
        (ownership == Ownership::All || owned == (ownership == Ownership::Owned)))
      tanks.push_back(tank);
  }
  return tanks;
}

void TankSkillFilterPop::OnFilterOK() {
  // The sort index is cast as it is, so the toggles must stand in the order of the Ownership
  // values.
  OnFilterComplete.Raise(Filter(_currentTier, static_cast<Ownership>(_currentSort)));
  App::ScreenManager()->Close(this);
}
