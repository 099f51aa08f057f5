/*
 * Draws the ticks of a progress bar and fills the view of a single prize. `Init` builds the bar
 * anew on each call, so it can follow a change of tournament.
 */
#include "events/tournament/tournament_progress.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(DynamicTournamentProgress);
REGISTER_COMPONENT(TournamentRewardInfoItem);

// The clearing loop relies on `DestroyNow` lowering the child count at once; with a delayed
// removal it wouldn't end.
void DynamicTournamentProgress::Init(int total, std::vector<int> prizes) {
  while (_background->ChildCount() > 0) _background->Child(0).DestroyNow();
  _total = total;
  _prizes = std::move(prizes);
  if (_total < 1) return;
  for (int number = 1; number <= _total; ++number) {
    SceneObject& tick = Instantiate(*_tickObject, _background.Get());
    // The bar may still be without its size, so the place is a share of it.
    const Vector2 place(static_cast<float>(number) / static_cast<float>(_total), 0.5f);
    RectOf(tick).SetAnchors(place, place);
    RectOf(tick).SetAnchoredPosition({0, 0});
    // With a total of 8 and prizes at 4 and 8, the tick at half the width and the last one get the
    // mark.
    if (std::ranges::count(_prizes, number)) tick.Child(0).SetActive(true);
    tick.SetActive(true);
  }
}

void TournamentRewardInfoItem::SetUp(const TournamentPrize& prize) {
  _count->SetText(Utils::MinifyLong(prize.count));
  _icon->SetSprite(prize.sprite);
  if (_name) _name->SetText(prize.name);
  // Views without a tier text end here.
  if (!_tier) return;
  _tier->SetActive(prize.tier > 0);
  _tier->SetText(std::to_string(prize.tier));
}
