/*
 * Fills the rows and pedestals of a ranking from the looks that the caller prepared. A row takes
 * its number and medal from the look itself, while the podium numbers its places by their position
 * in the span. Nothing here sorts, so the podium's ranking must arrive with the best first.
 */
#include "ui/kit/ranking.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"

namespace ui {

REGISTER_COMPONENT(PlayerRow);
REGISTER_COMPONENT(PodiumPlace);
REGISTER_COMPONENT(Podium);

void PlayerRow::Show(const PlayerLook& player) {
  static constexpr std::array kMedals{"gold", "silver", "bronze"};
  // Place 2 is silver, at index 1. Places outside 1 to 3 must not reach the array.
  const bool hasMedal = player.place >= 1 && player.place <= std::ssize(kMedals);
  _medal->SetActive(hasMedal);
  if (hasMedal) _medal->SetColor(*Theme::ColorNamed(kMedals[player.place - 1]));
  // A place of 12 with the mark "+" reads "12+", while place 3 drops the mark because it has a
  // medal.
  _place->SetText(player.place > 0
                      ? Utils::MinifyLong(player.place) + (hasMedal ? "" : player.placeMark)
                      : "–");
  _place->SetColor(hasMedal ? Theme::kInk : Theme::kText);

  _own->SetActive(player.isSelf);
  ShowOrHide(*_picture, player.picture);
  ShowOrHide(*_flag, player.flag);
  _crown->SetActive(player.vip);
  _vipLevel->SetActive(player.vip && player.vipLevel > 0);
  _vipLevel->SetText(std::to_string(player.vipLevel));
  _name->SetText(player.name);
  _name->SetColor(player.vip ? Theme::kGold : Theme::kText);
  ShowOrHide(*_detail, player.detail);
  ShowOrHide(*_scoreIcon, player.scoreIcon);
  _score->SetText(player.score);
}

// Asking again returns the same button, so a row does not collect several.
Ref<Button> PlayerRow::AsButton() { return &Object().GetOrAddComponent<Button>(); }

void PodiumPlace::Show(int place, const PlayerLook* player) {
  _place->SetText(std::to_string(place));
  _winner->SetActive(player != nullptr);
  // An empty pedestal keeps its number. The other fields still hold the previous winner and are
  // not touched.
  if (!player) return;
  ShowOrHide(*_picture, player->picture);
  ShowOrHide(*_scoreIcon, player->scoreIcon);
  _name->SetText(player->name);
  _score->SetText(player->score);
}

void Podium::Show(std::span<const PlayerLook> ranking) {
  for (size_t i = 0; i < _places.size(); ++i)
    _places[i]->Show(i + 1, i < ranking.size() ? &ranking[i] : nullptr);
}

}  // namespace ui
