using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>
/// A position of the camera and the direction in which it looks. Height is in metres above the ground, Heading in degrees clockwise from
/// north, and DownDegrees the angle below the horizon.
/// </summary>
internal sealed record Viewpoint(string Name, float X, float Z, float Heading, float Height = 5, float DownDegrees = 5);

/// <summary>Shows a map from above, and from positions where players drive.</summary>
public abstract class MapTour : VisualScene
{
    private Node _camera = null!, _minimapScreen = null!;

    private protected abstract MapDesign Map { get; }
    private protected abstract Viewpoint[] Viewpoints { get; }

    public override Node Build()
    {
        var scene = new Node(Name) { Map.BuildMap() };
        scene.Add(_camera = new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 } });
        var minimap = new Node("Map", size: new(860, 860)) { new Image { Picture = Map.MinimapImage } };
        scene.Add(_minimapScreen = new Node("Screen") { new ScreenLayer(), minimap });
        return scene;
    }

    public override IEnumerator<Wait> Play()
    {
        yield return TakeScreenshot("map");
        _minimapScreen.IsOn = false;
        Atmosphere.Current = Map.Atmosphere with { FogReach = 4000 };
        _camera.Place(new Vector3(MapDesign.Centre.X, 300, -150), Rotations.FromAngles(new(38, 0, 0)));
        yield return TakeScreenshot("above");
        Atmosphere.Current = Map.Atmosphere;
        foreach (var viewpoint in GetStartViewpoints().Concat(Viewpoints))
        {
            var height = Terrain.Active!.HeightAt(new(viewpoint.X, 0, viewpoint.Z)) + viewpoint.Height;
            _camera.Place(new(viewpoint.X, height, viewpoint.Z), Rotations.FromAngles(new(viewpoint.DownDegrees, viewpoint.Heading, 0)));
            yield return Wait.ForFrames(2); // waits until snow or embers are visible
            yield return TakeScreenshot(viewpoint.Name);
        }
    }

    /// <summary>Returns what the players of each team see first, from both groups of start positions.</summary>
    private IEnumerable<Viewpoint> GetStartViewpoints()
    {
        const float cameraDistance = 17;
        var startNumber = 1;
        foreach (var (teamAStart, teamBStart) in Map.BattlePositions!.StartGroups)
            foreach (var (ownStart, enemyStart) in new[] { (teamAStart, teamBStart), (teamBStart, teamAStart) })
            {
                var direction = Vector2.Normalize(enemyStart - ownStart);
                var cameraPosition = ownStart - direction * cameraDistance;
                yield return new($"start-{startNumber++}", cameraPosition.X, cameraPosition.Y,
                    float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Y)), 6);
            }
    }
}
