// The tabs of the `DecorateWindow`.
#pragma once

#include "garage/customs/customs_list_window.h"

// Lists the patterns from the shared lists, which it rebuilds on each call of Customs().
class PatternsListWindow final : public CustomsListWindow {
 public:
  PatternsListWindow() : CustomsListWindow(CustomsKind::Parrern) {}

 private:
  std::vector<CustomPtr> Customs() const override;
  CustomPtr CreateCustom(UniqueId id) const override;
  void TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const override;
};

// The same as the patterns tab, but it reads the decals from that rebuild.
class DecalsListWindow final : public CustomsListWindow {
 public:
  DecalsListWindow() : CustomsListWindow(CustomsKind::Decals) {}

 private:
  std::vector<CustomPtr> Customs() const override;
  CustomPtr CreateCustom(UniqueId id) const override;
  void TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const override;
};

// Overrides OnCreated() as well, to follow the drone controller's refresh event; the pattern and
// decal tabs bind no event.
class DronesListWindow final : public CustomsListWindow {
 public:
  DronesListWindow() : CustomsListWindow(CustomsKind::Drones) {}

 private:
  void OnCreated() override;
  std::vector<CustomPtr> Customs() const override;
  CustomPtr CreateCustom(UniqueId id) const override;
  void TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const override;
};

// Works like the drones tab, with the trail controller as its source.
class TrailsListWindow final : public CustomsListWindow {
 public:
  TrailsListWindow() : CustomsListWindow(CustomsKind::Trail) {}

 private:
  void OnCreated() override;
  std::vector<CustomPtr> Customs() const override;
  CustomPtr CreateCustom(UniqueId id) const override;
  void TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const override;
};

// Clan cards come from the clan's store. The decorations and the flags have a tab each.
class ClanCardsListWindow : public CustomsListWindow {
 public:
  ClanCardsListWindow() : ClanCardsListWindow(CustomsKind::ClanCard) {}
  void Show() override;
  void Dismiss() override;

 protected:
  // Lets the flags tab reuse this class. The kind is later turned into a card type by
  // CardTypeOf(), so it should be ClanCard or ClanCardFlag.
  explicit ClanCardsListWindow(CustomsKind kind) : CustomsListWindow(kind) {}

 private:
  void OnCreated() override;
  std::vector<CustomPtr> Customs() const override;
  CustomPtr CreateCustom(UniqueId id) const override;
  void TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const override;
  // Started by Show(); reports the selected card's expiry to the buy window.
  Routine UpdateBuyWindowExpireTime();
};

// Needs no overrides, since the base class filters and equips by Kind().
class ClanFlagsListWindow final : public ClanCardsListWindow {
 public:
  ClanFlagsListWindow() : ClanCardsListWindow(CustomsKind::ClanCardFlag) {}
};
