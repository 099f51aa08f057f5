// The parts of any ranking, of players or of clans.
#pragma once

#include "engine/canvas/graphics/sprite.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/storage/asset.h"
#include "ui/widget.h"

namespace ui {

struct PlayerLook {
  int place = 0;          // From 1; zero shows a dash.
  std::string placeMark;  // Follows the number of a place without a medal.
  // The name and the detail (a clan, a role) are shown as they are: tags in them have no effect.
  std::string name, detail;
  Asset<Sprite> picture, flag;  // The picture is a rank, a league or a portrait.
  std::string score;
  Asset<Sprite> scoreIcon;
  bool vip = false, isSelf = false;
  int vipLevel = 0;  // Zero shows the crown alone.
};

// One line of a ranking. The first three places have medals, and the player's own line stands out.
class PlayerRow final : public Cell {
 public:
  static constexpr float kHeight = 64;

  void Show(const PlayerLook& player);
  // Makes the row a button: `w.Click(_row->AsButton(), …)`.
  Ref<Button> AsButton();

 private:
  Ref<Image> _own, _medal, _picture, _flag, _crown, _scoreIcon;
  Ref<Text> _place, _vipLevel, _name, _detail, _score;
  FIELDS_AND(Cell, _own, _medal, _picture, _flag, _crown, _scoreIcon, _place, _vipLevel, _name,
             _detail, _score)
};

class PodiumPlace final : public Widget {
 public:
  // Null leaves the pedestal empty.
  void Show(int place, const PlayerLook* player);

 private:
  Ref<SceneObject> _winner;
  Ref<Image> _picture, _scoreIcon;
  Ref<Text> _place, _name, _score;
  FIELDS(_winner, _picture, _scoreIcon, _place, _name, _score)
};

// The best three on their pedestals.
class Podium final : public Widget {
 public:
  // Takes the first three of a ranking, which may be shorter.
  void Show(std::span<const PlayerLook> ranking);

 private:
  std::vector<Ref<PodiumPlace>> _places;
  FIELDS(_places)
};

}  // namespace ui
