#pragma once

#include "match/search/download_map_handler.h"

// What the waiting windows of event battles share: the time, a tip, and a map's download.
class EventJoinMatchWindow : public IDownloadMapHandler {
 public:
  void Show() override;
  Routine Reveal(Def<PlayData> play) override { return Wait(); }
  void DownloadNeeded() override;
  void DownloadFinished() override;
  void UpdateProgress(int64_t downloaded, int64_t toDownload) override;
  // Keeps the window open for a moment, so that the player can read it.
  Routine Wait();

 protected:
  virtual std::string Tip() const = 0;
  virtual const char* DownloadedKey() const { return "search.downloaded"; }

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
