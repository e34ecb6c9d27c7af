/*
 * Runs one timeline in Play, where each yielded wait lets the game go on before the next step.
 * Shells come from Load, which ties four kinds of hit to four colours; Paint then leaves a box at
 * the point of impact, so the "paint" picture shows how each shell ended. The upward push follows
 * that picture, and its two later pictures catch the flight and the landing.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// A scene in which developers can try out special features of vehicles and weapons: shells that leave paint of different colours on the
/// ground, walls and armour, a gun with a continuous sound, and an impulse that throws the player's vehicle into the air.
/// </summary>
public sealed class TrialsScene : SkirmishScene
{
    /// <summary>
    /// Shared by the wall and the other vehicle, which stand side by side at x = -5 and x = 5.
    /// </summary>
    private const float Ahead = 22;

    public override IEnumerator<Wait> Play()
    {
        var own = AddVehicle(Tanks.Trident, 0, 0, heading: 0, isMine: true);
        var other = AddVehicle(Tanks.Bertha, 5, Ahead, heading: 110, isMine: false);
        var wall = DebugShapes.Box(new(5, 3, 0.4f), 0x8C8F96);
        wall.Position = Place(-5, Ahead) + new Vector3(0, 1.5f, 0);
        wall.Add(new Collider { Shape = ColliderShape.Box(5, 3, 0.4f) });
        var hum = new MashiheGun();
        var flight = new Speaker { Sound = Library.Find<Sound>("SOUNDS/RocketFlight"), Loops = true };
        var muzzle = new Node("Muzzle", at: Place(0, 4) + new Vector3(0, 2, 0)) { flight, hum };
        foreach (var thing in new[] { wall, muzzle }) Scenes.Root.Add(thing);
        yield return Wait.Frames(2);
        Begin(own, other);
        Look(Place(-9, -9) + new Vector3(0, 6, 0), Place(0, 12) + new Vector3(0, 1, 0));

        hum.StartFire();
        // Targets change with every shot and offsets run from -1.5 to 1.5 in steps of 1, so no
        // pairing repeats within twelve shots. Shot 5 has 5 % 4 = 1 and 5 % 3 = 2: offset -0.5, at
        // the other vehicle.
        for (var shot = 0; shot < 12; shot++)
        {
            var aside = new Vector3(shot % 4 - 1.5f, 0, 0);
            var target = (shot % 3) switch { 0 => Place(0, 14), 1 => wall.Position, _ => other.LockPosition };
            Load().Setup(new Weapon(), own, muzzle, 60, aside + target);
            yield return Wait.Seconds(0.15);
        }
        hum.StopFire();
        // With the 0.15 s at the end of the loop, the last shell has 0.65 s to land before the
        // picture.
        yield return Wait.Seconds(0.5);
        yield return Photograph("paint");

        own.Node.Add(new ForceController { force = 1_200_000, forceY = true });
        yield return Wait.Seconds(0.6);
        yield return Photograph("thrown up");
        yield return Wait.Seconds(2);
        yield return Photograph("landed");
    }

    private static Shell Load()
    {
        var ball = DebugShapes.Box(new(0.3f), 0xF3F1EC);
        var shell = new CustomShell
        {
            Visual = ball,
            MeshLength = 0.3f,
            CreateGroundHitExplosion = static hit => Paint(hit, 0xFFB938),
            CreateSceneObjectHitExplosion = static hit => Paint(hit, 0x5FD9A4),
            CreateTankHitPenetrationExplosion = static hit => Paint(hit, 0xFF7A5A),
            CreateTankHitRicochetExplosion = static hit => Paint(hit, 0x9FE8FF),
        };
        Scenes.Root.Add(new Node("PaintBall", on: false) { ball, shell });
        return shell;
    }

    private static void Paint(Hit hit, Color color)
    {
        var spot = DebugShapes.Box(new(0.5f), color);
        spot.Position = hit.Point;
        Scenes.Root.Add(spot);
    }
}
