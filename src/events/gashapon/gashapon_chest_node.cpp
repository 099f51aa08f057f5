/*
 * Shows one chest of the track as locked, claimable or received, and passes its clicks on to the
 * window or the manager. `Setup` stores the reward that both click handlers use later.
 */
#include "events/gashapon/gashapon_chest_node.h"

#include "app/catalogue.h"
#include "data/themes/gashapon_window_ui_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/gashapon/gashapon_window.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GashaponChestNode);

void GashaponChestNode::Wire(Wiring& w) {
  w.Click(_claimButton, &GashaponChestNode::ClaimChest);
  w.Click(_previewButton, &GashaponChestNode::RewardPreview);
}

void GashaponChestNode::Setup(const ChestReward& reward, int currentTarget, bool received) {
  _reward = reward;
  // With a target of 50, 49 spins leave the chest locked and 50 make it claimable. A received
  // chest is no longer claimable, so exactly one of the two buttons is shown.
  const bool locked = currentTarget < reward.target, claimable = !locked && !received;
  if (const auto theme = App::CurrentGashaponUiData(ui::Get<GashaponWindow>()->GetCurTheme()))
    _giftIcon->SetSprite(theme->ExtraBoxSprite());
  _targetText->SetText(std::to_string(reward.target));
  _fullPointObj->SetActive(!locked);
  _emptyPointObj->SetActive(locked);
  _checkObj->SetActive(received);
  _claimButton->SetActive(claimable);
  _previewButton->SetActive(!claimable);
  _effectObj->SetActive(claimable);
  const Color color = received ? _receivedColor : locked ? _normalColor : _unlockedColor;
  _giftIcon->SetColor(color);
  _targetText->SetColor(color);
  if (claimable) ui::Animate(_giftIcon->Object(), "wiggle");
}

void GashaponChestNode::ClaimChest() {
  // The manager knows a chest by its target alone. A target of 0 or less sends nothing, and
  // `PlayCheck` can refuse the click.
  if (_reward.target > 0 && ui::Get<GashaponWindow>()->PlayCheck())
    App::GashaponManager().ClaimChest(_reward.target);
}

void GashaponChestNode::RewardPreview() {
  ui::Sounds().PlayPopUpOpen();
  ui::Get<GashaponWindow>()->PreviewChest(_reward, RectOf(*this));
}
