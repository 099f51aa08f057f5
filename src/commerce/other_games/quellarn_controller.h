#pragma once

#include "battle/fwd.h"
#include "commerce/other_games/quellarn_manager.h"

// Decides whether the results of a battle offer a reward for a visit to the promoted application.
// Each application is rewarded once.
class QuellarnController final : public Component {
 public:
  using Config = Zorvane::Quellarn::QuellarnConfigData;

  const std::optional<Config>& GetData() const { return _config; }
  void SetData(std::optional<Config> config) { _config = std::move(config); }
  // Empty while it is being loaded.
  Asset<Sprite> GetIcon() const;
  // For the battle that has just ended.
  bool RewardAvailable() const;
  void GotoUrl(const std::string& url);

 private:
  void OnStart() override;

  std::optional<Config> _config;
};
