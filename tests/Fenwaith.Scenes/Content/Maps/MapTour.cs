using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>
/// A camera position. Height is in metres above the ground, Heading in degrees clockwise from north, and Down in degrees below the horizon.
/// </summary>
internal sealed record Viewpoint(string Name, float X, float Z, float Heading, float Above = 5, float Down = 5);

/// <summary>Shows a map from above, and from positions where players drive.</summary>
public abstract class MapTour : VisualScene
{
    private Node _camera = null!, _map = null!;

    private protected abstract MapDesign Land { get; }
    private protected abstract Viewpoint[] Viewpoints { get; }

    public override Node Build()
    {
        var scene = new Node(Name) { Land.Build() };
        scene.Add(_camera = new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 } });
        var minimap = new Node("Map", size: new(860, 860)) { new Image { Picture = Land.Minimap } };
        scene.Add(_map = new Node("Screen") { new ScreenLayer(), minimap });
        return scene;
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Photograph("map");
        _map.IsOn = false;
        Atmosphere.Current = Land.Air with { FogReach = 4000 };
        _camera.Place(new Vector3(MapDesign.Middle.X, 300, -150), Rotations.FromAngles(new(38, 0, 0)));
        yield return Photograph("above");
        Atmosphere.Current = Land.Air;
        foreach (var spot in Starts().Concat(Viewpoints))
        {
            var height = Terrain.Active!.HeightAt(new(spot.X, 0, spot.Z)) + spot.Above;
            _camera.Place(new(spot.X, height, spot.Z), Rotations.FromAngles(new(spot.Down, spot.Heading, 0)));
            yield return Wait.Frames(2); // until snow or embers are visible
            yield return Photograph(spot.Name);
        }
    }

    /// <summary>Returns what the players of each team see first, from both groups of start positions.</summary>
    private IEnumerable<Viewpoint> Starts()
    {
        const float behind = 17;
        var number = 1;
        foreach (var (sideA, sideB) in Land.Places!.Groups)
            foreach (var (from, to) in new[] { (sideA, sideB), (sideB, sideA) })
            {
                var ahead = Vector2.Normalize(to - from);
                var eye = from - ahead * behind;
                yield return new($"start-{number++}", eye.X, eye.Y,
                    float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Y)), 6);
            }
    }
}
