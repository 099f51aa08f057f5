#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/widget.h"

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

  int slot = 0;

 private:
  void Defaults() override { _commanders.resize(3); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  std::shared_ptr<TankItem> LentTank() const;
  void ShowTank(const std::shared_ptr<TankItem>& tank);
  void ShowTech(const std::shared_ptr<TankItem>& tank);
  void ShowCommanders(const TankItem& tank);
  // Whether the competition that is open refuses the tank.
  bool IsRefused(const TankItem& tank) const;

  Ref<Button> _button, _detailsButton;
  Ref<SceneObject> _equipped, _empty, _first, canUseToChampionshipTip;
  Ref<Image> _face, _picture, _techIcon, _stateIcon;
  Ref<Text> _title, _tier, _power, _emptyText, _progressText, _buildTimeText;
  std::vector<Ref<Image>> _commanders;
  FIELDS(_button, _detailsButton, _equipped, _empty, _first, canUseToChampionshipTip, _face,
         _picture, _techIcon, _stateIcon, _title, _tier, _power, _emptyText, _progressText,
         _buildTimeText, _commanders)
};
