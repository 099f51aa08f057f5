// The choices by which the lists of tanks are narrowed.
#pragma once

#include <functional>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/controls/toggle.h"
#include "ui/window.h"

// The toggle of one tier.
class TankFilterTierItem final : public ui::Widget {
 public:
  // `onChange` runs whenever the toggle goes on or off.
  void SetUp(const std::string& text, std::function<void(bool)> onChange);
  Toggle& SelfToggle() const { return *_selfToggle; }

 private:
  Ref<Toggle> _selfToggle;
  Ref<Text> _tierText, _selectTierText;
  FIELDS(_selfToggle, _tierText, _selectTierText)
};

// The highest tier of all tanks.
int MaxTankTier();
// One toggle for each tier, as copies of `original` below `parent`. `chosen` gets the tier of a
// toggle that goes on, and 0 when the last one goes off.
std::vector<Ref<TankFilterTierItem>> MakeTierToggles(const Ref<TankFilterTierItem>& original,
                                                     SceneObject& parent,
                                                     const LocalizationKey& text,
                                                     std::function<void(int tier)> chosen);

// What the two popups share: a row of tiers, a row of other choices, and the button that applies
// both.
class TankFilterBase : public GameScreen::Window {
 public:
  virtual void OnFilterOK() = 0;

 protected:
  void Defaults() override { _sortToggles.resize(2); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  virtual bool SoundsOnChoice() const { return true; }
  void OnTierChanged(int tier);
  void OnSortChanged(int index);
  // Switches all choices off.
  void ClearChoices();

  // 0 stands for all tiers.
  int _currentTier = 0, _currentSort = 0;
  std::vector<Ref<TankFilterTierItem>> _tierItems;

  Ref<SceneObject> _tierItemParent;
  Template<TankFilterTierItem> _baseTierItem;
  std::vector<Ref<Toggle>> _sortToggles;
  LocalizationKey _tierText = "tankList.tier";
  FIELDS_AND(GameScreen::Window, _tierItemParent, _baseTierItem, _sortToggles, _tierText)
};

// Narrows the preview's list to one tier, in its own order or by power.
class TankFilterPop final : public TankFilterBase {
 public:
  using Tanks = std::vector<Def<TankData>>;
  Event<const Tanks&> OnFilterComplete;

  // What is chosen when the popup opens, and what it chooses from.
  void TakeAdvise(int tier, int sort);
  void TakeAdvise(Tanks tanks) { notUnlockedTanks = std::move(tanks); }
  void ResetFilter() { ClearChoices(); }
  void OnFilterOK() override;
  void Show() override;

  static Tanks Filter(Tanks tanks, int tier, bool byPower);

 private:
  Tanks notUnlockedTanks;
};

// Narrows the list beside the tech tree, by tier and by ownership.
class TankSkillFilterPop final : public TankFilterBase {
 public:
  enum class Ownership { All, Owned, NotOwned };
  using Tanks = std::vector<Def<TankData>>;
  Event<const Tanks&> OnFilterComplete;

  void OnFilterOK() override;
  static Tanks Filter(int tier, Ownership ownership);

 private:
  void Defaults() override { _sortToggles.resize(3); }
  bool SoundsOnChoice() const override { return false; }
};
