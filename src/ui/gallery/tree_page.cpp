/*
 * Lays out nine sample tanks as a tree and shows the details of the one that is picked. OnStart
 * copies a node for each row of the table, ties it to its parent with a connector and binds its
 * tap to Select, which moves the highlight and refills the stage, the meters, the price and the
 * state line. A row's place in the table is also its index in `_nodes`, so taps, parents and
 * Select share the same numbers.
 */
#include "ui/gallery/tree_page.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/gallery/sample_data.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace Gallery {

struct SampleTank {
  enum State { Owned, ForSale, Locked };

  std::string Name() const { return LocalizationKey(fmt::format("tank.{}", id)).GetLocalized(); }
  std::string Picture() const { return fmt::format("sprites/tanks/{}", id); }
  Color Tint() const { return ui::ColorOf(static_cast<ui::Rarity>(tier + 1)); }

  const char* id;
  int tier, lane, parent;
  State state;
};

namespace {

// A parent stands before its children, because OnStart reads `_nodes[tank.parent]` while it is
// still filling that list. A parent of -1 marks the root.
constexpr SampleTank kSampleTanks[] = {
    {"thistle", 0, 0, -1, SampleTank::Owned},   {"skitter", 1, 1, 0, SampleTank::Owned},
    {"mudlark", 1, -1, 0, SampleTank::Owned},   {"quickstep", 2, 1, 1, SampleTank::ForSale},
    {"cinder", 2, 0, 2, SampleTank::ForSale},   {"anvil", 2, -1, 2, SampleTank::Owned},
    {"galewind", 3, 1, 3, SampleTank::Locked},  {"longbill", 3, 0, 4, SampleTank::Locked},
    {"monolith", 3, -1, 5, SampleTank::ForSale}};
constexpr Vector2 kTreeStep{216, 156};

}  // namespace

REGISTER_COMPONENT(TreeNode);
REGISTER_COMPONENT(TreePage);

void TreeNode::Wire(Wiring& w) { w.Needs<Button>(); }

void TreeNode::Show(const SampleTank& tank) {
  const bool isLocked = tank.state == SampleTank::Locked;
  _face->SetColor(isLocked ? ui::Theme::kSteel : tank.Tint());
  _picture->SetSprite(tank.Picture());
  _picture->SetMaterial(isLocked ? ui::Theme::Grey() : Asset<Material>());
  _name->SetText(tank.Name());
  _owned->SetActive(tank.state == SampleTank::Owned);
  _lock->SetActive(isLocked);
}

void TreeNode::SetSelected(bool selected) { _selection->SetActive(selected); }

void TreePage::Wire(Wiring& w) {
  w.Click(_price, [] { Celebrate(); });
}

void TreePage::OnStart() {
  for (const SampleTank& tank : kSampleTanks) {
    TreeNode& node = Instantiate(_node, _node->Object().Parent());
    node.SetActive(true);
    node.Show(tank);
    // Tiers 0 to 3 are centred on the anchor: tier 0 lies at 216 * -1.5 = -324 and tier 3 at +324.
    RectOf(node).SetAnchoredPosition(kTreeStep * Vector2(tank.tier - 1.5f, tank.lane));
    // The index is taken before the node is added to the list, so it is the node's own.
    node.GetComponent<Button>()->Clicked.Bind(this, [this, i = _nodes.size()] { Select(i); });
    _nodes.emplace_back(&node);
    if (tank.parent < 0) continue;

    ui::TreeConnector& line = Instantiate(_connector, _connector->Object().Parent());
    line.SetActive(true);
    line.Connect(RectOf(_nodes[tank.parent]), RectOf(node));
    line.SetLit(tank.state != SampleTank::Locked);
  }
  Select(std::size(kSampleTanks) - 1);
}

void TreePage::Select(size_t index) {
  for (size_t i = 0; i < _nodes.size(); ++i) _nodes[i]->SetSelected(i == index);
  const SampleTank& tank = kSampleTanks[index];
  _stage->SetColor(tank.Tint());
  _picture->SetSprite(tank.Picture());
  _name->SetText(tank.Name());

  const auto showStat = [&](ui::Meter& meter, int base, int perLane) {
    // A meter is full at 1000. For monolith, in tier 3 and lane -1, attack is 280 + 480 + 40 =
    // 800, a share of 0.8.
    const int value = base + 160 * tank.tier + perLane * tank.lane;
    meter.ShowShare(value / 1000.f, std::to_string(value));
  };
  showStat(*_attack, 280, -40);
  showStat(*_armor, 300, -130);
  showStat(*_speed, 220, 190);

  _price->SetActive(tank.state == SampleTank::ForSale);
  _price->Show({.amount = 12'000 * tank.tier, .caption = Words("research")});
  // A locked row needs a parent, since the parent's name is looked up by index here.
  ui::ShowOrHide(*_state, tank.state == SampleTank::Owned ? Words("owned")
                          : tank.state == SampleTank::Locked
                              ? Words("needs", kSampleTanks[tank.parent].Name())
                              : "");
}

}  // namespace Gallery
