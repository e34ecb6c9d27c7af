/*
 * Plays a timed script as an iterator: Play sets up two vehicles, a wall and a muzzle, fires
 * twelve shells, then pushes the player's vehicle upwards, taking three screenshots on the way.
 * CreatePaintShell gives each shell four hit callbacks that all lead to AddPaint with their own
 * colour, so a spot's colour tells which kind of hit occurred. Spots go into Scenes.Root and are
 * not removed here.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// A scene in which developers can try out special features of vehicles and weapons: shells that leave paint of different colours on the
/// ground, walls and armour, a gun with a continuous sound, and an impulse that throws the player's vehicle into the air.
/// </summary>
public sealed class SpecialFeaturesScene : SkirmishScene
{
    private const float WallDistance = 22;

    public override IEnumerator<Wait> Play()
    {
        var ownVehicle = AddVehicle(Tanks.Trident, 0, 0, heading: 0, isMine: true);
        var otherVehicle = AddVehicle(Tanks.Bertha, 5, WallDistance, heading: 110, isMine: false);
        var wall = DebugShapes.CreateBox(new(5, 3, 0.4f), 0x8C8F96);
        // 1.5 is half the wall's height of 3, so a box centred on its node stands on the ground.
        // The collider below repeats the box's size and must change with it.
        wall.Position = GetGroundPosition(-5, WallDistance) + new Vector3(0, 1.5f, 0);
        wall.Add(new Collider { Shape = ColliderShape.Box(5, 3, 0.4f) });
        var continuousGun = new MashiheGun();
        var flightSound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/RocketFlight"), Loops = true };
        var muzzle = new Node("Muzzle", position: GetGroundPosition(0, 4) + new Vector3(0, 2, 0)) { flightSound, continuousGun };
        foreach (var node in new[] { wall, muzzle }) Scenes.Root.Add(node);
        yield return Wait.ForFrames(2);
        StartBattle(ownVehicle, otherVehicle);
        PlaceCamera(GetGroundPosition(-9, -9) + new Vector3(0, 6, 0), GetGroundPosition(0, 12) + new Vector3(0, 1, 0));

        continuousGun.StartFire();
        // The remainders by 4 and by 3 pair each of four sideways offsets with each of three
        // targets exactly once in twelve shots. Shot 7, for example, has offset 3 - 1.5 = 1.5 and
        // remainder 1, so it goes to the wall.
        for (var shot = 0; shot < 12; shot++)
        {
            var offset = new Vector3(shot % 4 - 1.5f, 0, 0);
            var target = (shot % 3) switch { 0 => GetGroundPosition(0, 14), 1 => wall.Position, _ => otherVehicle.LockPosition };
            CreatePaintShell().Setup(ownVehicle, muzzle, 60, offset + target, new Weapon());
            yield return Wait.ForSeconds(0.15);
        }
        continuousGun.StopFire();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("paint");

        ownVehicle.Node.Add(new ForceController { force = 1_200_000, forceY = true });
        yield return Wait.ForSeconds(0.6);
        yield return TakeScreenshot("thrown up");
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("landed");
    }

    private static Shell CreatePaintShell()
    {
        var ballNode = DebugShapes.CreateBox(new(0.3f), 0xF3F1EC);
        var shell = new CustomShell
        {
            Visual = new() { Node = ballNode },
            MeshLength = 0.3f,
            CreateGroundHitExplosion = static hit => AddPaint(hit, 0xFFB938),
            CreateSceneObjectHitExplosion = static hit => AddPaint(hit, 0x5FD9A4),
            CreateTankHitPenetrationExplosion = static hit => AddPaint(hit, 0xFF7A5A),
            CreateTankHitRicochetExplosion = static hit => AddPaint(hit, 0x9FE8FF),
        };
        // The node enters the scene switched off, and the caller still has to call Setup on the
        // returned shell.
        Scenes.Root.Add(new Node("PaintBall", isOn: false) { ballNode, shell });
        return shell;
    }

    private static void AddPaint(Hit hit, Color color)
    {
        var paintSpot = DebugShapes.CreateBox(new(0.5f), color);
        paintSpot.Position = hit.Point;
        Scenes.Root.Add(paintSpot);
    }
}
