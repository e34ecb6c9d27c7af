using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows the tracks and footprints that every kind of vehicle leaves on each map, from behind, close up and from the front.
/// </summary>
public sealed class GroundMarksScene : VisualScene
{
    private static readonly Tank[] _models =
        [Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Gremlin, Tanks.Lilly, Tanks.Shadow, Tanks.Draco];

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 } };
    private readonly Node _scene = new("Marks");

    public override Node Build()
    {
        _scene.Add(_camera);
        return _scene;
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var land in MapScenes.Designs)
        {
            var mapNode = new Node("Map") { land.Build(), BattleEffects.Managers(), SceneHelpers.Managers() };
            _scene.Add(mapNode);
            var (from, enemy) = land.Places!.Groups[0];
            var ahead = Vector2.Normalize(enemy - from);
            var heading = Rotations.FromAngles(new(0, float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Y)), 0));
            var right = new Vector2(ahead.Y, -ahead.X);
            Vector3[] positions = [.. Enumerable.Range(-2, _models.Length).Select(i => On(from + right * i * 7))];
            ScriptedDriver[] drivers =
                [.. _models.Select((model, i) => ScriptedDriver.Make(model, positions[i], isTeamA: true))];
            foreach (var driver in drivers) driver.Node.Rotation = heading;
            yield return Wait.Frames(2);
            foreach (var driver in drivers) GameManager.Instance!.AddTankToPools(driver.Vehicle);
            GameManager.Instance!.StartTheGame();
            foreach (var driver in drivers) driver.Accel = 0.7f;
            yield return Wait.Seconds(2.5);
            foreach (var driver in drivers) driver.Steer = 0.25f;
            yield return Wait.Seconds(1);
            Look(drivers[2].Node, new(0, 9, -24), -6);
            yield return Photograph(land.GetType().Name + "-behind");
            Look(drivers[0].Node, new(5, 7, -16), -3);
            yield return Photograph(land.GetType().Name + "-tank");
            Look(drivers[1].Node, new(5, 4, 12), -6);
            yield return Photograph(land.GetType().Name + "-ahead");
            foreach (var (walker, kind) in new[] { (2, "four-fingers"), (3, "three-fingers"), (4, "no-fingers") })
            {
                Look(drivers[walker].Node, new(3, 4, -9), -3);
                yield return Photograph($"{land.GetType().Name}-{kind}");
            }
            foreach (var driver in drivers) driver.Node.Destroy();
            mapNode.Destroy();
            yield return Wait.Frames(2);
        }
    }

    private static Vector3 On(Vector2 place) =>
        new(place.X, Terrain.Active!.HeightAt(new(place.X, 0, place.Y)) + 0.2f, place.Y);

    /// <param name="from">The camera's position relative to the vehicle.</param>
    /// <param name="ahead">How far in front of the vehicle the camera looks, in metres. Negative values are behind the vehicle.</param>
    private void Look(Node vehicle, Vector3 from, float ahead)
    {
        var eye = vehicle.Position + Vector3.Transform(from, vehicle.Rotation);
        _camera.Place(eye, Rotations.LookAlong(vehicle.Position + vehicle.Forward * ahead - eye, Vector3.UnitY));
    }
}
