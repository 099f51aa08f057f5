/*
 * Runs the object world and its events through their life cycles and through interference from
 * inside their own callbacks. A Probe appends the name of each hook to a trail and can do harm in
 * a chosen one; stepping the world then shows in the trail which hooks ran and in what order.
 * Further tests cover transforms, scaled time and services kept per world. The Event tests need no
 * world and use Listener, which adds up the amounts it receives.
 */
#include "support/engine/world_test.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Trail = std::vector<std::string>;

// Notes its hooks, and does `action` in the one called `when`.
struct Probe : Component {
  explicit Probe(Trail& trail) : trail(trail) {}
  void Note(const std::string& hook) {
    trail.push_back(hook);
    // The hook is noted before the action runs, so it counts even if the action throws or destroys
    // the probe. Nothing of the probe is touched afterwards.
    if (hook == when) action();
  }
  void OnCreated() override { Note("created"); }
  void OnEnabled() override { Note("enabled"); }
  void OnStart() override { Note("start"); }
  void OnPhysics() override { Note("physics"); }
  void OnFrame() override { Note("frame"); }
  void OnLateFrame() override { Note("late"); }
  void OnDisabled() override { Note("disabled"); }
  void OnDestroyed() override { Note("destroyed"); }

  Trail& trail;
  std::string when;
  std::function<void()> action;
};

// As the first base it is built before the world and destroyed after it, so probes that die with
// the world still have a trail to write to.
struct TrailHolder {
  Trail trail;
};
struct Objects : TrailHolder, WorldTest {};

TEST_F(Objects, HooksRunInTheirOrderFromTheFirstActivation) {
  SceneObject& parent = world.Create("Parent", false);
  // The parent is inactive, so even "created" waits until it is activated.
  Ref<Probe> probe = &parent.AddChild("Child").AddComponent<Probe>(trail);
  Frames(2);
  EXPECT_THAT(trail, IsEmpty());

  parent.SetActive(true);
  EXPECT_THAT(trail, ElementsAre("created", "enabled"));
  // Destroy takes effect at the end of a step: the probe still lives here and gets its first and
  // last start, physics, frame and late hooks before it goes.
  parent.Destroy();
  EXPECT_TRUE(probe);
  // A step exactly one physics interval long gives a single "physics".
  world.Step(Clock::kPhysicsStep);
  EXPECT_THAT(trail, ElementsAre("created", "enabled", "start", "physics", "frame", "late",
                                 "disabled", "destroyed"));
  EXPECT_FALSE(probe);
  // A Ref to a dead component throws when it is used.
  EXPECT_THROW(probe->Enabled(), NullReferenceError);
}

TEST_F(Objects, SurviveAnyMischiefInAnyHook) {
  using Mischief = void (*)(Probe&);
  const Mischief mischiefs[] = {
      [](Probe& p) { p.DestroyNow(); },
      [](Probe& p) { p.Object().DestroyNow(); },
      [](Probe& p) { p.Object().Root().DestroyNow(); },
      [](Probe& p) { p.Object().Root().SetActive(false); },
      [](Probe& p) { p.Object().SetParent(nullptr); },
      [](Probe& p) { p.SetEnabled(false); },
      [](Probe& p) { p.Object().AddChild("New").AddComponent<Component>(); },
      [](Probe&) { throw Error("Mischief"); }};
  // Eight hooks times eight kinds of mischief make 64 rounds, each with a new tree.
  for (auto hook :
       {"created", "enabled", "start", "physics", "frame", "late", "disabled", "destroyed"}) {
    for (Mischief mischief : mischiefs) {
      trail.clear();
      // These are Refs because the mischief may destroy either object before the clean-up below.
      Ref<SceneObject> root = &world.Create("Root", false);
      Ref<SceneObject> child = &root->AddChild("Child");
      Probe& probe = child->AddComponent<Probe>(trail);
      probe.when = hook;
      probe.action = [&] { mischief(probe); };
      root->SetActive(true);
      Frames(2);
      // The child comes separately, since the mischief may have taken it out of the root's tree.
      for (const auto& object : {child, root}) {
        if (object) object->DestroyNow();
      }
      Frames();
      // One "destroyed", whether the mischief or the clean-up caused it, and a "disabled" for each
      // "enabled".
      EXPECT_EQ(std::ranges::count(trail, "destroyed"), 1) << hook;
      EXPECT_EQ(std::ranges::count(trail, "enabled"), std::ranges::count(trail, "disabled"))
          << hook;
    }
  }
}

TEST_F(Objects, KeepTheirPlaceInTheWorldWhenAskedTo) {
  SceneObject& parent = world.Create("Parent");
  parent.SetLocalPosition({10, 0, 0});
  parent.SetLocalEulerAngles({0, 90, 0});
  parent.SetLocalScale(Vector3(2));
  SceneObject& child = parent.AddChild("Child");
  child.SetLocalPosition(kForward);
  // The parent's quarter turn points the child's forward step along x and its scale doubles it: 10
  // + 2 * 1 = 12.
  EXPECT_LT(glm::distance(child.Position(), {12, 0, 0}), 1e-4);

  // With Keep::World the local values become what the world values were, as there is no parent
  // left to add anything.
  child.SetParent(nullptr, Keep::World);
  EXPECT_LT(glm::distance(child.LocalPosition(), {12, 0, 0}), 1e-4);
  EXPECT_LT(glm::distance(child.LocalEulerAngles(), {0, 90, 0}), 1e-3);
  // Angles are read back as positive turns, so -2 returns as 358.
  EXPECT_LT(glm::distance(EulerAngles(Euler({20, 158, -2})), {20, 158, 358}), 1e-3);
}

TEST_F(Objects, PhysicsStepsFollowScaledTime) {
  Add<Probe>(trail);
  world.clock.timeScale = 0.5f;
  RunFor(2);
  // Two real seconds at half speed are one second of game time, which holds 30 physics steps.
  EXPECT_EQ(std::ranges::count(trail, "physics"), 30);
  EXPECT_NEAR(Time::Real().seconds, 2, 1e-5);
}

TEST_F(Objects, EachWorldHasItsOwnServices) {
  Service<int>() = 1;
  // A new world becomes the current one, so the bare Service<int>() below reads its fresh 0. The
  // invoked callback runs inside the fixture's world and reads 1.
  World other;
  Add().Invoke("Read", 0, [&] { trail.push_back(std::to_string(Service<int>())); });
  Frames();
  EXPECT_EQ(Service<int>(), 0);
  EXPECT_THAT(trail, ElementsAre("1"));
}

// Being Tracked lets an event notice that its listener has died.
struct Listener : Tracked {
  void Add(int amount) { sum += amount; }
  int sum = 0;
};

TEST(Event, HoldsAPairOnceAndForgetsADeadOwner) {
  Event<int> event;
  auto listener = std::make_unique<Listener>();
  event.Bind(listener.get(), &Listener::Add);
  // Binding the same pair again changes nothing: raising 2 gives 2 and not 4.
  event.Bind(listener.get(), &Listener::Add);
  event.Raise(2);
  EXPECT_EQ(listener->sum, 2);
  listener.reset();
  EXPECT_FALSE(event.HasHandlers());
  event.Raise(2);
  // An event costs its owner no more than one pointer.
  static_assert(sizeof(event) == sizeof(void*));
}

TEST(Event, RunsOverTheListAsItStood) {
  Event<int> event;
  Listener first, removed, added;
  // Raise(1) calls this handler first. It drops `removed` before its turn, so that one stays at 0.
  // The inner Raise(10) reaches `added`, but the outer one does not, so its sum is 10 and not 11.
  // BindOnce has to release the handler before calling it, or the inner Raise would call it again.
  event.BindOnce(&first, [&] {
    event.Remove(&removed, &Listener::Add);
    event.Bind(&added, &Listener::Add);
    event.Raise(10);
  });
  event.Bind(&removed, &Listener::Add);
  event.Raise(1);
  EXPECT_EQ(removed.sum, 0);
  EXPECT_EQ(added.sum, 10);
}

TEST(Event, HandlerMayDestroyTheSender) {
  auto event = std::make_unique<Event<int>>();
  Listener listener;
  // The event is gone when this handler returns, so Raise must stop there and leave the second
  // handler uncalled.
  event->Bind(&listener, [&] { event.reset(); });
  event->Bind(&listener, &Listener::Add);
  event->Raise(1);
  EXPECT_EQ(listener.sum, 0);
}

}  // namespace
}  // namespace engine
