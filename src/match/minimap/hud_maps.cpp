/*
 * Passes the HUD's requests on to its two maps. Revenge, booster and card marks go to the minimap,
 * while mines go to the placement map as well. The two land mine calls form a pair: the second
 * takes back what the first has added.
 */
#include "match/hud/game_hud.h"
#include "match/minimap/minimap_controller.h"
#include "match/minimap/power_up_placement.h"

void GameHud::MarkRevengeOnMinimap(PlayerId player) { _mapRevenge->RevengeId(player); }

void GameHud::MarkIntegralOnMinimap(Vector3 position) {
  _mapRevenge->SetIntegralState(true, position);
}

void GameHud::CreatePowerUpIcon(SceneObject& target, const Asset<Sprite>& sprite, bool friendly) {
  _mapRevenge->MinimapIcons().push_back({&target, sprite, friendly});
}

void GameHud::CreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> mines,
                                           const Asset<Sprite>& sprite) {
  for (const Ref<SceneObject>& mine : mines)
    _mapRevenge->MinimapIcons().push_back({mine, sprite, false});
  _powerUpPlacement->SetLandMine(mines, false);
}

void GameHud::ResetCreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> mines) {
  auto& icons = _mapRevenge->MinimapIcons();
  for (const Ref<SceneObject>& mine : mines) {
    // Erases one record for each mine in the list, so a mine that was added twice keeps its icon
    // until it is reset a second time.
    const auto found = std::ranges::find(icons, mine, &MinimapController::IconData::target);
    if (found != icons.end()) icons.erase(found);
  }
  _powerUpPlacement->SetLandMine(mines, true);
}
