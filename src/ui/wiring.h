#pragma once

#include "engine/animation/animator.h"
#include "engine/canvas/controls/button.h"
#include "ui/widget.h"

namespace ui {

// What a component's `Wire` says to its template. A handler is a method of the component or a
// lambda, and may leave out the event's arguments. A part that is absent is skipped.
class Wiring {
 public:
  // While the tree is being built, it is told what the tree needs.
  class Builder {
   public:
    virtual void AddSibling(const std::string& className) = 0;
    virtual void AddControl(std::string_view name) = 0;

   protected:
    ~Builder() = default;
  };

  // Without a builder, the bindings are made.
  explicit Wiring(Component& owner, Builder* builder = nullptr)
      : _owner(owner), _builder(builder) {}

  template <class T, class Call>
  void Click(const Ref<T>& button, Call call) {
    if (button) On(button->Clicked, std::move(call));
  }
  // Of a toggle, slider, input field or drop-down.
  template <class T, class Call>
  void Changed(const Ref<T>& control, Call call) {
    if (control) On(control->Changed, std::move(call));
  }
  // Any other event of a part.
  template <class... Args, class Call>
  void On(Event<Args...>& event, Call call) {
    if (!_builder) event.Bind(OwnerFor(call), std::move(call));
  }

  // A button that the class has no field for. Layouts and tests know it by this name.
  template <class Call>
  void Control(std::string_view name, Call call) {
    if (_builder) return _builder->AddControl(name);
    Click(Ref(FindControl(name)), std::move(call));
  }
  // A tap on the component's own object, which gets a button for it.
  template <class Call>
  void OwnClick(Call call) {
    Needs<Button>();
    Click(Ref(_owner.GetComponent<Button>()), std::move(call));
  }

  // Runs each time the state has played to its end.
  template <class Call>
  void AnimationEnd(const Ref<Animator>& animator, std::string state, Call call) {
    if (!animator) return;
    On(animator->Ended, [state, call, owner = OwnerFor(call)](const std::string& ended) {
      if (ended != state) return;
      if constexpr (std::is_member_pointer_v<Call>)
        (owner->*call)();
      else
        call();
    });
  }
  // The same for the animator on the component's own object.
  template <class Call>
  void AnimationEnd(std::string state, Call call) {
    Needs<Animator>();
    AnimationEnd(_owner.GetComponent<Animator>(), std::move(state), std::move(call));
  }

  // A component of this class stands on the same object.
  template <class T>
  void Needs() {
    if (_builder) _builder->AddSibling(TypeName<T>());
  }
  template <class... Parts>
  void StartsHidden(const Parts&... parts) {
    if (_builder) ((parts ? parts->SetActive(false) : void()), ...);
  }
  // Toggles start off unless they are named here.
  template <class... Toggles>
  void StartsOn(const Toggles&... toggles) {
    if (_builder) ((toggles ? toggles->SetIsOnSilently(true) : void()), ...);
  }

 private:
  template <class Member, class Owner>
  Owner* OwnerFor(Member Owner::*) const {
    return static_cast<Owner*>(&_owner);
  }
  template <class Call>
  Component* OwnerFor(const Call&) const {
    return &_owner;
  }

  Button* FindControl(std::string_view name) const;

  Component& _owner;
  Builder* _builder;
};

}  // namespace ui
