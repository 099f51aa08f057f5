// Components of which a world has one. `class Music : public AutoCreateManager<Music>`.
//
//                   found only     else made from its template   else made on a new object
//   in its scene    Singleton      AutoLoadSingleton             AutoCreateSingleton
//   across scenes   Manager        AutoLoadManager               AutoCreateManager
//
// The template is the resource named like the class ("Framework.Music"), or like its
// `static constexpr kInstanceName`. Nothing is made any more once the application is quitting.
#pragma once

#include "core/fwd.h"
#include "engine/base/type_name.h"
#include "engine/world/world.h"

namespace Framework {

// Copies the template `name` if `pick` finds its component on it, and answers with the copy's.
Component* InstantiateSingleton(const std::string& name, Component* (*pick)(SceneObject&));

template <class T>
class Singleton : public Component {
 public:
  // The remembered instance, else the first active one, else null.
  static T* Instance() {
    if (!IsValid()) Remembered() = World::Current().FindFirst<T>();
    return Remembered().Get();
  }
  // Neither searches nor creates.
  static bool IsValid() { return static_cast<bool>(Remembered()); }

  static void Clear() { Remembered() = nullptr; }
  // Destroys the instance at once, so that the next use makes a fresh one.
  static void Reset() {
    if (IsValid()) Remembered()->Object().DestroyNow();
  }

 protected:
  static Ref<T>& Remembered() { return Service<Slot>().instance; }
  static bool MayCreate() { return !World::Current().IsQuitting() && !Instance(); }
  static std::string InstanceName() {
    if constexpr (requires { T::kInstanceName; })
      return std::string(T::kInstanceName);
    else
      return TypeName<T>();
  }

 private:
  struct Slot {
    Ref<T> instance;
  };
};

template <class T>
class AutoLoadSingleton : public Singleton<T> {
 public:
  static T* Instance() {
    Create();
    return Singleton<T>::Instance();
  }
  static void Create() {
    if (Singleton<T>::MayCreate()) Load();
  }
  // Makes one in the next frame, whether or not there is one.
  static Routine CreateAsync() {
    co_await NextFrame{};
    Load();
  }

 private:
  static void Load() {
    auto pick = [](SceneObject& object) -> Component* { return object.GetComponent<T>(); };
    Singleton<T>::Remembered() =
        static_cast<T*>(InstantiateSingleton(Singleton<T>::InstanceName(), pick));
  }
};

template <class T>
class AutoCreateSingleton : public Singleton<T> {
 public:
  static T* Instance() {
    Create();
    return Singleton<T>::Instance();
  }
  static void Create() {
    if (!Singleton<T>::MayCreate()) return;
    SceneObject& object = World::Current().Create(Singleton<T>::InstanceName());
    Singleton<T>::Remembered() = &object.AddComponent<T>();
  }
};

// Makes a singleton outlast scene loads, and refuses a second one. Overrides call `OnCreated`
// first.
template <class Kind>
class Lasting : public Kind {
 protected:
  void OnCreated() override {
    if (Kind::IsValid() && Kind::Remembered() != this) throw engine::Error("Duplicated manager");
    this->Object().KeepAcrossScenes();
  }
};

template <class T>
class Manager : public Lasting<Singleton<T>> {};
template <class T>
class AutoLoadManager : public Lasting<AutoLoadSingleton<T>> {};
template <class T>
class AutoCreateManager : public Lasting<AutoCreateSingleton<T>> {};

}  // namespace Framework

namespace ZRV {
using Framework::AutoCreateManager;
using Framework::AutoCreateSingleton;
using Framework::AutoLoadManager;
using Framework::AutoLoadSingleton;
using Framework::Manager;
using Framework::Singleton;
}  // namespace ZRV
