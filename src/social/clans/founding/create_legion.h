#pragma once

#include "core/definitions/def.h"
#include "core/types/clan_badge_info.h"
#include "metagame/session/clan_arguments.h"
#include "platform/localization/localization_key.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class ClanBadge;
class ClanBadgeFigureCell;
class RankData;

// The form in which a player founds a clan, and in which its leader edits it.
class CreateLegion final : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;
  void FigureCellClick(UniqueId shapeId);
  void UpdateSelectStatus(UniqueId id);
  void SelectLegionType(int index);
  void SelectMinimumRank(int index);
  void EditBadge();
  void SaveClan();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  bool InputIsEmptyChar() const;
  // An empty key if the name may be tried.
  LocalizationKey FaultOfName() const;
  void ClanChanged();
  int ClanLevel() const;
  void FillFrom(const struct PlayerClan& clan);
  void ShowBadge(const ClanBadgeInfo& badge);
  void Warn(const LocalizationKey& text);
  ClanArguments Arguments() const;
  void Create(ClanArguments arguments);
  void Update(ClanArguments arguments);

  std::vector<Def<RankData>> _majorRanks;
  std::vector<int> _types;  // The key behind each option of the type list.
  std::vector<Ref<ClanBadgeFigureCell>> _shapeCells;
  ClanBadgeInfo _defaultBadge;
  // What the clan has as long as the player picks nothing else; the lists may not offer it.
  std::optional<int> _keptType;
  std::optional<UniqueId> _keptRank;
  std::string _refusedName;  // By the server.
  bool _comesBack = false;

  bool _isEdit = false;  // Shown as a page of the clan's window.
  Ref<Text> _title, _nameText, _nameWarning;
  Ref<InputField> _nameInput, _descriptionInput;
  Ref<Dropdown> _typeList, _rankList;
  Ref<Image> _rankImage;
  Ref<ClanBadge> _preview;
  Ref<SceneObject> _shapes, _creatingClanLoading;
  Template<ClanBadgeFigureCell> _shapeCell;
  Ref<Button> _editBadgeBtn, _saveBtn;
  LocalizationKey _createLegionString = "clans.found", _editLegionString = "clans.edit",
                  _emptyNameWarningKey = "clans.nameTooShort",
                  _newLineWarningKey = "clans.nameOneLine", _nameTakenKey = "clans.nameTaken",
                  _saveFailedKey = "clans.saveFailed";
  FIELDS_AND(GameScreen::Window, _isEdit, _title, _nameText, _nameWarning, _nameInput,
             _descriptionInput, _typeList, _rankList, _rankImage, _preview, _shapes,
             _creatingClanLoading, _shapeCell, _editBadgeBtn, _saveBtn, _createLegionString,
             _editLegionString, _emptyNameWarningKey, _newLineWarningKey, _nameTakenKey,
             _saveFailedKey)
};

// The same form as a page of the clan's front page.
inline const ui::Key<CreateLegion> ClanPageEdit{"ClanPageEdit"};

namespace Screens {
inline const ui::ScreenKey CreateLegionScreen{"CreateLegionScreen",
                                              ui::Windows<CreateLegion>(),
                                              {.title = "clans.found", .fullScreen = true}};
}
