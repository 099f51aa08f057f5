#pragma once

#include "core/types/unique_id.h"
#include "engine/base/ordered_map.h"
#include "engine/canvas/controls/input_field.h"
#include "ui/widget.h"

namespace ZRV::Modules::Mentions {

using Mentionables = OrderedMap<std::string, std::string>;  // Public id to name.

// A phone's own view for typing, which offers the names; a service. Without one, fields are edited
// in place.
class NativeMentionsView {
 public:
  virtual ~NativeMentionsView() = default;
  // False if there is no such view. It answers through `ZRVMentionsBinding`.
  virtual bool Open(const Mentionables& mentionables,
                    const OrderedMap<std::string, std::string>& config) {
    return false;
  }
};

// The chat's input field, in which clan members can be mentioned as "@NAME".
class ZRVMentionsInputField final : public engine::InputField {
 public:
  // Whether the native view may be opened.
  bool ShowMentions = false;

  void Focus() override;
  bool OpenKeyboard();

  // From the native view.
  void OnEndEdit(const std::string& message, OrderedMap<UniqueId, std::string> mentions);
  void OnMessageChanged(const std::string& message) { SetText(message); }
  void OnCanceled() { ResetState(); }
  void ResetState();

  // Whom the text mentions: those chosen in the native view, or else, at each "@", the clan member
  // with the longest name that stands there.
  std::vector<UniqueId> Mentions() const;

  // The clan members whose names begin with what stands after the last "@".
  std::vector<std::string> Suggestions() const;
  // Completes the name after the last "@".
  void Complete(const std::string& name);

 private:
  void OnDisabled() override;

  OrderedMap<UniqueId, std::string> _mentions;
  bool _keyboardOpened = false;
  FIELDS_AND(engine::InputField, ShowMentions)
};

// A service that passes the events of the native view to the field that has opened it. At most one
// field can have it open.
class ZRVMentionsBinding {
 public:
  bool Initialize(const Mentionables& mentionables,
                  const OrderedMap<std::string, std::string>& config, ZRVMentionsInputField& field);
  // The texts are JSON: {"message": ..., "mentions": {id: name}}.
  void OnMessageSent(const std::string& text);
  void OnMessageChanged(const std::string& text);
  void OnCanceled();
  void FinishedEditing() { _inputField = {}; }
  bool IsOpenFor(const ZRVMentionsInputField& field) const { return _inputField == &field; }

 private:
  Ref<ZRVMentionsInputField> _inputField;
};

}  // namespace ZRV::Modules::Mentions
