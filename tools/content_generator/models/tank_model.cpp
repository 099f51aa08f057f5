// A tank stands on y = 0 and looks along +z. Turret and gun are modelled about their own pivots.
#include "content_generator/models/tank_model.h"

#include "content_generator/models/side_view.h"
#include "content_generator/models/tank_template.h"

namespace ContentGenerator {
namespace {

constexpr Color kRubber = Rgb(0x2B2D30), kSteel = Rgb(0x4C5158), kWood = Rgb(0x8A6540),
                kCanvas = Rgb(0xA69B76), kLamp = Rgb(0xFFF1B8), kGlass = Rgb(0x7FD4F0);
// The alpha of a colour tells the shader what takes a pattern, and where the decal goes.
constexpr Color kDecal = Color().WithAlpha(0);
constexpr float kTrackHeight = 1, kTrackWidth = 0.66f;

// The proportions of a role, in metres. The gun's length counts from its pivot to the muzzle.
struct Build {
  Vector3 hull;  // Its height is that of the part above the tracks.
  Vector3 turret;
  float turretZ, gunLength, calibre;
};

// Picks the proportions by role, then stretches them by tier. At tier 3 a light tank has grown by
// two steps: its hull from 5 to 5.3, its turret from 1.7 by 1.9 to 1.82 by 2.26 and its gun from
// 2.3 to 2.8. Heights stay the same, so decks and roofs do not depend on the tier.
Build BuildOf(const TankDesign& design) {
  Build build = [&]() -> Build {
    switch (design.role) {
      case TankRole::Light:
        return {{2.9f, 0.45f, 5}, {1.7f, 0.7f, 1.9f}, 0.1f, 2.3f, 0.17f};
      case TankRole::Medium:
        return {{3.2f, 0.55f, 5.6f}, {2.1f, 0.8f, 2.4f}, 0.1f, 2.9f, 0.22f};
      case TankRole::Heavy:
        return {{3.5f, 0.7f, 6}, {2.4f, 0.95f, 2.7f}, 0, 2.7f, 0.3f};
      case TankRole::Hunter:
        return {{3.1f, 0.45f, 5.8f}, {2, 0.8f, 2.2f}, -0.9f, 4.3f, 0.22f};
    }
    // A role without a case above would be undefined behaviour, so a new TankRole needs its own.
    std::unreachable();
  }();
  const float growth = design.tier - 1.f;
  build.hull.z += 0.15f * growth;
  build.turret += Vector3(0.06f, 0, 0.18f) * growth;
  build.gunLength += 0.25f * growth;
  return build;
}

// Builds the parts of one tank in its constructor, each about its own pivot, and hands them over
// in Write(). Hull, turret and gun are gathered in their own members first; tracks, wheels, treads
// and the bundle of barrels go straight into _parts.
class TankModel {
 public:
  explicit TankModel(const TankDesign& design) : _design(design) {
    // The order matters. AddHull, AddTurretShell and AddGun assign their models, while the
    // fittings and extras append to them, so anything appended earlier would be lost.
    AddTracks();
    AddHull();
    AddTurretShell();
    AddTurretFittings();
    AddGun();
    for (const TankExtra extra : design.extras) AddExtra(extra);
  }

  // The parts must be complete before AddTankTemplates gets them, and Assembled() reads wheels and
  // barrels from them too. The height of the hull's size counts from the ground, tracks included.
  // Gun pivot and muzzle are relative to the turret's pivot, not to the ground.
  void Write(Output& output) {
    _parts.hull = _hull;
    _parts.turret = _turret;
    _parts.gun = _gun;
    _parts.hullSize = {2 * _side, _deck, _length};
    _parts.turretSize = _cab;
    _parts.turretPivot = _turretPivot;
    _parts.gunPivot = _gunPivot;
    _parts.muzzle = _gunPivot + kForward * _build.gunLength;
    AddTankTemplates(output, _design, _parts);
    output.Add(_design.PicturePath(), SideView(Assembled(), {320, 160}));
  }

 private:
  // Puts the parts together for the picture, at rest and looking straight ahead. The treads are
  // left out; the belts beneath them give the outline.
  Model Assembled() const {
    Model whole;
    const auto put = [&](const Model& part, Vector3 pivot) {
      for (Shape shape : part) {
        // Reads the old alpha and sets it to 1 in one go. Decals have an alpha of 0 and are
        // skipped; the rest becomes opaque, because here alpha marks a pattern and not
        // transparency. The shape is a copy, so the part itself keeps its alpha.
        if (std::exchange(shape.color.a, 1) > 0) whole.emplace_back(shape).position += pivot;
      }
    };
    put(_parts.belts, Vector3(0));
    for (const Vector3& at : _parts.axles) put(_parts.axle, at);
    for (const Vector3& at : _parts.sprockets) put(_parts.sprocket, at);
    put(_hull, Vector3(0));
    put(_turret, _turretPivot);
    // The gun hangs on the turret, so both pivots add up. The same goes for the barrels, which are
    // empty below tier 3.
    put(_gun, _turretPivot + _gunPivot);
    put(_parts.barrels, _turretPivot + _parts.barrelsPivot);
    return whole;
  }

  void AddTracks() {
    // x is the middle of a track, whose outer edge lies at _side. The run is the stretch that
    // touches the ground. A hull 5.6 long and 3.2 wide gives x = 1.27, endZ = 2.4 and run = 3.9.
    const float x = _side - kTrackWidth / 2, endZ = _length / 2 - 0.4f, run = _length - 1.7f;
    // Needs at least two wheels, as the pitch divides by one less. With a run of 3.9, five wheels
    // stand 0.9 apart and are capped at 0.78 across; six stand 0.72 apart and shrink to 0.68, so
    // that neighbours never touch.
    const float pitch = (run - 0.3f) / (_design.wheels - 1), wheel = std::min(pitch * 0.94f, 0.78f);
    const Vector3 idler(x, 0.62f, endZ), hub(x, 0, 0);
    _parts.trackWidth = kTrackWidth;
    // The lower box widens from the run at the ground to 0.7 less than the hull at its top, which
    // gives the slopes at both ends. The upper box reaches from idler to idler, and the wheels
    // round off its ends.
    _parts.belts = {Box({x, 0.17f, 0}, {kTrackWidth, 0.34f, run}, kRubber)
                        .Taper(1, (_length - 0.7f) / run)
                        .Mirror(),
                    Box({x, 0.66f, 0}, {kTrackWidth, 0.66f, 2 * endZ}, kRubber).Mirror(),
                    Wheel(idler, 0.74f, kTrackWidth, kRubber).Row(2, {0, 0, -2 * endZ}).Mirror()};
    AddTreads(idler, run / 2);

    _parts.wheelRadius = wheel / 2;
    // Modelled with y and z at 0, so that it can turn about its own axle; x holds the offset to
    // the track, and Mirror adds the other side. Each piece is wider than the one before and shows
    // on both faces. The bar and the six-sided cap make the turning visible, which a plain disc
    // would not.
    _parts.axle = {Wheel(hub, wheel, kTrackWidth + 0.08f, _shade).Mirror(),
                   Box(hub, {kTrackWidth + 0.11f, wheel * 0.8f, wheel * 0.14f}, kSteel).Mirror(),
                   Wheel(hub, wheel * 0.4f, kTrackWidth + 0.16f, _paint).Sides(6).Mirror()};
    // The first and last wheels stand 0.15 inside the ends of the run: with a run of 3.9, from
    // -1.8 to 1.8. Their lower edges stay 0.08 above the ground, within the belt.
    for (int i = 0; i < _design.wheels; ++i)
      _parts.axles.emplace_back(0, 0.08f + wheel / 2, 0.15f - run / 2 + i * pitch);

    _parts.sprocketRadius = 0.33f;
    _parts.sprocket = {Wheel(Vector3(0), 0.52f, 0.14f, kSteel).Sides(8)};
    // Three bars through the centre make six teeth.
    for (const float angle : {0, 60, 120})
      _parts.sprocket.push_back(Box(Vector3(0), {0.1f, 0.68f, 0.12f}, _shade).Turn(angle, 0, 0));
    for (const float z : {endZ, -endZ}) {
      // Unlike an axle, a sprocket is not mirrored and lies about x = 0, so each of the four gets
      // its own position.
      for (const float side : {_side, -_side}) _parts.sprockets.emplace_back(side, idler.y, z);
    }
  }

  // The plates of a track, with all their pictures the same way round.
  void AddTreads(Vector3 idler, float groundEnd) {
    // The path of the belt at the front, from the top of the idler forwards and down to the
    // ground. The points lie 0.42 from its axle, 0.05 outside the rubber, so the plates do not
    // sink into it.
    std::vector<Vector3> nose;
    for (const float angle : {0, 48, 96, 144})
      nose.push_back(idler + Euler({angle, 0, 0}) * kUp * 0.42f);
    const Vector3 ground(idler.x, -0.02f, groundEnd);
    // Splits the slope in two. Each half is about 0.38 long, close to the 0.34 between the points
    // on the idler, so the pictures on the plates are stretched about alike.
    nose.insert(nose.end(), {Lerp(nose.back(), ground, 0.5f), ground});
    for (size_t i = 1; i < nose.size(); ++i) {
      const Vector3 way = nose[i] - nose[i - 1], middle = nose[i] - way / 2.f;
      // The pitch that lays a sheet along the path. On the way down the path runs backwards, so
      // the angle passes 90 degrees and the sheet faces outwards: a step of -0.15 in y and -0.35
      // in z gives about 157.
      const float slope = std::atan2(-way.y, way.z) * kRadToDeg;
      // The rear gets the same plates with z and slope negated. Their direction then carries on
      // round the belt instead of being reflected.
      for (const float end : {1, -1}) {
        _parts.treads.push_back(
            Sheet(middle * Vector3(1, 1, end), kTrackWidth + 0.02f, glm::length(way), Color())
                .Turn(slope * end, 0, 0)
                .Mirror());
      }
    }
  }

  void AddHull() {
    const float inner = 2 * (_side - kTrackWidth), height = _build.hull.y, nose = _length / 2;
    // The share of the upper hull's length that is left at its top: 0.83 at tier 1, 0.77 at tier
    // 3. Higher tiers thus have a flatter front.
    const float fender = _side - kTrackWidth / 2, slope = 0.86f - 0.03f * _design.tier;
    // The lean pushes the roof back, so that the slope lies mostly at the front. At a length of
    // 5.6 and tier 1 the roof moves back by 0.33: the front edge recedes by 0.79, the rear one by
    // 0.13. That edge is at nose * (1.7 * slope - 0.7), about 1.99, and the hatches sit 0.5 behind
    // it. Whoever changes the 0.7 of the lean must change it there too. The decal floats 0.05
    // above the deck to stay clear of it.
    _hull = {
        Box({0, 0.68f, 0}, {inner, 0.72f, _length - 1.1f}, _shade)
            .Taper(1, (_length - 0.2f) / (_length - 1.1f)),
        Box({0, kTrackHeight + height / 2, 0}, {2 * _side - 0.3f, height, _length - 0.2f}, _paint)
            .Taper(0.88f, slope)
            .Lean(0, -(1 - slope) * nose * 0.7f)
            .Bevel(0.07f),
        Box({fender, kTrackHeight + 0.06f, 0}, {kTrackWidth + 0.1f, 0.09f, _length - 0.1f}, _shade)
            .Bevel(0.03f)
            .Mirror(),
        Box({fender, kTrackHeight - 0.02f, nose + 0.06f}, {kTrackWidth + 0.1f, 0.07f, 0.4f},
            _design.trim)
            .Turn(28, 0, 0)
            .Mirror(),
        Tube({fender, kTrackHeight + 0.24f, nose - 0.35f}, 0.27f, 0.3f, kSteel).Mirror(),
        Tube({fender, kTrackHeight + 0.24f, nose - 0.2f}, 0.2f, 0.04f, kLamp).Mirror(),
        Box({fender, kTrackHeight + 0.18f, 0.1f - nose}, {0.26f, 0.14f, 0.12f}, Rgb(0xD8382A))
            .Mirror(),
        Box({inner * 0.3f, 0.8f, nose - 0.22f}, {0.12f, 0.2f, 0.3f}, kSteel).Mirror(),
        Post({0.5f, _deck, nose * (1.7f * slope - 0.7f) - 0.5f}, 0.56f, 0.14f, _shade)
            .Bevel(0.04f)
            .Mirror(),
        Box({0.5f, _deck, 0.62f - nose}, {0.8f, 0.08f, 0.1f}, kRubber)
            .Row(4, {0, 0, 0.17f})
            .Mirror(),
        Sheet({0, _deck + 0.05f, 0.9f - nose}, 1.05f, 1.05f, kDecal)};
  }

  void AddTurretShell() {
    const Vector3 middle(0, _cab.y / 2, 0);
    // Starts the turret anew, with the dark ring it turns on. Its y = 0 is the deck.
    _turret = {Post({0, 0.03f, 0}, _cab.x * 0.85f, 0.16f, kRubber)};
    // Raised by 0.04 and lowered in height by 0.08, it begins 0.08 above the deck, which shows the
    // ring, and still ends at _cab.y. The fittings rely on the roof being there in all styles.
    const auto round = [&](int sides, float top, float bevel) {
      return Solid(Primitive::Cylinder, middle + Vector3(0, 0.04f, 0), _cab - Vector3(0, 0.08f, 0),
                   _bright)
          .Sides(sides)
          .Taper(top, top)
          .Bevel(bevel);
    };
    const Piece bustle =
        Box({0, _cab.y * 0.55f, -_cab.z * 0.48f}, {_cab.x * 0.62f, _cab.y * 0.6f, 0.7f}, _paint)
            .Bevel(0.08f);
    // Dome is the one style without a bustle. The ring is already in place, so these cases append.
    switch (_design.turret) {
      case TurretStyle::Dome:
        return Append(_turret, {round(16, 0.74f, 0.2f)});
      case TurretStyle::Drum:
        return Append(_turret, {round(8, 0.88f, 0.06f), bustle});
      case TurretStyle::Box:
        return Append(_turret, {Box(middle, _cab * Vector3(0.95f, 1, 0.92f), _bright)
                                    .Taper(0.84f, 0.84f)
                                    .Lean(0, -0.08f)
                                    .Bevel(0.1f),
                                bustle});
      case TurretStyle::Wedge:
        return Append(
            _turret,
            {Box(middle, _cab, _bright).Taper(0.72f, 0.66f).Lean(0, -0.25f).Bevel(0.05f), bustle,
             Box({_cab.x * 0.29f, _cab.y * 0.4f, _cab.z * 0.38f},
                 {_cab.x * 0.34f, _cab.y * 0.66f, 1.2f}, _paint)
                 .Taper(0.8f, 0.35f)
                 .Lean(-0.05f, -0.4f)
                 .Turn(0, -12, 0)
                 .Bevel(0.04f)
                 .Mirror()});
    }
  }

  void AddTurretFittings() {
    // Fittings sink slightly into the roof, so that no gap shows. The hatch sits at x and the
    // sight and aerial at -x, which keeps them apart at all turret widths.
    const float roof = _cab.y, x = _cab.x * 0.17f;
    Append(_turret, {Post({x, roof + 0.08f, -0.25f}, 0.66f, 0.24f, _shade).Bevel(0.05f),
                     Post({x, roof + 0.22f, -0.25f}, 0.5f, 0.07f, _design.trim).Bevel(0.03f),
                     Box({-x, roof + 0.07f, 0.2f}, {0.3f, 0.2f, 0.3f}, _shade).Bevel(0.03f),
                     Box({-x, roof + 0.09f, 0.35f}, {0.22f, 0.1f, 0.02f}, kGlass),
                     Post({-x, roof + 0.3f, -_cab.z * 0.27f}, 0.04f, 0.7f, kRubber).Sides(4)});
    AddCheeks();
    if (_design.weapon == SecondWeapon::MachineGun) {
      AddMachineGun({x, roof + 0.44f, 0.25f});
    } else if (_design.weapon == SecondWeapon::RocketLauncher) {
      // The right pod; Mirror adds the left one. Muzzles are bare points that Mirror does not
      // reach, so the left one is worked out by hand. They lie 1 ahead of the pod's middle, just
      // past the tips of the rockets at 0.89.
      const Vector3 pod(_cab.x * 0.46f, roof + 0.05f, -0.75f);
      _parts.secondMuzzles = {pod + kForward, pod * Vector3(-1, 1, 1) + kForward};
      Append(_turret, {Box(pod, {0.62f, 0.42f, 1.2f}, _shade).Bevel(0.06f).Mirror(),
                       Cone(pod + Vector3(-0.14f, 0, 0.74f), 0.24f, 0.3f, _design.trim)
                           .Sides(8)
                           .Turn(90, 0, 0)
                           .Row(2, {0.28f, 0, 0})
                           .Mirror()});
    }
  }

  // From the third tier on, it has a bundle of barrels.
  void AddMachineGun(Vector3 at) {
    // Just ahead of the barrels, which end at 0.9 for the single one and at 1 for the bundle.
    _parts.secondMuzzles = {at + kForward * 1.05f};
    // The single barrel belongs to the turret's own model. The parts for the bundle stay empty, so
    // code that uses them must cope with that.
    if (_design.tier < 3) {
      return Append(_turret, {Box(at - Vector3(0, 0.06f, 0.15f), {0.16f, 0.26f, 0.55f}, kRubber),
                              Tube(at + kForward * 0.45f, 0.08f, 0.9f, kSteel).Sides(6)});
    }
    constexpr float kAcross = 0.34f, kLength = 1;
    Append(_turret,
           {Box(at - Vector3(0, 0.2f, 0.1f), {0.24f, 0.24f, 0.6f}, _shade).Bevel(0.03f),
            Box(at - Vector3(0.29f, 0.08f, 0.12f), {0.2f, 0.3f, 0.36f}, kRubber).Bevel(0.02f)});
    // The bundle is modelled about its own axis and kept out of the turret, so that it can spin
    // about this pivot. What holds it went into the turret above.
    _parts.barrelsPivot = at;
    _parts.barrels = {
        Tube(-kForward * 0.15f, kAcross, 0.5f, _shade).Sides(10).Bevel(0.03f),
        Tube(kForward * kLength * 0.85f, kAcross * 0.95f, 0.08f, _design.trim).Sides(10)};
    // Four barrels at tier 3, at 0, 90, 180 and 270 degrees; five at tier 4, 72 degrees apart.
    const int count = _design.tier + 1;
    for (int barrel = 0; barrel < count; ++barrel) {
      const float angle = 360.f * barrel / count;
      // A point on the rim of the collar. The barrel lies at 0.68 of that radius, inside the
      // collar, while the strip lies on the rim and is rolled by the same angle to stay flat on
      // it.
      const Vector3 out = Euler({0, 0, angle}) * kUp * kAcross / 2.f;
      Append(_parts.barrels,
             {Tube(out * 0.68f + kForward * kLength / 2.f, 0.1f, kLength, kSteel).Sides(6),
              Box(out - kForward * 0.15f, {0.07f, 0.05f, 0.42f}, _design.trim).Turn(0, 0, angle)});
    }
  }

  // A plate on each side, with the decal and a stripe for every tier.
  void AddCheeks() {
    // The walls of these two styles taper less, so their plates lean by 10 degrees instead of 21.
    const bool steep = _design.turret == TurretStyle::Box || _design.turret == TurretStyle::Drum;
    const float lean = steep ? 10 : 21, height = _cab.y * 0.82f;
    // out is the direction in which the right plate faces: to the right, and upwards by the lean.
    const Vector3 at(_cab.x * 0.43f, _cab.y * 0.5f, -0.15f), out = Euler({0, 0, lean}) * kRight;
    // The stripes start near the front edge and go backwards, one per tier. They are 0.06 wide and
    // 0.1 apart, and 0.02 thicker than the plate, so they stand out by 0.01 on either face.
    Append(_turret,
           {Box(at, {0.2f, height, height + 0.5f}, _paint).Turn(0, 0, lean).Bevel(0.03f).Mirror(),
            Box(at + kForward * (height / 2 + 0.16f), {0.22f, height * 0.7f, 0.06f}, _design.trim)
                .Turn(0, 0, lean)
                .Row(_design.tier, {0, 0, -0.1f})
                .Mirror()});
    for (const float side : {1, -1}) {
      // The plate is 0.2 thick, so 0.12 from its middle puts the decal 0.02 in front of it.
      // Multiplying by side moves the spot to the left cheek.
      const Vector3 spot = (at + out * 0.12f - kForward * 0.2f) * Vector3(side, 1, 1);
      _turret.push_back(
          Sheet(spot, height * 0.92f, height * 0.92f, kDecal).Turn(lean - 90, -90 * side, 0));
    }
  }

  void AddGun() {
    const float length = _build.gunLength, bore = _build.calibre;
    const bool twin = _design.gun == GunStyle::Twin;
    // The mantlet is wider for two barrels: with a calibre of 0.22 it measures 1.04 instead of
    // 0.7.
    _gun = {Box({0, 0, 0.1f}, {twin ? bore * 2 + 0.6f : 0.7f, 0.5f, 0.8f}, _shade).Bevel(0.12f)};
    // A stretch of the barrel between two distances from the pivot. Twin barrels lie 0.9 calibres
    // off the middle, so their axes are 1.8 apart and the sleeves, 1.5 across, do not touch.
    const auto section = [&](float from, float to, float across, Color color) {
      Piece tube = Tube({twin ? bore * 0.9f : 0, 0, (from + to) / 2}, across, to - from, color);
      _gun.push_back(twin ? tube.Mirror() : tube);
    };
    section(0, length, bore, _paint);
    section(0.4f, 1, bore * 1.5f, _shade);
    // Measured back from the muzzle, so that bands and muzzle keep their shape as the gun grows
    // with the tier. The shortest gun, 2.3, still leaves room between the sleeve, which ends at 1,
    // and this band at 1.55.
    section(length - 0.75f, length - 0.62f, bore * 1.1f, _design.trim);
    section(length - 0.2f, length, bore * 1.25f, kSteel);
    // A black disc that sticks out by 0.01 and is narrower than the muzzle, so it looks like an
    // opening.
    section(length, length + 0.01f, bore * 0.8f, Color::Black());
    if (_design.gun == GunStyle::Sleeve)
      section(length * 0.5f, length * 0.68f, bore * 1.55f, _shade);
    if (_design.gun == GunStyle::Brake) {
      _gun.push_back(Box({0, 0, length - 0.34f}, {bore * 2.2f, bore * 1.4f, 0.18f}, kSteel)
                         .Bevel(0.04f)
                         .Row(2, {0, 0, 0.24f}));
    }
  }

  void AddExtra(TankExtra extra) {
    // Extras at the rear count from tail, those at the front from -tail. Five panels fill the
    // length of the belt: 0.98 each for a hull of 5.6.
    const float tail = -_length / 2, panel = (_length - 0.7f) / 5;
    // What goes into _hull stays with the hull, what goes into _turret turns with it. Positions
    // come from the deck, the cab and the hull's length, so that extras fit all roles and tiers.
    switch (extra) {
      case TankExtra::Skirts:
        // Five panels centred on the hull, from -2 to 2 panels, with gaps of 0.05. The strip lies
        // 0.02 further out and covers the front two.
        return Append(
            _hull,
            {Box({_side + 0.09f, 0.85f, -2 * panel}, {0.1f, 0.52f, panel - 0.05f}, _paint)
                 .Bevel(0.03f)
                 .Row(5, {0, 0, panel})
                 .Mirror(),
             Box({_side + 0.11f, 0.95f, panel * 1.5f}, {0.1f, 0.1f, panel * 1.7f}, _design.trim)
                 .Mirror()});
      case TankExtra::Barrels:
        return Append(_hull, {Wheel({0.62f, _deck - 0.1f, tail - 0.1f}, 0.6f, 1, Rgb(0x5E6B4A))
                                  .Bevel(0.05f)
                                  .Mirror(),
                              Wheel({0.35f, _deck - 0.1f, tail - 0.1f}, 0.64f, 0.06f, kRubber)
                                  .Row(2, {0.54f, 0, 0})
                                  .Mirror()});
      case TankExtra::Crates:
        return Append(_hull, {Box({_side - 0.2f, 1.3f, tail + 0.9f}, {0.42f, 0.4f, 0.7f}, kWood)
                                  .Bevel(0.04f)
                                  .Row(2, {0, 0, 0.8f})
                                  .Mirror()});
      case TankExtra::Log:
        return Append(_hull, {Wheel({0, 1.3f, tail}, 0.34f, 2 * _side - 1.1f, kWood).Sides(7)});
      case TankExtra::Plough:
        // Each half is as wide as half the tank and turned by 12 degrees. Mirrored, they overlap
        // slightly in the middle and form a blunt wedge.
        return Append(
            _hull, {Box({_side * 0.48f, 0.55f, 0.25f - tail}, {_side, 0.7f, 0.14f}, kSteel)
                        .Turn(-22, 12, 0)
                        .Bevel(0.03f)
                        .Mirror(),
                    Box({_side * 0.48f, 0.85f, 0.14f - tail}, {_side, 0.16f, 0.18f}, _design.trim)
                        .Turn(-22, 12, 0)
                        .Mirror()});
      case TankExtra::Bricks:
        // Three in a row and their mirror images make six across the sloping front. The height is
        // the middle of the upper hull, where the slope is half way up.
        return Append(_hull, {Box({0.22f, kTrackHeight + _build.hull.y * 0.5f, -tail - 0.68f},
                                  {0.38f, 0.2f, 0.7f}, _shade)
                                  .Turn(29, 0, 0)
                                  .Bevel(0.03f)
                                  .Row(3, {0.42f, 0, 0})
                                  .Mirror()});
      case TankExtra::Exhausts:
        return Append(_hull, {Post({_side - 0.65f, _deck + 0.1f, tail + 0.2f}, 0.24f, 0.9f, kSteel)
                                  .Turn(-25, 0, 0)
                                  .Bevel(0.04f)
                                  .Mirror()});
      case TankExtra::Basket:
        // Hangs behind the bustle at its height, and reaches into its rear face so that it does
        // not float.
        return Append(_turret, {Wheel({0, _cab.y * 0.55f, -_cab.z * 0.48f - 0.5f}, 0.45f,
                                      _cab.x * 0.6f, kCanvas)
                                    .Bevel(0.1f)});
      case TankExtra::Radar:
        return Append(_turret,
                      {Post({0, _cab.y, -_cab.z * 0.42f}, 0.1f, 0.8f, kSteel).Sides(6),
                       Ball({0, _cab.y + 0.5f, -_cab.z * 0.42f}, {0.8f, 0.42f, 0.18f}, _design.trim)
                           .Sides(10)});
      case TankExtra::Smoke:
        // Three tubes on each side, tilted forwards and outwards. Each sits a little lower and
        // further in than the one behind it.
        return Append(_turret, {Post({_cab.x * 0.4f, _cab.y * 0.8f, 0.42f}, 0.13f, 0.42f, kSteel)
                                    .Sides(6)
                                    .Turn(35, 0, -25)
                                    .Row(3, {-0.03f, -0.03f, 0.17f})
                                    .Mirror()});
    }
  }

  // A reference, so the design must outlive this object. The members below are initialised in the
  // order they are declared, and each uses earlier ones: _build needs _design, the pivots need
  // _deck and _cab, the shades need _paint. Do not reorder them.
  const TankDesign& _design;
  const Build _build = BuildOf(_design);
  const float _side = _build.hull.x / 2, _length = _build.hull.z,
              _deck = kTrackHeight + _build.hull.y;
  // The turret's pivot is measured from the ground at the middle of the tank, the gun's from the
  // turret's pivot.
  const Vector3 _cab = _build.turret, _turretPivot{0, _deck, _build.turretZ},
                _gunPivot{0, _cab.y * 0.52f, _cab.z * 0.38f};
  // The alpha is set last, so that mixing the colours cannot change it. It must stay above 0,
  // which is kept for decals.
  const Color _paint = _design.paint.WithAlpha(0.88f),
              _shade = Darker(_paint, 0.28f).WithAlpha(0.62f),
              _bright = Lighter(_paint, 0.07f).WithAlpha(0.95f);
  Model _hull, _turret, _gun;
  TankParts _parts;
};

}  // namespace

// The temporary lives to the end of the statement, so the reference to the design holds for the
// whole of Write().
void AddTankModel(Output& output, const TankDesign& design) { TankModel(design).Write(output); }

}  // namespace ContentGenerator
