#pragma once

#include "match/search/download_map_handler.h"

// The wait for a battle of the points war.
class IntegralWarJoinMatchWindow final : public IDownloadMapHandler {
 public:
  void Show() override;
  Routine Reveal(Def<PlayData> play) override { return Wait(); }
  void DownloadNeeded() override;
  void DownloadFinished() override;
  void UpdateProgress(int64_t downloaded, int64_t toDownload) override;
  // Keeps the window open for a moment, so that the player can read it.
  Routine Wait();

 private:
  Routine CountTime();

  float _countTime = 0;
  int64_t _downLoaded = 0, _toDownLoaded = 0;

  Ref<Text> _timeText, _tipsText, _downloadStatus, _progressText;
  Ref<Image> slider;
  Ref<SceneObject> _download;
  Ref<Slider> _progressBar;
  FIELDS_AND(GameScreen::Window, _timeText, _tipsText, _downloadStatus, _progressText, slider,
             _download, _progressBar)
};
