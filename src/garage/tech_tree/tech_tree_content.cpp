/*
 * Fills the lines that tell about a skill and about the way to a node. Each SetUp writes its texts
 * and bars once and binds to nothing, so new progress shows only after another call. A tap on a
 * node line goes through OnSelect to whoever listens to EventSelected.
 */
#include "garage/tech_tree/tech_tree_content.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/tanks/tech_tree.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TechTreeContentCell);
REGISTER_COMPONENT(TechTreeContentSkillCell);
REGISTER_COMPONENT(TechTreeContentNodeCell);

void TechTreeContentCell::Wire(Wiring& w) { w.StartsHidden(_flash); }
void TechTreeContentCell::Flash() { _flash->SetActive(true); }

void TechTreeContentSkillCell::SetUp(std::string description) {
  _description->SetText(std::move(description));
}

// The base wiring has to be called here, or the flash would not start hidden.
void TechTreeContentNodeCell::Wire(Wiring& w) {
  TechTreeContentCell::Wire(w);
  w.OwnClick(&TechTreeContentNodeCell::OnSelect);
}

void TechTreeContentNodeCell::SetUp(const TechTreeNode& node, const TechTreeNode& leaf,
                                    int researchedDepth, bool isNode) {
  _title->SetText(leaf.Type()->Title());
  _thumbnail->SetSprite(leaf.Type()->Thumbnail());
  _locked->SetActive(true);
  _unlocked->SetActive(false);
  SetActive(node.Depth() > researchedDepth);

  // Depths count from 0, so a depth plus one is a number of nodes. With the node at depth 2, the
  // leaf at 3 and researchedDepth 0, isNode gives 1 of 3 and a third of the bar. Without isNode
  // the count is 3 of 3, and the other bar stands at 3/4.
  const float all = static_cast<float>(node.Depth() + 1);
  const int researched = isNode ? researchedDepth + 1 : node.Depth() + 1;
  _researchProgress->SetValue(all / static_cast<float>(leaf.Depth() + 1));
  _researchProgress->SetActive(node.Depth() > researchedDepth && !isNode);
  _researchedProgress->SetValue(static_cast<float>(researched) / all);
  _count->SetText(Utils::FixSize(researched));
  _total->SetText("/" + Utils::FixSize(node.Depth() + 1));
  if (isNode) _currentState = TechTreeUtils::GetState(App::UserProfile().EquippedTank(), leaf);
}
