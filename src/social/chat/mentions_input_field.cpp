/*
 * An input field that hands typing to a phone's native view if there is one, and otherwise is
 * edited in place. Opening goes from the field through ZRVMentionsBinding, which remembers the
 * field and passes it the view's JSON answers. Mentions come from the view's choice or from a
 * search of the text, while Suggestions and Complete work on the name after the last "@".
 */
#include "social/chat/mentions_input_field.h"

#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "engine/world/component_class.h"
#include "social/clans/mentions/mention_controller.h"

namespace ZRV::Modules::Mentions {

REGISTER_COMPONENT(ZRVMentionsInputField);

namespace {

struct MentionsWrapper {
  std::string message;
  OrderedMap<UniqueId, std::string> mentions;
  FIELDS(message, mentions)
};

std::optional<MentionsWrapper> Read(const std::string& text) {
  const Expected<Json> json = Json::Parse(text);
  // An error in parsing and one in mapping end up in the same place, so one warning serves both.
  Expected<MentionsWrapper> read =
      json ? FromJson<MentionsWrapper>(*json) : std::unexpected(json.error());
  if (read) return std::move(*read);
  Log::Warning("The mentions view sent something unreadable: {}", read.error());
  return std::nullopt;
}

Mentionables ClanMembers() { return MentionController::GetClanMemberMentionablesDictionary(); }

// Where the name after the last "@" begins, if it can be that of a player.
std::optional<size_t> StartOfName(std::string_view text) {
  // An "@" counts only at the start or after a space: "hi @bo" gives 4, "a@bo" gives nothing.
  const size_t at = text.rfind('@');
  if (at == text.npos || (at > 0 && text[at - 1] != ' ')) return std::nullopt;
  return at + 1;
}

}  // namespace

void ZRVMentionsInputField::Focus() {
  if (!ShowMentions || !OpenKeyboard()) InputField::Focus();
}

bool ZRVMentionsInputField::OpenKeyboard() {
  // The flag stays set until ResetState or OnDisabled, so focusing again meanwhile does not open a
  // second view.
  if (_keyboardOpened) return true;
  _keyboardOpened = Service<ZRVMentionsBinding>().Initialize(
      ClanMembers(), {{"characterLimit", std::to_string(characterLimit)}}, *this);
  return _keyboardOpened;
}

void ZRVMentionsInputField::OnDisabled() {
  InputField::OnDisabled();
  auto& binding = Service<ZRVMentionsBinding>();
  // Without this test, disabling one field would cut off another that has the view open.
  if (binding.IsOpenFor(*this)) binding.FinishedEditing();
  _keyboardOpened = false;
}

void ZRVMentionsInputField::OnEndEdit(const std::string& message,
                                      OrderedMap<UniqueId, std::string> mentions) {
  // Text and mentions are in place before the events are raised, so that listeners can read both;
  // ResetState empties them straight afterwards.
  _mentions = std::move(mentions);
  SetText(message);
  Submitted.Raise(message);
  EditEnded.Raise(message);
  ResetState();
}

void ZRVMentionsInputField::ResetState() {
  SetText("");
  _mentions.clear();
  _keyboardOpened = false;
}

std::vector<UniqueId> ZRVMentionsInputField::Mentions() const {
  std::vector<UniqueId> mentioned;
  for (const auto& [id, name] : _mentions) mentioned.push_back(id);
  if (!mentioned.empty()) return mentioned;
  const Mentionables members = ClanMembers();
  // Both sides are compared in capitals, so case does not matter. `text` only views `capitals`,
  // which must outlive it.
  const std::string capitals = ToUpper(GetText());
  const std::string_view text = capitals;
  for (size_t at = text.find('@'); at != text.npos; at = text.find('@', at + 1)) {
    std::string_view longest;
    UniqueId found;
    for (const auto& [id, name] : members) {
      // With members Ann and Anna, "@anna" may match Ann first, but Anna is longer and replaces
      // it. In the other order Ann fails the size test. An empty name never matches.
      if (name.size() <= longest.size() || !text.substr(at + 1).starts_with(ToUpper(name)))
        continue;
      longest = name;
      found = UniqueId::ParseOrEmpty(id);
    }
    // Somebody mentioned twice is listed once.
    if (!found.IsEmpty() && std::ranges::count(mentioned, found) == 0) mentioned.push_back(found);
  }
  return mentioned;
}

std::vector<std::string> ZRVMentionsInputField::Suggestions() const {
  std::vector<std::string> names;
  const std::optional<size_t> start = ShowMentions ? StartOfName(GetText()) : std::nullopt;
  if (!start) return names;
  // A bare "@" leaves this empty, which offers every member with a name. A name already typed in
  // full is not offered, as it must be longer than this.
  const std::string begun = ToUpper(std::string_view(GetText()).substr(*start));
  for (const auto& [id, name] : ClanMembers())
    if (name.size() > begun.size() && ToUpper(name).starts_with(begun)) names.push_back(name);
  std::ranges::sort(names);
  return names;
}

void ZRVMentionsInputField::Complete(const std::string& name) {
  // The part that is kept includes the "@": "hi @bo" completed with "BOB" becomes "hi @BOB " with
  // a space for typing on.
  if (const auto start = StartOfName(GetText()))
    SetText(fmt::format("{}{} ", GetText().substr(0, *start), name));
  Focus();
}

bool ZRVMentionsBinding::Initialize(const Mentionables& mentionables,
                                    const OrderedMap<std::string, std::string>& config,
                                    ZRVMentionsInputField& field) {
  if (_inputField) Log::Warning("A second field opens the mentions view before the first is done");
  if (!Service<NativeMentionsView>().Open(mentionables, config)) return false;
  _inputField = &field;
  return true;
}

void ZRVMentionsBinding::OnMessageSent(const std::string& text) {
  if (!_inputField) return;
  // The field is released before it is told, so a listener of its events can open the view again
  // without losing it here.
  const Ref field = std::exchange(_inputField, {});
  if (auto read = Read(text)) field->OnEndEdit(read->message, std::move(read->mentions));
}

void ZRVMentionsBinding::OnMessageChanged(const std::string& text) {
  if (!_inputField) return;
  // Editing goes on, so the field is kept.
  if (const auto read = Read(text)) _inputField->OnMessageChanged(read->message);
}

void ZRVMentionsBinding::OnCanceled() {
  if (const Ref field = std::exchange(_inputField, {})) field->OnCanceled();
}

}  // namespace ZRV::Modules::Mentions
