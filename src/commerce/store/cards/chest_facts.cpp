/*
 * Writes the six lines of a chest's contents from its data, hiding or showing each row anew, so a
 * reused card keeps nothing of the chest before.
 */
#include "commerce/store/cards/chest_facts.h"

#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ChestFacts);

void ChestFacts::Show(const ChestData& chest) {
  const auto count = [](const Line& line, int cards) {
    line.row->SetActive(cards > 0);
    line.value->SetText(Format("x{0}", cards));
  };
  // Only the upper bound decides: 0 to 50 is still shown, 0 to 0 is hidden.
  const auto range = [](const Line& line, Utils::Range amounts) {
    line.row->SetActive(amounts.Max > 0);
    line.value->SetText(Format("{0:N0} - {1:N0}", amounts.Min, amounts.Max));
  };
  range(_soft, chest.SoftReward());
  range(_hard, chest.HardReward());
  // Plain cards are what the three guaranteed counts leave: 20 cards with minimums of 4, 1 and 0
  // give x15.
  count(_cards, chest.NCards() - chest.MinRareCards() - chest.MinLegendaryCards() -
                    chest.MinGoldenLegendCards());
  count(_rares, chest.MinRareCards());
  count(_epics, chest.MinLegendaryCards());
  count(_goldenLegend, chest.MinGoldenLegendCards());
}
