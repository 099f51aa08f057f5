/*
 * Runs the form that founds a clan or edits the player's own; whether he has a clan decides which.
 * OnCreated fills the lists and the shape cells once, and Show puts in the values for each visit.
 * SaveClan collects them through Arguments and hands them to Create or Update, which send the
 * request and handle its answer. The options of the two lists match _types and _majorRanks by
 * index, while _keptType and _keptRank outrank the lists until the player picks something himself.
 */
#include "social/clans/founding/create_legion.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/clans.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/clan_data.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/missions/missions_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/badges/clan_badge_cells.h"
#include "social/clans/badges/edit_clan_badge.h"
#include "social/clans/clan_recruit.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/war/clan_war_controller.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/texts/name_faults.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CreateLegion);

namespace {

const ClanPage kEditPage({.tab = SocialTab::FrontPageEdit,
                          .window = [] { return Ref<GameScreen::Window>(ClanPageEdit.Get()); }});

// A badge for a new clan, in colours that go together.
ClanBadgeInfo NewBadge() {
  struct Colors {
    const char *shape, *overlay, *symbol;
  };
  static constexpr Colors kColors[] = {
      {"2d9bdc", "123e58", "ffffff"}, {"990000", "330000", "f0c84b"},
      {"1c8c4c", "072313", "ffffff"}, {"5d3087", "1f102d", "f0c84b"},
      {"fa9b28", "643e10", "ffffff"}, {"333333", "990000", "ffffff"}};
  const UniqueId seed = UniqueId::Generate();
  // The cast makes a negative hash usable as an index: -1 becomes 4294967295, and its remainder by
  // 6 picks entry 3.
  const Colors& colors = kColors[static_cast<uint32_t>(seed.GetHashCode()) % std::size(kColors)];
  ClanBadgeInfo badge = DefaultClanBadge(seed);
  badge.ShapeColor = colors.shape;
  badge.OverlayColor = colors.overlay;
  badge.SymbolColor = colors.symbol;
  return badge;
}

// Null means that the form is founding a clan. The clan belongs to the profile, so callers ask
// again each time instead of keeping the pointer.
const PlayerClan* EditedClan() {
  const User::LocalProfile& player = App::UserProfile();
  return player.HasClan() ? player.PlayerClan()->Clan.get() : nullptr;
}

}  // namespace

void CreateLegion::Wire(Wiring& w) {
  w.StartsHidden(_nameWarning, _creatingClanLoading);
  // Only called when the player changes the selection himself.
  w.Changed(_typeList, &CreateLegion::SelectLegionType);
  // The kept rank is dropped here and not in SelectMinimumRank, because Show calls that method
  // too, just after FillFrom has set the rank to keep.
  w.Changed(_rankList, [this](int index) {
    _keptRank.reset();
    SelectMinimumRank(index);
  });
  w.Click(_editBadgeBtn, &CreateLegion::EditBadge);
  w.Click(_saveBtn, &CreateLegion::SaveClan);
}

void CreateLegion::OnCreated() {
  Window::OnCreated();
  const auto& shapes = App::ClanBadgeShapes();
  // This shape serves as the fallback when FillFrom meets a clan without a badge.
  if (shapes.Count() > 1) _defaultBadge.Shape = shapes[1]->UniqueId();

  constexpr int kNotOffered = 2;  // Closed clans can't be founded.
  std::vector<std::string> types, ranks;
  // Leaving a type out shifts the indices, so an option's index isn't its key. Keys 0, 1, 2 and 3
  // give _types 0, 1 and 3, and option 2 then means key 3.
  for (const ClanData::Type& type : App::Clan().Types()) {
    if (type.key == kNotOffered) continue;
    _types.push_back(type.key);
    types.push_back(LocalizedTextsCommon::Instance().ClanTypesKeys.Get(type));
  }
  for (const Def<RankData>& rank : App::Ranks()) {
    if (!rank->IsMajorRank()) continue;
    // Both lists must grow together, since the chosen index is later looked up in _majorRanks.
    _majorRanks.push_back(rank);
    ranks.push_back(rank->TitleWithoutGrade());
  }
  _typeList->SetOptions(std::move(types));
  _rankList->SetOptions(std::move(ranks));

  for (const Def<ClanBadgeData>& shape : shapes) {
    if (!shape->Alone()) continue;
    ClanBadgeFigureCell& cell = Instantiate(_shapeCell, _shapes.Get());
    cell.Setup(shape, ClanLevel());
    cell.Deselect();
    cell.OnClick.Bind(this, &CreateLegion::FigureCellClick);
    _shapeCells.push_back(&cell);
  }
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &CreateLegion::ClanChanged);
    ClanChanged();  // The clan may have been founded without an answer.
  });
}

// A clan that the player has applied to may let him in while he fills in the form.
void CreateLegion::ClanChanged() {
  // The page for editing is left out, because having a clan is the normal case there. A form that
  // is hidden or closing must not open the clan either.
  if (Active() && !Dismissing() && !_isEdit && App::UserProfile().HasClan()) App::OpenNewClan();
}

// A clan that is yet to be founded counts as level 1 for the shape cells and the badge editor.
int CreateLegion::ClanLevel() const { return EditedClan() ? EditedClan()->level : 1; }

void CreateLegion::Dismiss() {
  // The way back from another page leads to what the founder has filled in.
  _comesBack = ActiveInHierarchy() && !_isEdit && ui::ComesBack(Screens::CreateLegionScreen);
  // Comes after _comesBack is worked out, since that depends on the form still being active.
  Window::Dismiss();
}

void CreateLegion::Show() {
  Window::Show();
  const PlayerClan* clan = EditedClan();
  // The exchange uses the flag up, so the entries survive one return only. If the player has a
  // clan by now, the form is filled from it instead.
  if (std::exchange(_comesBack, false) && !clan) return;
  _title->SetText((clan ? _editLegionString : _createLegionString).GetLocalized());
  _nameText->SetActive(clan);
  _nameInput->SetActive(!clan);
  _nameWarning->SetActive(false);
  _refusedName.clear();
  _creatingClanLoading->SetActive(false);
  // Cleared before FillFrom, which sets both again for an existing clan. Values left from an
  // earlier visit would outrank the lists in Arguments.
  _keptType.reset();
  _keptRank.reset();
  if (clan) {
    FillFrom(*clan);
  } else {
    _nameInput->SetText("");
    _descriptionInput->SetText("");
    // Set silently, so the handlers from Wire don't take this for a choice of the player. The
    // rank's icon therefore needs the direct call to SelectMinimumRank below.
    _typeList->SetValueSilently(0);
    _rankList->SetValueSilently(0);
    _defaultBadge = NewBadge();
    // Replaces the shape of the new badge with that of the first cell, so that the selection
    // matches the badge. This also draws the preview, through ShowBadge.
    if (!_shapeCells.empty()) FigureCellClick(_shapeCells.front()->FigureId());
  }
  SelectMinimumRank(_rankList->Value());
  // The cells were set up with the level at the time the form was created, and the clan may have
  // risen since.
  for (const auto& cell : _shapeCells) cell->Refresh(ClanLevel());
}

void CreateLegion::FillFrom(const PlayerClan& clan) {
  _nameText->SetText(clan.name);
  _descriptionInput->SetText(clan.description);
  const auto type = std::ranges::find(_types, clan.clanType);
  const auto rank = std::ranges::find(_majorRanks, clan.minimumRank,
                                      [](const auto& one) { return one->UniqueId(); });
  // A value that the list doesn't offer falls back to option 0, for display only. A clan of type 2
  // shows option 0 selected, but _keptType holds 2, so saving without a new choice leaves the type
  // as it is.
  _typeList->SetValueSilently(type == _types.end() ? 0 : static_cast<int>(type - _types.begin()));
  _rankList->SetValueSilently(
      rank == _majorRanks.end() ? 0 : static_cast<int>(rank - _majorRanks.begin()));
  _keptType = clan.clanType;
  _keptRank = clan.minimumRank;
  // Option 0 would show the wrong name for a type that isn't offered, so the caption gets the real
  // one.
  if (type == _types.end() && _typeList->Caption())
    _typeList->Caption()->SetText(
        LocalizedTextsCommon::Instance().ClanTypesKeys.Get(App::Clan().GetType(clan.clanType)));
  ShowBadge(clan.badgeInfo.value_or(_defaultBadge));
}

// The other layers and all colours of the badge stay as they are.
void CreateLegion::FigureCellClick(UniqueId shapeId) {
  ClanBadgeInfo badge = _defaultBadge;
  badge.Shape = shapeId;
  ShowBadge(badge);
}

// Keeps the stored badge, the selected cell and the preview in step. Arguments sends the stored
// badge, so a change made by the editor or a cell must come through here.
void CreateLegion::ShowBadge(const ClanBadgeInfo& badge) {
  _defaultBadge = badge;
  UpdateSelectStatus(badge.Shape);
  _preview->Setup(badge);
}

void CreateLegion::EditBadge() {
  ui::Sounds().PlayPopUpOpen();
  const auto editor = ui::Get<EditClanBadge>();
  editor->SetBadge(_defaultBadge, ClanLevel());
  editor->EventBadgeUpdated.Clear();  // The form has a second instance.
  editor->EventBadgeUpdated.Bind(this, &CreateLegion::ShowBadge);
  App::ScreenManager()->AppendWindow(editor);
}

void CreateLegion::UpdateSelectStatus(UniqueId id) {
  // If the badge has a shape without a cell, all cells end up deselected.
  for (const auto& cell : _shapeCells) cell->FigureId() == id ? cell->Select() : cell->Deselect();
}

void CreateLegion::SelectLegionType(int index) { _keptType.reset(); }

void CreateLegion::SelectMinimumRank(int index) {
  // Without major ranks no index has a rank behind it, and the icon is hidden.
  const bool known = index >= 0 && index < std::ssize(_majorRanks);
  _rankImage->SetActive(known);
  if (known) _rankImage->SetSprite(_majorRanks[index]->Sprite());
}

// True for a line break anywhere in the name, and not for an empty name. FaultOfName checks this
// first and leaves the other faults to WhyNotNamed.
bool CreateLegion::InputIsEmptyChar() const {
  return _nameInput->GetText().find('\n') != std::string::npos;
}

LocalizationKey CreateLegion::FaultOfName() const {
  return InputIsEmptyChar() ? _newLineWarningKey
                            : Utils::WhyNotNamed(_nameInput->GetText(), _emptyNameWarningKey);
}

void CreateLegion::Warn(const LocalizationKey& text) {
  _nameWarning->SetActive(true);
  _nameWarning->SetText(text.GetLocalized());
}

// The warning goes as soon as the name may be tried.
void CreateLegion::OnFrame() {
  // A refused name has no fault that can be found here, so it is remembered and compared. After
  // "Wolves" is refused, the warning stays while the field reads "Wolves" and goes once it reads
  // "Wolves2".
  if (_nameWarning->ActiveSelf() && !FaultOfName() && _nameInput->GetText() != _refusedName)
    _nameWarning->SetActive(false);
}

ClanArguments CreateLegion::Arguments() const {
  const int type = _typeList->Value(), rank = _rankList->Value();
  // A kept value comes before the list's selection. With empty lists the type is 0 and the rank an
  // empty id, so neither vector is read out of range.
  return {.description = _descriptionInput->GetText(),
          .clanType = _keptType        ? *_keptType
                      : _types.empty() ? 0
                                       : _types[type],
          .minimumRank = _keptRank             ? *_keptRank
                         : _majorRanks.empty() ? UniqueId()
                                               : _majorRanks[rank]->UniqueId(),
          .badgeInfo = _defaultBadge};
}

void CreateLegion::SaveClan() {
  ui::Sounds().PlaySideBarButtons();
  ClanArguments arguments = Arguments();
  if (const PlayerClan* clan = EditedClan()) {
    // The name of an existing clan can't be changed in this form, so it comes from the clan and
    // skips the check of FaultOfName. The id tells the server which clan to update.
    arguments.name = clan->name;
    arguments.clanId = clan->publicId;
    return Update(std::move(arguments));
  }
  // A faulty name ends the attempt here, before anything is sent.
  if (const LocalizationKey fault = FaultOfName()) return Warn(fault);
  arguments.name = _nameInput->GetText();
  Create(std::move(arguments));
}

void CreateLegion::Create(ClanArguments arguments) {
  using Created = std::shared_ptr<HandlerResponses::Clans::CreatedClan>;
  // Copied because the callbacks run after this method has returned, when the field may hold
  // another text.
  const std::string name = arguments.name;
  _creatingClanLoading->SetActive(true);
  App::Claim<Created>(this, {.id = "found a clan",
                             .button = _saveBtn,
                             .request = [arguments] { return App::CreateClan(arguments); },
                             .pay =
                                 [name](const Created& created) {
                                   App::MissionsManager().UpDateNewMissionProgress(
                                       NewMissionType::NEWADDCLAN, 0);
                                   App::LoadNewClan(created->clanId);
                                   Analytics::SendCreateGuildGuildThinkingLogEvent(
                                       0, created->clanId.ToString(), name);
                                 },
                             .reveal =
                                 [this](const Created&) {
                                   _creatingClanLoading->SetActive(false);
                                   App::ScreenManager()->Close(this);
                                 },
                             .failed =
                                 [this, name] {
                                   _creatingClanLoading->SetActive(false);
                                   // After a lost answer, the clan may have been founded.
                                   if (App::HoldsErrorsBack()) return;
                                   // Must be set along with the warning. The name passes
                                   // FaultOfName, so OnFrame would otherwise hide the warning on
                                   // its next run.
                                   _refusedName = name;
                                   Warn(_nameTakenKey);
                                 }});
}

// Sends the changes of an existing clan. On success the player's clan is fetched again, and the
// clan war too if its controller exists, since both may show the old values.
void CreateLegion::Update(ClanArguments arguments) {
  _creatingClanLoading->SetActive(true);
  App::Claim<bool>(
      this, {.id = "edit the clan",
             .button = _saveBtn,
             .request = [arguments] { return App::UpdateClan(arguments); },
             .pay =
                 [](bool) {
                   App::UpdatePlayerClan();
                   if (auto* war = App::Find<ClanWarController>()) war->UpdateClanWar();
                 },
             .reveal =
                 [this](bool) {
                   _creatingClanLoading->SetActive(false);
                   // The form exists twice. The window of its own simply closes, while the page
                   // inside the clan's window goes back, and only if it is still the current tab.
                   if (!_isEdit) return App::ScreenManager()->Close(this);
                   // The player may have gone to another page by now.
                   const auto page = ui::Get<SocialWindow>();
                   if (page->CurrTab() == SocialTab::FrontPageEdit) page->SocialCheckBack();
                 },
             .failed =
                 [this] {
                   _creatingClanLoading->SetActive(false);
                   // The name isn't edited here, so the failure is told in a prompt and not in the
                   // warning beside the name.
                   App::GameEventsController().PlainTextPrompt(_saveFailedKey.GetLocalized());
                 }});
}
