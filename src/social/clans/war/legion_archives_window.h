#pragma once

#include "ui/window.h"

class ClanWarFighting;
class ClanWarHistoryWindow;

// The war status and the past wars of the player's clan, a page of the clan's page.
class LegionArchivesWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void Setup();
  // Asks for the history again.
  void OpenClanWarHistory();
  void ShowClanWarResults();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<ClanWarFighting> _clanWarFighting;
  Ref<ClanWarHistoryWindow> ClanWarHistoryContent;
  Ref<Button> _resultsButton;
  FIELDS_AND(GameScreen::Window, _clanWarFighting, ClanWarHistoryContent, _resultsButton)
};
