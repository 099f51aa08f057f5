#pragma once

#include <vector>

#include "engine/canvas/graphics/sprite.h"
#include "match/search/download_map_handler.h"
#include "ui/screens/keys.h"

class MapListItem;
class SwitchMapItem;

// The waiting window of the usual modes: a slideshow of the mode's maps, a roulette that stops on
// the one that the server has chosen, and the progress of a map's download.
class JoinMatchWindow final : public IDownloadMapHandler {
 public:
  void Show() override;
  void Dismiss() override;

  Routine Reveal(Def<PlayData> play) override { return SortMap(std::move(play)); }
  Routine SortMap(Def<PlayData> data);
  bool Rematch() const override { return true; }
  void DownloadNeeded() override;
  void DownloadFinished() override;
  void UpdateProgress(int64_t downloaded, int64_t toDownload) override;

  void LeftClick();
  void RightClick();
  void CancelDownload();
  // Leaves for the mode selection. The search goes on, and its room is joined.
  void BackButtonClick();

 private:
  void Wire(Wiring& w) override;
  void ListMaps();
  void ShowDownloadView(bool shown);
  void SortMaps();
  void Slide(int step);
  void ShowMap(int index, int direction);
  Routine Roulette();
  Routine Slideshow();
  Routine CountTime();
  Routine RotateTips();

  std::vector<Ref<MapListItem>> _maps;
  int _shownMap = 0;
  UniqueId _chosenMap;
  int64_t downLoaded = 0, toDownLoaded = 0;
  bool _playerClick = false, _finishedSorting = false;

  Ref<SceneObject> _join, _content, _download, FinshDownLoadingGo;
  Template<MapListItem> _mapItem;
  Ref<Text> _downloadStatus, _progressText, _title, _matchText, _battleMode, _describe,
      _currentMapName;
  Ref<Slider> _progressBar;
  // The picture that leaves, and the one that comes over it.
  Ref<SwitchMapItem> _item1, _item2;
  float _switchSpeed = 5;
  FIELDS_AND(GameScreen::Window, _join, _content, _download, FinshDownLoadingGo, _mapItem,
             _downloadStatus, _progressText, _title, _matchText, _battleMode, _describe,
             _currentMapName, _progressBar, _item1, _item2, _switchSpeed)
};

namespace Screens {
// For the members of a party or a team, whose battle somebody else has started.
inline const ui::ScreenKey JoinMatchScreen{"JoinMatchScreen",
                                           ui::Windows<JoinMatchWindow>(),
                                           {.title = "search.title", .fullScreen = true}};
}  // namespace Screens
