// The HUD's feeds, scoreboards, settings and results, by name.
#pragma once

class AccoladesManager;
class BattlePlayerInfoPanel;
class BattleResultsWindow;
class EscapeHandler;
class GameErrorPopup;
class MachResultScreen;
class PopUpBuilder;
class ResultPanel;
class ScoresWindow;
class SettingInterface;
class SpectatorPanel;
class TextFeed;
class TournamentFeedBack;
