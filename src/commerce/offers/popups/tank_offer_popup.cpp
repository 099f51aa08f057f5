/*
 * Fills and runs the popup that sells one tank. ShowDetails rebuilds the figures and skill cells,
 * while Show puts the tank in the preview and starts a short entry effect. The effect holds a
 * guard that forbids dismissal; both the timer and Dismiss end it through PlayEffectOver.
 */
#include "commerce/offers/popups/tank_offer_popup.h"

#include "app/services.h"
#include "commerce/offers/popups/model_preview.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/attributes/attributes_info_window.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankOfferPopup);
OFFER_POPUP("6f0c2f4be1d24a7c9b5a3e8d7c61f204", TankOfferPopup);

void TankOfferPopup::Wire(Wiring& w) {
  PackOfferWindow::Wire(w);
  w.Click(_lookButton, &TankOfferPopup::ShowTankStore);
  w.StartsHidden(_effect);
}

void TankOfferPopup::ShowDetails() {
  const Def<TankData> tank = Offer().Tank();
  // The old cells go first, even when the new offer has no tank, so a refill neither doubles the
  // skills nor leaves another tank's on show.
  for (const auto& cell : std::exchange(_skills, {})) cell->Object().DestroyNow();
  if (!tank) return;
  const auto item = tank->CreateItem();
  _attributesInfo->SetupTankAlone(*item);
  for (const TechTreeNode* node : SkillNodesOf(*item)) {
    const auto& cell = _skills.emplace_back(&Instantiate(_template, _skillContent.Get()));
    cell->SetActive(true);
    cell->icon->SetSprite(node->Skill()->Thumbnail());
    cell->skillName->SetText(node->Skill()->Title());
  }
}

void TankOfferPopup::Show() {
  PackOfferWindow::Show();
  if (const Def<TankData> tank = Offer().pack ? Offer().Tank() : nullptr)
    _preview->ShowTank(tank->CreateItem());
  PlayEffect();
}

void TankOfferPopup::PlayEffect() {
  constexpr float kEntrySeconds = 0.9f;
  _entry = App::ScreenManager()->ForbidDismiss(*this);
  _effect->SetActive(true);
  // Without the cancel, a timer left from an earlier showing could end the new entry before its
  // 0.9 seconds are over.
  CancelInvoke("EffectOver");
  Invoke("EffectOver", kEntrySeconds, [this] { PlayEffectOver(); });
}

void TankOfferPopup::PlayEffectOver() {
  _effect->SetActive(false);
  _entry.Release();
}

void TankOfferPopup::Dismiss() {
  PackOfferWindow::Dismiss();
  // The pending timer is dropped and its work done at once, so a closed window does not keep the
  // guard.
  CancelInvoke("EffectOver");
  PlayEffectOver();
  _preview->Hide();
}

void TankOfferPopup::ShowTankStore() {
  const Def<TankData> tank = Offer().pack ? Offer().Tank() : nullptr;
  if (!tank) return;
  ui::Sounds().PlayBottomBarButtons();
  ui::Get<TankPreviewListWindow>()->TakeAdvise(tank);
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::TankPreview);
  App::ScreenManager()->EnqueueWindow(this, GameScreen::WindowPriority::High, {}, 0);
}
