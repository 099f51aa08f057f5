#pragma once

#include "engine/animation/animator.h"
#include "engine/canvas/controls/button.h"
#include "ui/widget.h"

namespace ui {

// Binds the events of a component's parts to its handlers; `Wire` gets one. A handler is a method
// of the component or a lambda, and may leave out the event's arguments. A part that is absent is
// skipped.
class Wiring {
 public:
  // While the object tree is being built, `Wiring` tells this interface which parts to add.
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
  // Binds the change of value of a toggle, slider, input field or drop-down.
  template <class T, class Call>
  void Changed(const Ref<T>& control, Call call) {
    if (control) On(control->Changed, std::move(call));
  }
  // Binds any other event of a part.
  template <class... Args, class Call>
  void On(Event<Args...>& event, Call call) {
    if (!_builder) event.Bind(OwnerFor(call), std::move(call));
  }

  // Adds and binds a button that the class has no field for. Layouts and tests know it by this
  // name.
  template <class Call>
  void Control(std::string_view name, Call call) {
    if (_builder) return _builder->AddControl(name);
    Click(Ref(FindControl(name)), std::move(call));
  }
  // Binds a tap on the component's own object, and adds a button to that object.
  template <class Call>
  void OwnClick(Call call) {
    Needs<Button>();
    Click(Ref(_owner.GetComponent<Button>()), std::move(call));
  }

  // The handler runs each time the animator's state has played to its end.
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
  // Like the above, for the animator on the component's own object.
  template <class Call>
  void AnimationEnd(std::string state, Call call) {
    Needs<Animator>();
    AnimationEnd(_owner.GetComponent<Animator>(), std::move(state), std::move(call));
  }

  // Declares that the same object needs a component of class T.
  template <class T>
  void Needs() {
    if (_builder) _builder->AddSibling(TypeName<T>());
  }
  template <class... Parts>
  void StartsHidden(const Parts&... parts) {
    if (_builder) ((parts ? parts->SetActive(false) : void()), ...);
  }
  // Toggles start in the state "off", except for those that are passed here.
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
