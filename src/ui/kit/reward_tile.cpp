/*
 * Paints a reward onto its tile and switches the marks for its state, so that at most one of halo,
 * tick and padlock is on. Plain shows none of them.
 */
#include "ui/kit/reward_tile.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"

namespace ui {

REGISTER_COMPONENT(RewardTile);

void RewardTile::Show(const RewardLook& reward) {
  _face->SetColor(ColorOf(reward.rarity));
  ShowOrHide(*_picture, reward.picture);
  // A text wins over the amount. With an amount of 1 and no text, the empty text is passed on,
  // which hides the label.
  ShowOrHide(*_amount, reward.text.empty() && reward.amount > 1 ? Utils::MinifyLong(reward.amount)
                                                                : reward.text);
  _halo->SetActive(reward.state == RewardState::Ready);
  _claimed->SetActive(reward.state == RewardState::Claimed);
  _lock->SetActive(reward.state == RewardState::Locked);
}

void RewardTile::Reveal(float delay) { Animate(Object(), "pop", delay); }

Ref<Button> RewardTile::AsButton() { return &Object().GetOrAddComponent<Button>(); }

}  // namespace ui
