#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/widget.h"

// A compact notice of a new rank: the old badge beside the new, its gems, and what it unlocks.
class RankUpWindow final : public ui::Widget {
 public:
  void Init(const Def<RankData>& rank);
  void CloseWindow();

 private:
  void Defaults() override { _unlockThumbs.resize(6); }
  void Wire(Wiring& w) override;

  Ref<SceneObject> _content, _unlockPanel;
  Ref<Text> _oldRankName, _newRankName, _hardCurrencyReward;
  Ref<Image> _oldRankImage, _newRankImage;
  std::vector<Ref<Image>> _unlockThumbs;
  FIELDS(_content, _unlockPanel, _oldRankName, _newRankName, _hardCurrencyReward, _oldRankImage,
         _newRankImage, _unlockThumbs)
};
