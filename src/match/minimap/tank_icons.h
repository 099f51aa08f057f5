// What the minimap and the placement map both show.
#pragma once

#include <optional>
#include <vector>

#include "battle/fwd.h"
#include "engine/canvas/fwd.h"
#include "engine/math/color.h"
#include "match/minimap/map_projection.h"
#include "ui/widget.h"

class ConquestController;
class MapInfo;

// What the player knows of a living enemy.
struct EnemySighting {
  bool hasEnergyBar = true;
  bool uav = false, inRadioReach = false, barInView = false, revengeTarget = false;
  // Set while he fires: the progress of the shot, from 0 to 1.
  std::optional<float> shotProgress;

  // How opaque his icon is; none if it is not drawn.
  std::optional<float> Alpha() const;
};

// An enemy's icon, which turns into the mark of the revenge.
class RevengeContorl final : public ui::Widget {
 public:
  void Setup(bool isRevenge);
  bool IsRevenge() const { return _isRevenge; }
  void SetAlpha(float alpha);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _image, _Revenge;
  bool _isRevenge = false;
  FIELDS(_image, _Revenge)
};

// The player, his living mates and the enemies that he can detect, as far as there are icons.
class TankIcons final : public ui::Widget {
 public:
  struct Revenge {
    int16_t id;
    float inset;  // Distance from the rim.
  };
  // What was found while drawing.
  struct Found {
    std::optional<Vector2> revengeTarget;
    const TankController* boosterHolder = nullptr;  // An enemy who is drawn or in radio reach.
  };

  // Draws the icons. The player's own points where the camera looks.
  Found Draw(const TankController& player, float cameraYaw, const MapProjection& view,
             Revenge revenge = {-1, 0});
  void HidePlayer();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void DrawTeammates(const TankController& player, const MapProjection& view);
  Found DrawEnemies(const TankController& player, const MapProjection& view, Revenge revenge);

  std::vector<Ref<Image>> _teammatesIcons;
  std::vector<Ref<RevengeContorl>> _enemiesIcons;
  Ref<Image> _playerIcon;
  FIELDS(_teammatesIcons, _enemiesIcons, _playerIcon)
};

// The circle of a conquest, in the colour of who holds it. Hidden in other modes.
class ConquestIcon final : public ui::Widget {
 public:
  void Draw(const TankController& player, const MapProjection& view);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _conquestAreaImage, _flagImage;
  Ref<ConquestController> _conquestController;
  Ref<MapInfo> _mapInfo;
  FIELDS(_conquestAreaImage, _flagImage)
};

namespace MapColors {

inline constexpr Color kNobody = Color::Rgb(0xFFF4C8), kOurs = Color::Rgb(0x2FA8FF),
                       kTheirs = Color::Rgb(0xFF4030);

}  // namespace MapColors

// Shows an icon at this place of the view.
void PlaceIcon(Component& icon, Vector2 place);
// Hides the icons of a pool from index `used` on.
void HideIcons(const auto& pool, size_t used) {
  for (; used < pool.size(); ++used) pool[used]->SetActive(false);
}
