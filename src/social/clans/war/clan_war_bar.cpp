/*
 * Draws the shares of two clans as one bar: green fills one part and red the rest, the glows sit
 * where they meet, and the chest marks stand at fixed shares. UpdateStatusBar redraws this and
 * remembers the share, so that the next call can tell whether a chest was passed on the way up and
 * start Flash.
 */
#include "social/clans/war/clan_war_bar.h"

#include "app/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_war_data.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "social/clans/war/war_facts.h"

REGISTER_COMPONENT(ClanWarBar);

namespace {

void PlaceAt(SceneObject& mark, float share) {
  RectTransform& place = RectOf(mark);
  // Both anchors at one point tie the mark to a fraction of the parent's width, so it keeps its
  // place when the bar is resized.
  place.SetAnchors({share, 0.5f}, {share, 0.5f});
  place.SetAnchoredX(0);
}

}  // namespace

void ClanWarBar::Defaults() { _chests.resize(kChestShares.size()); }

void ClanWarBar::OnCreated() {
  _greenBarOriginalColor = _greenBar->GetColor();
  _redBar->SetFillDirection(Image::Fill::Leftward);
  for (size_t i = 0; i < _chests.size(); ++i) PlaceAt(*_chests[i].mark, kChestShares[i]);
}

void ClanWarBar::UpdateStatusBar(float greenPercent) {
  const float share = Clamp01(greenPercent);
  _greenBar->SetFillAmount(share);
  _redBar->SetFillAmount(1 - share);
  const bool isEven = std::abs(share - 0.5f) < 1e-6f;
  // At an even score both sides glow, unless _alwaysLeftGlow leaves the glow to green alone.
  _greenGlow->SetActive(_alwaysLeftGlow || share > 0.5f || isEven);
  _redGlow->SetActive(!_alwaysLeftGlow && (share < 0.5f || isEven));
  for (const Ref<SceneObject>& glow : {_greenGlow, _redGlow}) PlaceAt(*glow, share);

  bool passed = false;
  for (size_t i = 0; i < _chests.size(); ++i) {
    const float goal = kChestShares[i];
    _chests[i].mark->SetActive(_showsChests && (_alwaysShowChests || share > goal));
    _chests[i].won->SetActive(share > goal);
    // Going from 0.40 to 0.55 passes the chest at 0.5, and going back passes none. The initial -1
    // keeps the first drawing from flashing.
    passed |= _lastPercentage > 0 && share >= goal && _lastPercentage < goal;
  }
  _lastPercentage = share;
  if (passed && ActiveInHierarchy()) {
    // Two routines would fight over the colour. The new one starts from the stored original
    // colour, so stopping the old one halfway leaves no tint.
    _flashing.Stop();
    _flashing = Start(Flash());
  }
}

void ClanWarBar::ShowChests(const HandlerResponses::Clans::ClanWarResult& war) {
  const auto* tier = ReachedTier(war);
  if (!tier) return;
  for (size_t i = 0; i < _chests.size(); ++i) {
    const Def<ChestData> chest = App::Chests().Get(i == 1 ? tier->bigChestId : tier->smallChestId);
    if (chest) _chests[i].picture->SetSprite(chest->Thumbnail());
  }
}

Routine ClanWarBar::Flash() {
  const float half = _flashDuration / 2;
  for (float elapsed = 0; elapsed < _flashDuration; elapsed += Time::DeltaTime()) {
    // Rises to 1 at half time and falls again: with 0.25 seconds it is 0.5 at 0.0625, 1 at 0.125
    // and 0.5 at 0.1875.
    const float strength = elapsed < half ? elapsed / half : 2 - elapsed / half;
    _greenBar->SetColor(Lerp(_greenBarOriginalColor, _flashColor, strength));
    co_await NextFrame{};
  }
  _greenBar->SetColor(_greenBarOriginalColor);
}
