#pragma once

#include <memory>

#include "data/fwd.h"
#include "metagame/records/competition/bounty_war.h"
#include "ui/kit/marks.h"

class ChampionshipData;

// The pattern, decal or drone on a tank that a bounty war lends: what it does, and how many hours
// it still lasts. An empty place has a dot while the player's stock holds a spare piece.
class LentGearItem final : public ui::Widget {
 public:
  Event<> Tapped;

  void Show(const ChampionshipData& war, HandlerResponses::BountyItemType type, int slot);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _icon;
  Ref<Text> _timeText, _effectText;
  Ref<SceneObject> _worn, _empty;
  Ref<ui::RedDot> _alert;
  FIELDS(_icon, _timeText, _effectText, _worn, _empty, _alert)
};

// One slot of the troop before a battle: its tank, with its skill and its commanders, or how the
// slot is opened. A tap changes the tank, or opens the slot's popup.
class TankStatusInfo final : public ui::Widget {
 public:
  void Show();
  void Dismiss();
  // Opens the claim of a slot that has been built, once.
  void TryOpenClaimPopup();
  void RefreshBountyWarInfos();
  void OpenQuickTankPopup();
  void OpenTankDetailsPopup();
  // Shows the shells that are for sale, at the layout's own choice.
  void OpenAmmoShop();

  int slot = 0;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  std::shared_ptr<TankItem> LentTank() const;
  void ShowTank(const std::shared_ptr<TankItem>& tank);
  void ShowTech(const std::shared_ptr<TankItem>& tank);
  void ShowCommanders(const TankItem& tank);
  void ShowLentGear();
  // Marks a tank whose tier a championship refuses, or a drill advises against. The mark is
  // `canUseToChampionshipTip`, which says the opposite of its name.
  void ShowTierTip(const TankItem& tank);

  Ref<Button> _button, _detailsButton, _ammoButton;
  Ref<SceneObject> _equipped, _empty, _first;
  Ref<Image> canUseToChampionshipTip, _face, _picture, _techIcon, _stateIcon;
  Ref<Text> _title, _tier, _tierTip, _power, _emptyText, _progressText, _buildTimeText, _techText;
  std::vector<Ref<Image>> _commanders;
  // Only shown for a tank that a bounty war lends. `_lentRoom` moves the picture to make room for
  // the panel.
  Ref<SceneObject> _lentPanel, _lentRoom;
  std::vector<Ref<LentGearItem>> _lentGear;
  Def<AmmoData> _subWeaponAmmoData;
  LocalizationKey _techUnEquippedKey = "levelSelect.skillWaits",
                  _techLockedKey = "levelSelect.noSkill";
  FIELDS(_button, _detailsButton, _ammoButton, _equipped, _empty, _first, canUseToChampionshipTip,
         _face, _picture, _techIcon, _stateIcon, _title, _tier, _tierTip, _power, _emptyText,
         _progressText, _buildTimeText, _commanders, _lentPanel, _lentRoom, _lentGear, _techText,
         _subWeaponAmmoData, _techUnEquippedKey, _techLockedKey)
};
