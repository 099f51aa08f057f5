#pragma once

#include "ui/kit/pointers.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/window.h"

namespace Gallery {

struct SampleTank;

// Shows how a class takes a piece's look for its own parts: its layout is the piece "treeNode".
class TreeNode final : public ui::Widget {
 public:
  void Show(const SampleTank& tank);
  void SetSelected(bool selected);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _face, _picture, _selection, _owned, _lock;
  Ref<Text> _name;
  FIELDS(_face, _picture, _selection, _owned, _lock, _name)
};

// The model of a tree, and of any page on which the player picks something and sees its details.
class TreePage final : public GameScreen::Window {
 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  void Select(size_t index);

  std::vector<Ref<TreeNode>> _nodes;

  Template<TreeNode> _node;
  Template<ui::TreeConnector> _connector;
  Ref<Image> _stage, _picture;
  Ref<Text> _name, _state;
  Ref<ui::Meter> _attack, _armor, _speed;
  Ref<ui::PriceButton> _price;
  FIELDS_AND(GameScreen::Window, _node, _connector, _stage, _picture, _name, _state, _attack,
             _armor, _speed, _price)
};

}  // namespace Gallery
